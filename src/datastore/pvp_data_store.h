#pragma once
#include "datastore/data_store.h"
#include "masterdata/table.h"
#include "masterdata/tables/pvp.h"
#include "net/records.h"

namespace Velnor::Model {

// What battles against other players cost today: the first are free, then come those for crystals.
class PvpDataStore final : public DataStoreBase {
 public:
  PvpDataStore();

  Held<int> FreeTicketCountMax{this, 1}, PaidTicketCountMax{this};
  Held<int> FreeTicketCount{this, 1}, PaidTicketCount{this};  // left today
  Held<int> Price{this};                                      // of the next battle, in crystals
  Held<int> PvpPoint{this};                                   // to spend in the shop

  void Setup();  // when the master tables are there
  void UpdateUserPvp(const Record<UserPvp>& userPvp);

 private:
  void Initialize() override;
  void Update();

  std::vector<std::vector<int>> pvpTicketPriceTable = {{0}};  // by VIP level, then by the battles of the day
  int usedTicketCount = 0, usedFreeTicketCount = 0;
};

}  // namespace Velnor::Model

namespace Velnor::PvpRanksExtensions {
int FindNextPoint(int rank);  // where the next rank starts; 0 for an unknown one
int FindMaxRank();
std::string NameOf(int rank);  // five steps in each of four metals
}  // namespace Velnor::PvpRanksExtensions

namespace Velnor::PvpRankRewardsExtensions {
std::vector<const MasterData::PvpRankRewardT*> FindRecordFromRank(int rank);
}
