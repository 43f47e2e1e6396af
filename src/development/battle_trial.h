#pragma once
#include "battle/stage/wave_data.h"
#include "common/velnor.h"

namespace Velnor::Battle {

// Who fights on a stage for its author, and against what.
struct StageTrial {
  std::string StageName;
  std::vector<int> CharacterIds{101, 201, 301, 401};
  int Level = 20, SkillLevel = 1, EnemyLevel = 5, LimitTime = 180;
  std::vector<WaveData> Waves;
};
inline std::optional<StageTrial> triedStage;  // by the stage editor, which then goes on with it

}  // namespace Velnor::Battle

namespace Velnor {

// Starts a story quest with the first deck, on auto: for scripts that want to see a real battle. The player has to be logged in.
// With a limit of a few seconds he loses at once. On another stage than the quest's own, "duel", he wins soon.
Task<> FightAsPlayer(int questEpisodeId, int limitTime = 0, std::string stageName = "");

}  // namespace Velnor
