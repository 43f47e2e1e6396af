/*
 * Finds out who has a still equipped by scanning the filled slots of the boards at each call, so
 * no reverse index has to be kept up to date.
 */
#include "datastore/still_data_store.h"

#include <algorithm>

namespace Velnor::Model::Still {

StillBoardDataStore::StillBoardDataStore() = default;
StillDataStore::StillDataStore() : UnitStore(StorageKey::NewStillIdsKey) {}

UserCharacterId StillBoardDataStore::GetEquipUserCharacterId(UserStillId still) const {
  for (auto& [character, board] : Dict)
    if (still != UserStillId() && std::ranges::count(GetUserStillIds(board), still)) return character;
  return {};
}

bool StillBoardDataStore::IsEquipStillId(const StillDataStore& stills, MasterStillId still, UserStillId id) const {
  for (auto& [character, board] : Dict) {
    for (const UserStillId equipped : GetUserStillIds(board)) {
      const auto data = stills.Get(equipped);
      // A slot whose still is not in the store is skipped and doesn't decide the result.
      if (data && data->StillId == still) return equipped != id;
    }
  }
  return false;
}

}  // namespace Velnor::Model::Still
