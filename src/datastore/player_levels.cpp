/*
 * Converts between player levels and experience totals by scanning the level table, and finds the
 * next level at which MaxPvpMember grows.
 */
#include "datastore/player_levels.h"

#include "masterdata/master_data_manager.h"

namespace Velnor::PlayerLevelsExtensions {

static const auto& Levels() { return Orsik::MasterDataManager::Get<MasterData::PlayerLevels>(); }

Row FindRecordFromLevel(int level) { return Levels().FindFirst(&Row::Type::Level, level); }

int FindLevelFromExp(int exp) {
  int level = 1;
  // A total equal to NextLevelExp already reaches the next level. Taking the maximum makes the row
  // order irrelevant.
  for (auto& row : Levels())
    if (exp >= row.NextLevelExp) level = std::max(level, row.Level + 1);
  return level;
}

int FindNextLevelExpFromLevel(int level) {
  const Row row = FindRecordFromLevel(level);
  return row ? row->NextLevelExp : 0;
}

int FindLevelExpFromLevel(int level) { return FindNextLevelExpFromLevel(level - 1); }

Row FindNextMaxPvpMemberExpFromLevel(int level) {
  const int members = FindRecordFromLevel(level)->MaxPvpMember;
  Row next;
  // Keeps the lowest matching level, whatever the order of the rows.
  for (auto& row : Levels())
    if (row.Level > level && row.MaxPvpMember > members && (!next || row.Level < next->Level)) next = &row;
  return next;
}

}  // namespace Velnor::PlayerLevelsExtensions
