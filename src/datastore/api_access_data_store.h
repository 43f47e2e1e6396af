#pragma once
#include "datastore/data_store.h"
#include "net/server_date_time.h"

namespace Velnor::Model {

// Server time. Not available before the first successful response.
class ApiAccessDataStore final : public DataStoreBase {
 public:
  ApiAccessDataStore();

  Held<Server::ServerDateTime> ServerDateTime{this, Unset()};

  void Apply(DateTime serverTime) { ServerDateTime.Set({serverTime}); }  // called for each successful response
};

inline DateTime ServerNow() { return GetDataStore<ApiAccessDataStore>().ServerDateTime->Now(); }

}  // namespace Velnor::Model
