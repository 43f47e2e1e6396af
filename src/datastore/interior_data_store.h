#pragma once
#include <map>

#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model::Vuvo {

// The player's interiors, by interior id. They strengthen the characters.
class InteriorDataStore final : public DataStoreBase {
 public:
  InteriorDataStore();

  std::map<int, UserInterior> Dict;

  void Set(const std::vector<UserInterior>& interiors) {
    Dict.clear();
    Apply(interiors);
  }
  void Apply(const std::vector<UserInterior>& interiors) {
    for (auto& interior : interiors) Dict[interior.InteriorId] = interior;
  }
};

}  // namespace Velnor::Model::Vuvo
