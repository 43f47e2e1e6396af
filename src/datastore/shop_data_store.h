#pragma once
#include "common/date_time_utility.h"
#include "common/typed_id.h"
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "engine/base/dictionary.h"
#include "net/endpoints/shop.h"

namespace Velnor::Model {

// For records of shops, shop items and campaigns.
bool HasPeriodSpecified(const auto& record) { return record.StartAt || record.EndAt; }
bool WithinPeriod(const auto& record, DateTime now) { return DateTimeUtility::WithinPeriod(record.StartAt, now, record.EndAt); }

// Shop item with its campaigns, contents and bonuses.
struct IShopItemData : ShopItem {
  std::vector<ShopCampaign> Campaigns;
  std::vector<ShopItemDetail> Details;  // contents
  std::vector<ShopItemBonus> Bonuses;
  std::optional<int> leftCount{};  // remaining stock for this player; empty: StockCountMax() applies

  int StockCount() const;     // how many the player can still buy
  int StockCountMax() const;  // 0: unlimited
  const std::string& ProductId() const { return ProductIdGooglePlay; }

 private:
  int VipCountUp() const;
};

// Shop with the items that it currently offers. In some shops, the items are replaced (updated) regularly, and when the player asks for it.
struct IShopData : Server::Models::Shop {
  std::vector<std::shared_ptr<IShopItemData>> Items{};
  int ListFreeUpdatedCount = 0, ListPaidUpdatedCount = 0;  // updates by the player so far
  std::vector<int> ListUpdateCosts{};                      // by number of paid updates; empty: it can't be updated

  int ListTotalUpdatedCount() const { return ListFreeUpdatedCount + ListPaidUpdatedCount; }
  int ListTotalUpdateCountMax() const;
  int UpdateFreeCount() const;  // number of free updates
  int ListUpdateCost() const;  // for the next update, in crystals; -1: it can't be updated
};

class ShopDataStore final : public DataStoreBase {
 public:
  ShopDataStore();

  Collection<std::vector<std::shared_ptr<IShopData>>> Shops{this};
  std::vector<EventQuestSchedule> EventQuestSchedules;          // events whose points are a currency in a shop
  std::optional<int> MonthlyPaymentLimit, CurrentMonthPayment;  // empty: the player's age is unknown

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
  // Return whether anything has changed.
  bool Apply(const UserUpdateShopItem& update);
  bool Apply(const UserLimitedShopItem& item);
  bool Apply(const ProductObject& product);

  Dictionary<MasterShopItemId, std::shared_ptr<IShopItemData>> shopItems;
};

}  // namespace Velnor::Model
