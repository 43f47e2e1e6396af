#pragma once
#include "battle/stage/wave_data.h"
#include "common/velnor.h"

namespace Velnor::Battle {

// Settings of a test battle for a stage.
struct StageTrial {
  std::string StageName;
  std::vector<int> CharacterIds{101, 201, 301, 401};
  int Level = 20, SkillLevel = 1, EnemyLevel = 5, LimitTime = 180;
  std::vector<WaveData> Waves;
};
inline std::optional<StageTrial> triedStage;  // set by the stage editor, which shows it again afterwards

}  // namespace Velnor::Battle

namespace Velnor {

// Starts a story quest with the first deck and automatic control, for scripts that need a real battle. The player must be logged in. With a
// limit of a few seconds, the battle is soon lost; on the stage "duel" instead of the quest's own, it is soon won.
Task<> FightAsPlayer(int questEpisodeId, int limitTime = 0, std::string stageName = "");

}  // namespace Velnor
