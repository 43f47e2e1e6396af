/*
 * Derives the remaining PvP battles and the next price from the ticket table, the VIP level and
 * the battle counts, and looks up points, names and rewards of PvP ranks. Setup builds the price
 * table, and UpdateUserPvp stores the counts. Both end in Update, as does a change of the VIP
 * level, so the held values are recomputed together from the same state.
 */
#include "datastore/pvp_data_store.h"

#include <map>

#include "common/text_manager.h"
#include "common/utility.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Model {

PvpDataStore::PvpDataStore() = default;

void PvpDataStore::Initialize() {
  GetDataStore<UserDataStore>().VipLevel.Subscribe([this] { Update(); }).AddTo(*this);
}

void PvpDataStore::Setup() {
  using Ticket = MasterData::PvpTicketT;
  std::map<int, std::vector<Ticket>> byLevel;
  for (auto& row : MasterDataManager::Get<MasterData::PvpTickets>()) byLevel[row.VipLevel].push_back(row);
  // PlayCount starts at 1 and the index at 0, so the price of the first battle is at index 0.
  pvpTicketPriceTable = Utility::CreateTable(byLevel, [](auto& group) { return group.first; }, [](auto& group) {
    return Utility::CreateTable(0, group.second, [](const Ticket& row) { return row.PlayCount - 1; }, &Ticket::Crystal);
  });
  Update();
}

void PvpDataStore::UpdateUserPvp(const Record<UserPvp>& userPvp) {
  if (!userPvp) return;
  usedTicketCount = userPvp->PlayCount;
  usedFreeTicketCount = userPvp->FreePlayCount;
  PvpPoint.Set(userPvp->PvpPoint);
  Update();
}

void PvpDataStore::Update() {
  // An index past the end uses the last entry, so higher VIP levels and further battles keep the
  // last known prices.
  const auto atOrLast = [](auto& list, std::size_t index) -> auto& { return list.at(std::min(index, list.size() - 1)); };
  const std::vector<int>& prices = atOrLast(pvpTicketPriceTable, *GetDataStore<UserDataStore>().VipLevel);
  FreeTicketCountMax.Set(static_cast<int>(std::ranges::count(prices, 0)));
  PaidTicketCountMax.Set(static_cast<int>(std::ranges::count_if(prices, [](int price) { return price > 0; })));
  FreeTicketCount.Set(std::max(0, *FreeTicketCountMax - usedFreeTicketCount));
  // PlayCount includes the free battles, so only the excess uses up paid ones. With prices 0, 0,
  // 50, 50, 100 and 3 battles fought, 3 - 2 = 1 paid battle is used, 2 remain, and the next costs
  // prices[3] = 50.
  PaidTicketCount.Set(std::max(0, *PaidTicketCountMax - std::max(0, usedTicketCount - *FreeTicketCountMax)));
  Price.Set(atOrLast(prices, usedTicketCount));
}

}  // namespace Velnor::Model

namespace Velnor {

int PvpRanksExtensions::FindNextPoint(int rank) {
  const auto row = MasterDataManager::Get<MasterData::PvpRanks>().FindFirst(&MasterData::PvpRankT::Rank, rank);
  return row ? row->NextRankPoint : 0;
}

int PvpRanksExtensions::FindMaxRank() {
  int highest = 0;
  for (auto& row : MasterDataManager::Get<MasterData::PvpRanks>()) highest = std::max(highest, row.Rank);
  return highest;
}

std::string PvpRanksExtensions::NameOf(int rank) {
  static constexpr const char* metals[] = {"PVP_RANK_BRONZE", "PVP_RANK_SILVER", "PVP_RANK_GOLD", "PVP_RANK_PLATINUM"};
  static constexpr const char* numerals[] = {"V", "IV", "III", "II", "I"};  // the lowest first
  constexpr int steps = std::size(numerals);
  if (rank < 1 || rank > 4 * steps) {
    LogErrorOnce(Engine::Format("未知のcaseです。 PvpTopRankingView GetRankType {0}", rank));
    return "";
  }
  // Five steps share a metal: rank 8 gives 7 / 5 = 1, silver, and 7 % 5 = 2, "III".
  return Text(metals[(rank - 1) / steps]) + " " + numerals[(rank - 1) % steps];
}

std::vector<const MasterData::PvpRankRewardT*> PvpRankRewardsExtensions::FindRecordFromRank(int rank) {
  return MasterDataManager::Get<MasterData::PvpRankRewards>().FindAll(&MasterData::PvpRankRewardT::PvpRank, rank);
}

}  // namespace Velnor
