#pragma once
#include "battle/stage/wave_data.h"
#include "common/velnor.h"

namespace Velnor::Battle {

// Settings of a test battle on a stage.
struct StageTrial {
  std::string StageName;
  std::vector<int> CharacterIds{101, 201, 301, 401};
  int Level = 20, SkillLevel = 1, EnemyLevel = 5, LimitTime = 180;  // LimitTime in seconds
  std::vector<WaveData> Waves;
};
inline std::optional<StageTrial> triedStage;  // set by the stage editor, which restores its stage from it after the battle

}  // namespace Velnor::Battle

namespace Velnor {

// Starts a story quest with the first deck and automatic control, for scripts that need a real battle. The player must be logged in. A
// limitTime (seconds) and a stageName replace those of the quest: a limit of a few seconds leads to a quick defeat, the stage "duel" to a
// quick victory.
Task<> FightAsPlayer(int questEpisodeId, int limitTime = 0, std::string stageName = "");

}  // namespace Velnor
