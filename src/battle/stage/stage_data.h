#pragma once
#include "battle/stage/wave_data.h"

namespace MasterData { struct EnemyT; }

namespace Velnor::Battle {

// A stage as its author writes it, in content/assets/Stage/NAME_StageDataAsset:
//
//   Wave 1 field=alley from=-8,0,0 distance=14 speed=7 left=-2 right=22
//     Spawn 1 enemies=1,1 when=ScrollStop style=RunInR at=24,0,0.9 isLeft
//     Spawn 2 enemies=4   when=OrUnder alive=1 style=JumpIn at=14,0,0 isLeft
//     Object 1 at=13,0,1.6 item=101
//
// The party walks in from `from`, and `distance` further it fights, between `left` and `right`.
std::vector<WaveData> ParseStage(std::string_view text, const std::string& file);  // a ContentError names the place
std::vector<WaveData> ReadStage(const std::string& name);

// Who waits on a stage. It reads the waves that it was given, as long as they are there.
class WaveDataReader {
 public:
  explicit WaveDataReader(const std::vector<WaveData>& waves) : waves(waves) {}
  std::vector<const MasterData::EnemyT*> GetAllEnemies() const;  // each once
  const MasterData::EnemyT* GetBossCharacter() const;            // none: the stage has no boss
  static bool IsBossAppear(const WaveData& wave);                // he is there when it begins

 private:
  const std::vector<WaveData>& waves;
};

}  // namespace Velnor::Battle
