/*
 * Joins the flat lists of the shop response into shops that share their item objects with a lookup
 * by item id. Setup builds everything, then runs the player's own records through the same Apply
 * overloads that later updates use. These overloads change the shared objects in place and report
 * whether anything changed, so that the callers notify subscribers of Shops only when needed.
 * Stock limits and update costs are computed on each call from the current VIP effects instead of
 * being stored.
 */
#include "datastore/shop_data_store.h"

#include <map>
#include <ranges>

#include "common/utility.h"
#include "datastore/vip_effect_data_store.h"
#include "engine/base/format.h"

namespace Velnor::Model {

ShopDataStore::ShopDataStore() = default;

int IShopItemData::VipCountUp() const {
  // An id without an entry adds nothing. The bonus for the whole shop and the one for the single
  // item add up.
  const auto find = [](auto& counts, auto id) {
    const auto found = counts.find(id);
    return found == counts.end() ? 0 : found->second;
  };
  const auto& vip = GetDataStore<VipEffectDataStore>();
  return find(*vip.ShopItemBuyCountUpShop, MasterShopId(ShopId)) + find(*vip.ShopItemBuyCountUpItem, MasterShopItemId(Id));
}
int IShopItemData::StockCount() const { return leftCount.value_or(StockCountMax()); }
// Below 1 means unlimited and must stay 0: adding a VIP bonus of 2 would turn it into a limit of
// 2.
int IShopItemData::StockCountMax() const { return ShopItem::StockCount < 1 ? 0 : ShopItem::StockCount + VipCountUp(); }

int IShopData::ListTotalUpdateCountMax() const {
  const int initial = InitialFreeUpdateCount + InitialUpdateCount;
  const auto& vip = GetDataStore<VipEffectDataStore>();
  // A shop without initial updates gets none through VIP effects either.
  return initial == 0 ? 0 : initial + *vip.ShopFreeUpdateCountUp + *vip.ShopPaidUpdateCountUp;
}
int IShopData::UpdateFreeCount() const {
  return ListUpdateCosts.empty() ? 0 : InitialFreeUpdateCount + *GetDataStore<VipEffectDataStore>().ShopFreeUpdateCountUp;
}
int IShopData::ListUpdateCost() const {
  if (ListUpdateCosts.empty()) return -1;
  // Free updates beyond the current free count are counted as paid ones. With 3 free updates, all
  // used, and 2 paid ones, this is 3 - 3 + 2 = 2, the index of the third cost.
  const int paid = ListFreeUpdatedCount - UpdateFreeCount() + ListPaidUpdatedCount;
  // Has to come before the lookup: while free updates remain, the count above can be negative, and
  // as an unsigned index it would select the last cost.
  if (ListFreeUpdatedCount < UpdateFreeCount()) return 0;
  const int cost = ListUpdateCosts[std::min<std::size_t>(paid, ListUpdateCosts.size() - 1)];
  return AtRate(*GetDataStore<VipEffectDataStore>().ShopUpdateCostRate, cost);
}

void ShopDataStore::Initialize() {
  const auto& vip = GetDataStore<VipEffectDataStore>();
  // Nothing needs recalculating here, as the shop methods read the VIP effects themselves.
  // Subscribers only have to be told to ask again.
  Merge(vip.ShopFreeUpdateCountUp.WithoutValue(), vip.ShopPaidUpdateCountUp.WithoutValue(),
        vip.ShopUpdateCostRate.WithoutValue(), vip.ShopItemBuyCountUpShop.WithoutValue(),
        vip.ShopItemBuyCountUpItem.WithoutValue())
      .Subscribe([this] { Shops.Notify(); })
      .AddTo(*this);
}

template <class Record>
static std::map<int, std::vector<Record>> Group(const std::vector<Record>& records, int Record::*key) {
  std::map<int, std::vector<Record>> groups;
  for (auto& record : records) groups[record.*key].push_back(record);
  return groups;
}

template <class Record>
static std::vector<Record> InSequence(const std::vector<Record>& records, auto sequence) {
  // Records with the same sequence number keep their original order, because a multimap inserts
  // equal keys behind the existing ones.
  std::multimap<int, Record> sorted;
  for (auto& record : records) sorted.emplace(std::invoke(sequence, record), record);
  const auto values = std::views::values(sorted);
  return {values.begin(), values.end()};
}

void ShopDataStore::Setup(const GetUserShopsResponse& reply) {
  using namespace Server::Models;
  auto updates = Group(reply.ShopItemUpdates, &ShopItemUpdate::ShopId);
  auto details = Group(reply.ShopItemDetails, &ShopItemDetail::GroupId);
  auto bonuses = Group(reply.ShopItemBonuses, &ShopItemBonus::GroupId);
  auto campaigns = Group(reply.ShopCampaigns, &ShopCampaign::ShopItemId);

  std::map<int, std::shared_ptr<IShopData>> byId;
  Shops.Edit().clear();
  for (auto& record : InSequence<Shop>(reply.Shops, &Shop::Sequence)) {
    const auto shop = byId[record.Id] = std::make_shared<IShopData>(IShopData{record});
    // UpdateCount starts at 1, so the cost of the first paid update gets index 0.
    shop->ListUpdateCosts = Utility::CreateTable(
        0, updates[record.Id], [](auto& update) { return update.UpdateCount - 1; }, &ShopItemUpdate::Crystal);
    Shops.Edit().push_back(shop);
  }
  shopItems.clear();
  for (auto& record : InSequence<ShopItem>(reply.ShopItems, &ShopItem::Sequence)) {
    const auto shop = byId.find(record.ShopId);
    if (shop == byId.end()) {
      LogError(Format("Shop item {0} refers to the unknown shop {1}.", record.Id, record.ShopId));
      continue;
    }
    const int group = record.ShopItemDetailGroupId;
    // Only logged: the item is still added, with an empty list of contents.
    if (details[group].empty())
      LogError(Format("詳細のないShopItemです。\nShopItemId={0}, ShopItemDetailGroupId={1}", record.Id, group));
    const IShopItemData data{record, campaigns[record.Id], details[group], bonuses[group]};
    const auto item = std::make_shared<IShopItemData>(data);
    shopItems[MasterShopItemId(record.Id)] = item;
    // The shop and the lookup point to the same object, so a stock change made through the lookup
    // shows in the shop as well. At first a shop holds all its items; a player's update record can
    // replace this list below.
    shop->second->Items.push_back(item);
  }

  EventQuestSchedules = reply.EventQuestSchedules;
  // Needs the shops and items from above, as these records refer to them by id. The results can be
  // ignored because subscribers are notified at the end in any case.
  for (auto& update : reply.UserUpdateShopItems) Apply(update);
  for (auto& item : reply.UserLimitedShopItems) Apply(item);
  for (auto& product : reply.Products) Apply(product);
  UpdatePaymentInfo(reply.CurrentMonthPayment, reply.MonthlyPaymentLimit);
  Shops.Notify();
}

// Sets the items that a shop currently offers to this player.
bool ShopDataStore::Apply(const UserUpdateShopItem& update) {
  const auto found = std::ranges::find(*Shops, update.ShopId, [](auto& shop) { return shop->Id; });
  std::vector<std::shared_ptr<IShopItemData>> items;
  // The whole list is resolved before the shop is touched. One bad id therefore rejects the update
  // and leaves the old items, counts and dates in place.
  try {
    if (found == Shops->end()) throw KeyNotFound("unknown shop");
    for (auto id : std::views::split(std::string_view(update.ShopItemIds), ':'))
      items.push_back(shopItems.at(MasterShopItemId::Parse(std::string_view(id.begin(), id.end()))));
    if (items.empty()) throw FormatError("the list is empty");
  } catch (const std::exception& failure) {
    LogError(Format("The new items of shop {0} are ignored: {1}", update.ShopId, failure.what()));
    return false;
  }
  items = InSequence(items, [](auto& item) { return item->Sequence; });

  IShopData& shop = **found;
  const int before = shop.ListTotalUpdatedCount();
  shop.ListFreeUpdatedCount = update.FreeUpdateCount;
  shop.ListPaidUpdatedCount = update.UpdateCount;
  shop.StartAt = update.StartAt;
  shop.EndAt = update.EndAt;
  // The exchange stands on the left so that it runs in any case. Items are compared by pointer and
  // order, which works because they all come from the shared lookup.
  return std::exchange(shop.Items, items) != items || shop.ListTotalUpdatedCount() != before;
}

static bool SetLeftCount(IShopItemData& item, int count) {
  // Compares what the player sees: if no count was stored yet, the maximum applies, so storing
  // that same number is no change.
  const int before = item.StockCount();
  item.leftCount = count;
  return before != count;
}

bool ShopDataStore::Apply(const UserLimitedShopItem& limited) {
  const auto* item = shopItems.Find(MasterShopItemId(limited.ShopItemId));
  if (item) return SetLeftCount(**item, limited.StockCount);
  LogError(Format("There is no shop item {0}.", limited.ShopItemId));
  return false;
}

bool ShopDataStore::Apply(const ProductObject& product) {
  for (auto& [id, item] : shopItems)
    if (item->ProductId() == product.ProductId) return SetLeftCount(*item, product.PurchaseCountMax - product.PurchaseCount);
  return false;
}

void ShopDataStore::UpdateUserUpdateShop(const Record<UserUpdateShopItem>& update) {
  if (update && Apply(*update)) Shops.Notify();
}

void ShopDataStore::UpdateUserLimitedShopItem(const Record<UserLimitedShopItem>& item) {
  if (item && Apply(*item)) Shops.Notify();
}

void ShopDataStore::UpdateUserLimitedShopItems(const std::vector<UserLimitedShopItem>& items) {
  for (auto& item : items) UpdateUserLimitedShopItem(item);
}

void ShopDataStore::UpdateProducts(const std::vector<ProductObject>& products) {
  bool isChanged = false;
  // Apply must run for each product even after a change was found; subscribers are then notified
  // once for the whole list.
  for (auto& product : products) isChanged |= Apply(product);
  if (isChanged) Shops.Notify();
}

void ShopDataStore::UpdatePaymentInfo(std::optional<int> monthPay, std::optional<int> payLimit) {
  // Both values are needed. If one is missing, the previous pair stays as it is.
  if (!monthPay || !payLimit) return;
  const bool isChanged = std::exchange(CurrentMonthPayment, monthPay) != monthPay;
  // The first exchange has its own statement and this one stands before the ||, so both values are
  // stored even if only one differs.
  if (std::exchange(MonthlyPaymentLimit, payLimit) != payLimit || isChanged) Shops.Notify();
}

bool ShopDataStore::IsOverMonthlyPaymentLimit(int purchaseAmount) const {
  // Without known payment values this returns false, so callers have to check IsAgeAuthenticated()
  // separately. A limit of 0 means no limit.
  if (!IsAgeAuthenticated() || *MonthlyPaymentLimit == 0) return false;
  // The sum is made in 64 bits so that it can't overflow. Reaching the limit exactly is allowed:
  // 4000 + 1000 is not over 5000.
  return int64_t{*CurrentMonthPayment} + purchaseAmount > *MonthlyPaymentLimit;
}

}  // namespace Velnor::Model
