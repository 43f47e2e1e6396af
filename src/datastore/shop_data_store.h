#pragma once
#include "common/date_time_utility.h"
#include "common/typed_id.h"
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "engine/base/dictionary.h"
#include "net/endpoints/shop.h"

namespace Velnor::Model {

// Of shops, their items and campaigns.
bool HasPeriodSpecified(const auto& record) { return record.StartAt || record.EndAt; }
bool WithinPeriod(const auto& record, DateTime now) { return DateTimeUtility::WithinPeriod(record.StartAt, now, record.EndAt); }

// A shop item with what belongs to it.
struct IShopItemData : ShopItem {
  std::vector<ShopCampaign> Campaigns;
  std::vector<ShopItemDetail> Details;  // what it gives
  std::vector<ShopItemBonus> Bonuses;
  std::optional<int> leftCount{};  // as the server has said for this player

  int StockCount() const;     // how often it can still be bought
  int StockCountMax() const;  // 0: without a limit
  const std::string& ProductId() const { return ProductIdGooglePlay; }

 private:
  int VipCountUp() const;
};

// A shop with what it offers the player. The lineup of some changes, by itself or for crystals.
struct IShopData : Server::Models::Shop {
  std::vector<std::shared_ptr<IShopItemData>> Items{};
  int ListFreeUpdatedCount = 0, ListPaidUpdatedCount = 0;  // updates that were made
  std::vector<int> ListUpdateCosts{};                      // by paid update; empty: it has none

  int ListTotalUpdatedCount() const { return ListFreeUpdatedCount + ListPaidUpdatedCount; }
  int ListTotalUpdateCountMax() const;
  int UpdateFreeCount() const;
  int ListUpdateCost() const;  // of the next update; -1: there is none
};

class ShopDataStore final : public DataStoreBase {
 public:
  ShopDataStore();

  Collection<std::vector<std::shared_ptr<IShopData>>> Shops{this};
  std::vector<EventQuestSchedule> EventQuestSchedules;          // whose points pay in a shop
  std::optional<int> MonthlyPaymentLimit, CurrentMonthPayment;  // none: the player's age is unknown

  void Setup(const GetUserShopsResponse& reply);
  void UpdateUserUpdateShop(const Record<UserUpdateShopItem>& update);
  void UpdateUserLimitedShopItem(const Record<UserLimitedShopItem>& item);
  void UpdateUserLimitedShopItems(const std::vector<UserLimitedShopItem>& items);
  void UpdateProducts(const std::vector<ProductObject>& products);
  void UpdatePaymentInfo(std::optional<int> monthPay, std::optional<int> payLimit);

  bool IsAgeAuthenticated() const { return CurrentMonthPayment && MonthlyPaymentLimit; }
  bool IsOverMonthlyPaymentLimit(int purchaseAmount) const;

 private:
  void Initialize() override;
  bool Apply(const UserUpdateShopItem& update);
  bool Apply(const UserLimitedShopItem& item);
  bool Apply(const ProductObject& product);

  Dictionary<MasterShopItemId, std::shared_ptr<IShopItemData>> shopItems;
};

}  // namespace Velnor::Model
