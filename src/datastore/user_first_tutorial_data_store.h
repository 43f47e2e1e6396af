/*
 * Remembers finished tutorials as a set of scene numbers, so receiving the same record twice
 * changes nothing.
 */
#pragma once
#include <set>

#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

// Screens whose tutorial the player has seen.
class UserFirstTutorialDataStore final : public DataStoreBase {
 public:
  UserFirstTutorialDataStore();

  void Set(const std::vector<UserFirstTutorial>& records) {
    finished.clear();
    Add(records);
  }
  // Extends what is known, whereas Set starts from an empty set; only the scene number of a record
  // is kept.
  void Add(const std::vector<UserFirstTutorial>& records) {
    for (auto& record : records) finished.insert(record.SceneNumber);
  }
  bool IsFirstTutorialFinished(int sceneNumber) const { return finished.contains(sceneNumber); }

 private:
  std::set<int> finished;
};

}  // namespace Velnor::Model
