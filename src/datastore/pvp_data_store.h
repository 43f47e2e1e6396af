#pragma once
#include "datastore/data_store.h"
#include "masterdata/table.h"
#include "masterdata/tables/pvp.h"
#include "net/records.h"

namespace Velnor::Model {

// Remaining PvP battles of the day, and their price: the first ones are free, the others cost crystals.
class PvpDataStore final : public DataStoreBase {
 public:
  PvpDataStore();

  Held<int> FreeTicketCountMax{this, 1}, PaidTicketCountMax{this};
  Held<int> FreeTicketCount{this, 1}, PaidTicketCount{this};  // remaining today
  Held<int> Price{this};                                      // for the next battle, in crystals
  Held<int> PvpPoint{this};                                   // currency of the PvP shop

  void Setup();  // called when the master tables are loaded
  void UpdateUserPvp(const Record<UserPvp>& userPvp);

 private:
  void Initialize() override;
  void Update();

  std::vector<std::vector<int>> pvpTicketPriceTable = {{0}};  // [VIP level][battles fought today]
  int usedTicketCount = 0, usedFreeTicketCount = 0;
};

}  // namespace Velnor::Model

namespace Velnor::PvpRanksExtensions {
int FindNextPoint(int rank);  // points at which the next rank starts; 0 for an unknown rank
int FindMaxRank();
std::string NameOf(int rank);  // metal and step, e.g. "Gold III"
}  // namespace Velnor::PvpRanksExtensions

namespace Velnor::PvpRankRewardsExtensions {
std::vector<const MasterData::PvpRankRewardT*> FindRecordFromRank(int rank);
}
