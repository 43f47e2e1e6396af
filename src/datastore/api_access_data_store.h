#pragma once
#include "datastore/data_store.h"
#include "net/server_date_time.h"

namespace Velnor::Model {

// The server's clock. Nobody asks for it before the first reply has come.
class ApiAccessDataStore final : public DataStoreBase {
 public:
  ApiAccessDataStore();

  Held<Server::ServerDateTime> ServerDateTime{this, Unset()};

  void Apply(DateTime serverTime) { ServerDateTime.Set({serverTime}); }  // of each reply that brought what was asked
};

inline DateTime ServerNow() { return GetDataStore<ApiAccessDataStore>().ServerDateTime->Now(); }

}  // namespace Velnor::Model
