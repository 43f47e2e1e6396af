/*
 * Applies running sales to shop items, decides whether the player may buy one, and draws the items
 * in a scrolling grid. FindOpenItems() fixes the discount when the list is built; the price check
 * and the views read that stored rate, so a sale that starts or ends later shows up only in a
 * newly built list. Balances, limits and the VIP level are instead read from the data stores at
 * the moment of each check. A tap runs from the cell's button through ShopItemView::Click(), which
 * answers unavailable items with an overlay, to the click stream of the grid.
 */
#include "shop/shop_item.h"

#include "common/constants.h"
#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/item_utility.h"
#include "common/sale.h"
#include "common/text_manager.h"
#include "datastore/api_access_data_store.h"
#include "datastore/character_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/owned.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::CountOwned;
using Model::GetDataStore;
using Model::Character::CharacterDataStore;

// The first campaign whose period contains `now` counts, so overlapping campaigns aren't added up.
// Without one the rate stays 0, which also hides the regular price in SetPrice().
ShopItemData::ShopItemData(std::shared_ptr<Model::IShopItemData> data, DateTime now) : Data(std::move(data)) {
  const auto campaign = std::ranges::find_if(Data->Campaigns, [=](auto& one) { return Model::WithinPeriod(one, now); });
  if (campaign == Data->Campaigns.end()) return;
  IsDiscount = true;
  DiscountRate = campaign->DiscountRate;
}

// The rate is passed on even if it is 0, so items outside a sale take this path too.
int ShopItemData::GetDiscountPrice() const { return PriceInSale(Data->PriceItemCount, DiscountRate); }

// The category has to be tested as well, since PriceReferenceId is a currency id only in that
// category; otherwise it identifies an item.
bool ShopItemData::IsCostHardCurrency() const {
  return Data->PriceCategoryId == AppConst::Category::Currency && CurrencyIdExtensions::IsHardCurrency(Data->PriceReferenceId);
}

// Keeps the order of the shop. The same `now` decides about the item and its campaign, so both are
// judged at one moment.
std::vector<ShopItemData> FindOpenItems(const Model::IShopData& shop, DateTime now) {
  std::vector<ShopItemData> open;
  for (auto& item : shop.Items)
    if (Model::WithinPeriod(*item, now)) open.emplace_back(item, now);
  return open;
}

std::vector<CommonItem> ContentsOf(const ShopItemData& item) {
  std::vector<CommonItem> contents;
  for (auto& one : item->Details) contents.push_back(ToItem(one));
  for (auto& one : item->Bonuses) contents.push_back(ToItem(one));
  return contents;
}

std::vector<RewardLine> CreateItemSetList(const ShopItemData& item) {
  std::vector<RewardLine> lines;
  for (auto& one : ContentsOf(item)) lines.push_back({one});
  // Relies on ContentsOf() putting the bonuses last: with 2 details and 1 bonus, only the row at
  // index 2 gets the bonus name.
  for (size_t i = item->Details.size(); i < lines.size(); ++i)
    lines[i].Name = TextManager::Format("SHOP_BONUS_ITEM_NAME", RewardUtility::MakeDispItemName(lines[i].Item));
  return lines;
}

// ---------------------------------------------------------------- availability

int GetEventShopPoint(int shopId) {
  const auto& events = GetDataStore<Model::ShopDataStore>().EventQuestSchedules;
  // Points are kept per event schedule, so the shop's id first has to be turned into the id of its
  // schedule.
  const auto found = std::ranges::find(events, shopId, &Server::Models::EventQuestSchedule::ShopId);
  // A shop without a schedule counts as 0 points, so what it sells for event points can't be paid
  // for.
  return found == events.end() ? 0 : GetDataStore<Model::EventQuestDataStore>().GetPointByEventScheduleId(found->Id);
}

int CountMoney(const ShopItemData& item) {
  // Event points can't be counted by category and reference alone: the balance also depends on the
  // shop that sells the item.
  const bool isOfEvent = item->PriceCategoryId == AppConst::Category::Currency &&
                         item->PriceReferenceId == AppConst::CurrencyId::EventPoint;
  return isOfEvent ? GetEventShopPoint(item->ShopId) : CountOwned(AppConst::Category(item->PriceCategoryId), item->PriceReferenceId);
}

// What the player has of one kind of contents, and how much is allowed. `name` identifies contents that share a limit.
struct Stock {
  std::string name;
  int64_t held, limit;
};
// Characters and stills are limited as a whole collection, by the player's own maximum, so they
// share one name whichever one is granted. Items and interiors are limited per kind, so their
// display name tells them apart.
static Stock FindStock(const CommonItem& one) {
  const auto& user = GetDataStore<Model::UserDataStore>();
  const auto category = AppConst::Category(one.CategoryId);
  const auto counted = [&](const char* limit) {
    return Stock{RewardUtility::MakeDispItemName(one), CountOwned(category, one.ReferenceId), Constants::GetInt(limit)};
  };
  switch (category) {
    case AppConst::Category::Character:
      return {Text("SHOP_TEXT_CHARACTER"), std::ssize(*GetDataStore<CharacterDataStore>().Characters), *user.CharacterCountMax};
    case AppConst::Category::Still:
      return {Text("SHOP_TEXT_STILL"), std::ssize(*GetDataStore<Model::Still::StillDataStore>().Stills), *user.StillCountMax};
    case AppConst::Category::Item: return counted("MAX_ITEM_COUNT");
    case AppConst::Category::Interior: return counted("MAX_INTERIOR_COUNT");
    case AppConst::Category::Currency:
      if (one.ReferenceId == AppConst::CurrencyId::Gold) return {Text("COMMON_GOLD"), *user.Gold, Constants::GetInt("MAX_GOLD_COUNT")};
      if (one.ReferenceId == AppConst::CurrencyId::Ruby) return {Text("COMMON_RUBY"), *user.Ruby, Constants::GetInt("MAX_RUBY_COUNT")};
      // With 0 held and the largest possible limit, the check in IsAvailableShopItem() can't fail
      // for points.
      if (!CurrencyIdExtensions::IsHardCurrency(one.ReferenceId))  // points have no limit
        return {RewardUtility::MakeDispItemName(one), 0, std::numeric_limits<int64_t>::max()};
      return {Text("COMMON_CRYSTAL"), *user.AllCrystal, Constants::GetInt("MAX_CRYSTAL_COUNT")};  // one limit for free and paid ones
  }
  // A category without a case throws instead of passing as unlimited, so a new kind of contents
  // needs its limit added above.
  throw InvalidOperation(Format("未知のcaseです。 case {0}", one.CategoryId));
}

bool IsAvailableShopItem(const ShopItemData& item, std::string& message) {
  message = "";
  std::map<std::string, int64_t> added;
  for (auto& one : ContentsOf(item)) {
    const Stock stock = FindStock(one);
    // Amounts are summed per name, because details and bonuses can fill the same limit. With 98
    // held of 100, a detail of 1 passes (99), but a bonus of 2 more of the same fails (101).
    // Reaching the limit exactly is allowed. If several limits are exceeded, the last one is
    // reported.
    if (stock.held + (added[stock.name] += one.ItemCount) > stock.limit) message = TextManager::Format("SHOP_UPPER_LIMIT", stock.name);
  }
  // Tested only if the contents fit, so a message about a limit isn't replaced by one about money.
  if (message.empty() && !item.IsCostHardCurrency() && CountMoney(item) < item.GetDiscountPrice())
    message = TextManager::Format("PURCHASE_CONFIRM_DIALOG_ERROR_SHORTEN_FORMAT",
                                  RewardUtility::MakeDispItemName(AppConst::Category(item->PriceCategoryId), item->PriceReferenceId));
  return message.empty();
}

// ---------------------------------------------------------------- views

void ShopPriceView::SetPrice(const ShopItemData& item) {
  // 0 means that the price is in an item; the choice of the image table below depends on it.
  const int currency = item->PriceCategoryId == AppConst::Category::Currency ? item->PriceReferenceId : 0;
  const auto write = [currency](int price) {
    const std::string number = TextManager::Format("COMMON_SET_COMMA", price);
    if (currency == AppConst::CurrencyId::Cash) return TextManager::Format("PURCHASE_HISTORY_FORMAT_UNIT", number);
    return currency == AppConst::CurrencyId::Crystal ? TextManager::Format("SHOP_PAID_CRYSTAL_PRICE_COMMA", price) : number;
  };
  const bool hasIcon = currency != AppConst::CurrencyId::Cash;
  icon->object->SetActive(hasIcon);
  // A price in money has no icon, so its text is centred.
  line->align.x = hasIcon ? 1 : 0.5f;
  using MasterDataManager::Get;
  const std::string& image = currency ? Get<MasterData::Currencies>().FindOrEmpty(currency).Image
                                      : Get<MasterData::Items>().FindOrEmpty(item->PriceReferenceId).Image;
  if (hasIcon) imageLoad = IconLoader::LoadSimpleItemIcon(image, *icon);
  priceText->text = write(item.GetDiscountPrice());
  beforePriceText->object->SetActive(item.DiscountRate > 0);
  beforePriceText->text = write(item->PriceItemCount);
}

// Image of the character or still that the item contains; without one, the item's own image.
static Subscription LoadItemImage(const ShopItemData& item, Image& target) {
  // Searches the details but not the bonuses. A character takes precedence over a still if the
  // item has both.
  const auto find = [&](int category) { return std::ranges::find(item->Details, category, &Server::Models::ShopItemDetail::CategoryId); };
  if (const auto one = find(AppConst::Category::Character); one != item->Details.end())
    return IconLoader::Load(ImageKind::CharacterLargeIcon, RewardUtility::ImageOf(ToItem(*one)), target);
  if (const auto one = find(AppConst::Category::Still); one != item->Details.end())
    return IconLoader::LoadStillIcon(RewardUtility::ImageOf(ToItem(*one)), target);
  return IconLoader::LoadItemIcon(item->Image, target);
}

// Shows or hides a label with its background, which is its parent.
static void ShowTag(Label& label, bool isShown, const std::string& text) {
  label.object->Parent()->SetActive(isShown);
  label.text = text;
}

// Sets each part for both states, so a view that last showed a sold-out item is restored when it
// gets one that is for sale.
void ShopItemView::Refresh(const ShopItemData& next) {
  item = next;
  const int vipLevel = MissingVipLevel();
  const bool isForSale = !vipLevel && !item.IsSoldOut();
  lamp->object->SetActive(isForSale);
  dark->SetActive(!isForSale);
  imageLoad = LoadItemImage(item, *itemImage);
  itemImage->color.a = isForSale ? 1 : 0.26f;
  itemNameText->text = item->Name;
  itemNameText->color.a = isForSale ? 1 : 0.55f;
  ShowTag(*discountBanner, item.IsDiscount && isForSale, TextManager::Format("SHOP_DISCOUNT_BANNER", item.DiscountRate));
  // A maximum of 0 means unlimited stock, as in IsSoldOut(), so no count is shown.
  ShowTag(*labelText, item->StockCountMax() > 0 && isForSale, TextManager::Format("SHOP_ITEM_LABEL_STOCK_COUNT", item->StockCount()));
  const DateTime now = Model::ServerNow();
  ShowTag(*periodText, Model::HasPeriodSpecified(*item.Data) && isForSale, DateTimeUtility::ConvertTextLimitTime(item->EndAt, now));
  priceView->object->SetActive(isForSale);
  priceView->SetPrice(item);
  // A missing VIP level takes precedence over being sold out, in the same order as in Click().
  ShowTag(*vipText, !isForSale, vipLevel ? TextManager::Format("SHOP_OPEN_VIP_LV", vipLevel) : Text("SHOP_TEXT_SOLD_OUT"));
}

// Returns the required level, not the difference, so that it can go straight into the text: a
// player of level 2 gets 3 for an item of level 3.
int ShopItemView::MissingVipLevel() const {
  return *GetDataStore<Model::UserDataStore>().VipLevel < item->VipLevel ? item->VipLevel : 0;
}

void ShopItemView::OnStart() {
  TypedViewBase::OnStart();
  object->Get<VelnorButton>()->OnClick().Subscribe([this] { Click(); }).AddTo(*this);
}

void ShopItemView::LightUp(float delay) {
  light.Kill();
  lamp->color.a = 0;
  light = Sequence(this).AppendInterval(delay).Append(Fade(lamp, 1, 0.1f)).Append(Fade(lamp, 0.4f, 0.1f)).Append(Fade(lamp, 1, 0.1f));
}

// Data is null until the first Refresh(). A running animation is left alone, so the timer doesn't
// cut LightUp() short.
void ShopItemView::Flicker() {
  if (item.Data && item->EndAt && !light.IsPlaying()) light = Sequence(this).Append(Fade(lamp, 0.4f, 0.1f)).Append(Fade(lamp, 1, 0.1f));
}

// Tests the conditions again, as level or stock may have changed since Refresh() drew the item.
void ShopItemView::Click() {
  if (MissingVipLevel()) OverLayText::Show(Text("SHOP_LACK_VIP_LV"));
  else if (item.IsSoldOut()) OverLayText::Show(Text("SHOP_ITEM_SLOD_OUT"));
  else click.Send(item);
}

// Subscribes here instead of in OnStart, since a dialog is filled before it is opened for the first time.
void ShopItemGridScrollView::SetDataSource(std::vector<ShopItemData> items) {
  const auto list = object->Get<InfiniteScrollView>();
  // Has to precede Refresh(), so that cells created there are already connected to the grid's
  // stream.
  if (list->Items().empty())
    cells = list->OnInstantiateItem.Subscribe([this](const Ref<Object>& cell) {
      cell->Get<ShopItemView>()->OnClick().Subscribe([this](const ShopItemData& item) { clickItem.Send(item); }).AddTo(*this);
    });
  list->Refresh(std::move(items));
  // Uses up the flag, so refreshing the same list later doesn't replay the lights.
  if (!std::exchange(isNewList, false)) return;
  float delay = 0;
  // The delay grows before use: 0.03 for the first cell, 0.06 for the second, so the lamps light
  // up one after another.
  for (auto& cell : list->Items()) cell->Get<ShopItemView>()->LightUp(delay += 0.03f);
}

void ShopItemGridScrollView::PrepareNewList() {
  object->Get<InfiniteScrollView>()->ScrollTo(0);
  isNewList = true;
}

void ShopItemGridScrollView::OnStart() {
  ViewBase::OnStart();
  // One timer serves the whole grid, so the lamps flicker together.
  Timer(3, 3).Subscribe([this] {
    for (auto& cell : object->Get<InfiniteScrollView>()->Items()) cell->Get<ShopItemView>()->Flicker();
  }).AddTo(*this);
}

}  // namespace Velnor
