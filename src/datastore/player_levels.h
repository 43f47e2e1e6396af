#pragma once
#include "masterdata/table.h"
#include "masterdata/tables/player_levels.h"

namespace Velnor::PlayerLevelsExtensions {

using Row = MasterData::Row<MasterData::PlayerLevels>;

Row FindRecordFromLevel(int level);
int FindLevelFromExp(int exp);
int FindNextLevelExpFromLevel(int level);  // where the next level starts; 0 for an unknown level
int FindLevelExpFromLevel(int level);      // where the level itself starts
Row FindNextMaxPvpMemberExpFromLevel(int level);  // the next one at which more may fight for the player

}  // namespace Velnor::PlayerLevelsExtensions
