#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/records.h"

namespace Velnor::Model {

// The gachas by id, for the screens that lead to one.
class GachaDataStore final : public DataStoreBase {
 public:
  GachaDataStore();

  Records<Server::Models::Gacha> Gachas{this};

  void Apply(const std::vector<Server::Models::Gacha>& gachas) { Refill(Gachas, gachas, &Server::Models::Gacha::Id); }
};

}  // namespace Velnor::Model
