#pragma once
#include "masterdata/table.h"
#include "masterdata/tables/player_levels.h"

namespace Velnor::PlayerLevelsExtensions {

using Row = MasterData::Row<MasterData::PlayerLevels>;

Row FindRecordFromLevel(int level);
int FindLevelFromExp(int exp);
int FindNextLevelExpFromLevel(int level);  // total experience at which the next level starts; 0 for an unknown level
int FindLevelExpFromLevel(int level);      // total experience at which this level starts
Row FindNextMaxPvpMemberExpFromLevel(int level);  // next level that allows more PvP members; empty: none

}  // namespace Velnor::PlayerLevelsExtensions
