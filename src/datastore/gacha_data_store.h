#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/records.h"

namespace Velnor::Model {

// The gachas by id, for the screens that lead to one.
class GachaDataStore final : public DataStoreBase {
 public:
  GachaDataStore();

  Records<Gacha> Gachas{this};

  void Apply(const List<Gacha>& gachas) { Refill(Gachas, gachas, &Gacha::Id); }
};

}  // namespace Velnor::Model
