#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/records.h"

namespace Velnor::Model {

// Gachas by id, for screens that link to them.
class GachaDataStore final : public DataStoreBase {
 public:
  GachaDataStore();

  Records<Gacha> Gachas{this};

  void Apply(const List<Gacha>& gachas) { Refill(Gachas, gachas, &Gacha::Id); }
};

}  // namespace Velnor::Model
