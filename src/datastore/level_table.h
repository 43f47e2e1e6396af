#pragma once
#include "masterdata/master_data_manager.h"

namespace Velnor {

// Lookups in master tables of levels. `NextLevelExp` of a row is the total experience at which the next level starts. Each rarity or
// skill has its own levels: `group` is the column for it, and `id` its value.
template <class List, auto group>
struct LevelTable {
  using Row = MasterData::Row<List>;

  static Row Find(int id, int level) {
    for (auto& row : Orsik::MasterDataManager::Get<List>())
      if (row.*group == id && row.Level == level) return &row;
    return {};
  }
  static int NextLevelExp(int id, int level) {
    const Row row = Find(id, level);
    return row ? row->NextLevelExp : 0;
  }
  // Returns the level for this experience. It may exceed the maximum level, for example before a limit break: callers clamp it.
  static int LevelOf(int id, int exp) {
    int level = 1;
    for (auto& row : Orsik::MasterDataManager::Get<List>())
      if (row.*group == id && row.NextLevelExp <= exp && row.Level >= level) level = row.Level + 1;
    return level;
  }
  static int MaxLevel(int id, auto test) {
    int level = 0;
    for (auto& row : Orsik::MasterDataManager::Get<List>())
      if (row.*group == id && test(row)) level = std::max(level, row.Level);
    return level;
  }
  static int MaxLevel(int id) {
    return MaxLevel(id, [](auto&) { return true; });
  }
};

}  // namespace Velnor
