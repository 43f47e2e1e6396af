#pragma once
#include "battle/stage/wave_data.h"

namespace MasterData { struct EnemyT; }

namespace Velnor::Battle {

// Parses a stage file, content/assets/Stage/NAME_StageDataAsset:
//
//   Wave 1 field=alley from=-8,0,0 distance=14 speed=7 left=-2 right=22
//     Spawn 1 enemies=1,1 when=ScrollStop style=RunInR at=24,0,0.9 isLeft
//     Spawn 2 enemies=4   when=OrUnder alive=1 style=JumpIn at=14,0,0 isLeft
//     Object 1 at=13,0,1.6 item=101
//
// The party enters at `from` and walks `distance` to the right. There it fights, between the x positions `left` and `right`.
std::vector<WaveData> ParseStage(std::string_view text, const std::string& file);  // throws ContentError
std::vector<WaveData> ReadStage(const std::string& name);

// Finds the enemies of a stage. Keeps a reference to the waves.
class WaveDataReader {
 public:
  explicit WaveDataReader(const std::vector<WaveData>& waves) : waves(waves) {}
  std::vector<const MasterData::EnemyT*> GetAllEnemies() const;  // without duplicates
  const MasterData::EnemyT* GetBossCharacter() const;            // null: no boss
  static bool IsBossAppear(const WaveData& wave);                // the boss appears at the start of the wave

 private:
  const std::vector<WaveData>& waves;
};

}  // namespace Velnor::Battle
