/*
 * Runs the shop: crystals bought with store receipts, items bought with in-game currencies, and
 * selections that are redrawn per player. The content is read once at registration; for item
 * requests, FindShops() makes a version of it with current dates. Loading the shops must come
 * first for shops with a changing selection, because RenewLineup() creates the lineup there and
 * FindLineup() refuses purchases and updates without a valid one. Stock isn't stored: FindStock()
 * derives it from the logged purchases, which DrawLineup() deletes to reset it. Prices are
 * computed here, and a request that shows another price is refused.
 */
#include <algorithm>

#include "battle.h"
#include "common/constants/reasons.h"
#include "common/constants/shop.h"
#include "common/constants/vip.h"
#include "common/sale.h"
#include "datastore/vip_effect_data_store.h"
#include "datastore/vip_effects.h"
#include "engine/base/random.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "net/endpoints/shop.h"
#include "net/trial_receipt.h"

using namespace Battles;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Server::AppResultCode;

// Adds the monthly spending limit by age, in yen (0: no limit), and what the player has spent this month. Both stay unset until the
// player has entered his birthday.
static void AddPayments(const Player& player, auto& reply) {
  if (!player.BornAt) return;
  const DateTime now = DateTime::Now();
  // Age in whole months; the day plays no part, as ReadBirthday() stores the first of the month.
  // Someone born in May has 12 * 16 + 4 - 5 = 191 months in April of the year he turns 16, which
  // is below 192 and gives 5'000. In May it is 192 and the limit becomes 20'000.
  const int months = 12 * (now.Year() - player.BornAt->Year()) + now.Month() - player.BornAt->Month();
  reply.MonthlyPaymentLimit = months < 16 * 12 ? 5'000 : months < 20 * 12 ? 20'000 : 0;
  // Has to be set before the loop, which adds through the optional. It also makes a month without
  // purchases show 0 instead of nothing.
  reply.CurrentMonthPayment = 0;
  for (auto& purchase : player.Purchases)
    if (purchase.PurchasedAt.Year() == now.Year() && purchase.PurchasedAt.Month() == now.Month())
      *reply.CurrentMonthPayment += purchase.Price;
}

static DateTime ReadBirthday(const std::string& text) {
  int year = 0, month = 0, end = 0;
  // `%n` stores how many characters were read and doesn't count as a result, hence 2. It catches
  // trailing text: "2001-4x" has seven characters, but reading ends at 6. The month is checked
  // before it reaches DateTime.
  Require(text.size() == 7 && std::sscanf(text.c_str(), "%4d-%2d%n", &year, &month, &end) == 2 && end == 7 && year >= 1900 &&
              month >= 1 && month <= 12,
          AppResultCode::ShopInvalidBirthdayFormat);
  const DateTime born(year, month, 1);
  Require(born <= DateTime::Now(), AppResultCode::ShopInvalidBirthdayFormat);
  return born;
}

// Adds bought crystals. All crystals ever bought count for the VIP level, whose rewards are sent to the present box.
static void AddPaidCrystals(Player& player, int count) {
  auto& user = player.User();
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Crystal, count);
  user.TotalPaymentCrystal += count;
  int level = 0;
  // A row holds the total at which its level is left behind. With 100 for level 0 and 500 for
  // level 1, a total of 600 gives level 2, and a total of 50 matches no row and gives 0.
  for (auto& row : Get<MasterData::VipLevels>())
    if (row.NextLevelCrystal <= user.TotalPaymentCrystal) level = std::max(level, row.Level + 1);
  // One purchase can pass several levels, so the rewards of all levels above the old one are sent.
  // This needs the old VipLevel, which is why it is updated afterwards.
  for (auto& reward : Get<MasterData::VipRewards>())
    if (reward.VipLevel > user.VipLevel && reward.VipLevel <= level)
      player.Send(reward.CategoryId, reward.ReferenceId, reward.ItemCount, AppConst::ReasonIds::ReasonIdVipRankReward, reward.VipLevel);
  // The level never drops, even if the table now asks for more crystals.
  user.VipLevel = std::max(level, user.VipLevel);
}

// Credits a store order, once and to one player only. The client repeats the request until it gets a response, so a repeat succeeds too.
static PurchaseCrystalResponse Purchase(Player& player, const PurchaseCrystalRequest& request, const GetUserShopsResponse& content,
                                        const List<Player>& players) {
  Require(player.BornAt.has_value(), AppResultCode::BirthdayNotFound);
  // The signature covers the receipt's text, so it is compared before the text is parsed and its
  // contents are used.
  Require(request.Signature == Server::TrialReceipt::Sign(request.Receipt), AppResultCode::SignatureVerificationFailed);
  const auto receipt = Orsik::Network::FromJson<Server::TrialReceipt>(request.Receipt);
  Require(receipt->ProductId == request.ProductId, AppResultCode::GooglePlayIncorrectProductId);
  const auto product = std::ranges::find(content.Products, request.ProductId, &ProductObject::ProductId);
  Require(product != content.Products.end(), AppResultCode::PremiumItemNotFound);

  // Takes the level before crystals are added. For a repeated order nothing is added, so the
  // levels before and after are equal.
  PurchaseCrystalResponse reply{.Products = content.Products, .VipLevelBefore = player.User().VipLevel};
  const auto isCredited = [&](const Player& one) { return std::ranges::count(one.Orders, receipt->OrderId) > 0; };
  if (!isCredited(player)) {
    // The player's own orders were checked above, so a match here means that another player has
    // used the order.
    Require(std::ranges::none_of(players, isCredited), AppResultCode::GooglePlayDuplicatedOrderId);
    player.Orders.push_back(receipt->OrderId);
    player.Purchases.push_back({DateTime::Now(), product->Name, product->Price});
    AddPaidCrystals(player, product->Coin);
  }
  reply.CrystalAfter = player.User().Crystal;
  reply.VipLevelAfter = player.User().VipLevel;
  AddPayments(player, reply);
  return reply;
}

// ---------------------------------------------------------------- items for in-game currencies

using Vip = AppConst::VipEffectType;
using Category = AppConst::Category;
using Money = AppConst::CurrencyId;

// Updates the dates of items and sales, see MoveDates(). An event's shop is open as long as the event is displayed.
static GetUserShopsResponse FindShops(GetUserShopsResponse content, const List<EventQuestSchedule>& events) {
  content.ShopItems = MoveDates(content.ShopItems);
  content.ShopCampaigns = MoveDates(content.ShopCampaigns);
  // Event shops get their dates from the event that names them, and disappear if no event does.
  // Their items stay in the content, but PurchaseItem() looks for the shop first and refuses with
  // ShopExpired.
  std::erase_if(content.Shops, [&](Shop& shop) {
    if (shop.Category != AppConst::ShopCategory::EventExchange) return false;
    const auto event = std::ranges::find(events, shop.Id, &EventQuestSchedule::ShopId);
    if (event == events.end()) return true;
    shop.StartAt = event->DisplayStartAt;
    shop.EndAt = event->DisplayEndAt;
    return false;
  });
  return content;
}

// Number of times that this player can still buy an item. Purchases stop counting after ResaleInterval days, if the item has one.
static UserLimitedShopItem FindStock(const Player& player, const ShopItem& item) {
  // Meant for items with a StockCount above 0; callers treat the others as unlimited and don't
  // ask.
  int left = item.StockCount;
  // Effects of all levels up to the player's add up. One kind raises the stock of a whole shop,
  // the other that of a single item.
  for (auto& effect : Get<MasterData::VipLevelEffects>())
    if (effect.VipLevel <= player.User().VipLevel &&
        ((effect.Type == Vip::ShopItemBuyCountUp && effect.ReferenceId == item.ShopId) ||
         (effect.Type == Vip::VipShopItemBuyCountUp && effect.ReferenceId == item.Id)))
      left += effect.Value;
  // Counts by calendar day, not by hours. With an interval of 1, something bought late on Monday
  // is available again when Tuesday begins. Without an interval a purchase counts until a new
  // lineup deletes it.
  for (auto& bought : player.ShopPurchases)
    if (bought.ShopItemId == item.Id && (!item.ResaleInterval || DateTime::Today() < bought.At.Date().AddDays(item.ResaleInterval)))
      left -= bought.Count;
  return {.Id = item.Id, .UserId = player.User().UserId, .ShopId = item.ShopId, .ShopItemId = item.Id, .StockCount = std::max(0, left)};
}

// Draws a new selection of the shop's items for this player, and resets their stock.
static void DrawLineup(Player& player, const Shop& shop, const GetUserShopsResponse& content, UserUpdateShopItem& lineup) {
  std::vector<int> ids;
  for (auto& item : content.ShopItems)
    if (item.ShopId == shop.Id) ids.push_back(item.Id);
  // A shop with fewer items than the maximum offers all of them.
  const int count = std::min<int>(shop.ItemUpdateMaxItemCount, static_cast<int>(ids.size()));
  std::string chosen;
  for (int i = 0; i < count; ++i) {
    // Swaps a random id from the rest into place i. Earlier places are no longer touched, so no
    // item is chosen twice.
    std::swap(ids[i], ids[Engine::Random::Range(i, static_cast<int>(ids.size()))]);
    // Joined by colons, such as "12:7:30". PurchaseItem() searches this form.
    chosen += (i ? ":" : "") + std::to_string(ids[i]);
  }
  lineup.ShopItemIds = chosen;
  // `ids` still holds all items of the shop, chosen or not, so the purchases of items that have
  // just left the selection are forgotten too.
  std::erase_if(player.ShopPurchases, [&](auto& bought) { return std::ranges::count(ids, bought.ShopItemId); });
}

static void RenewLineup(Player& player, const Shop& shop, const GetUserShopsResponse& content) {
  auto& lineups = player.ShopLineups;
  auto own = std::ranges::find(lineups, shop.Id, &UserUpdateShopItem::ShopId);
  // The iterator is replaced by the one that insert() returns, because inserting can invalidate
  // the old one.
  if (own == lineups.end()) own = lineups.insert(own, {.Id = shop.Id, .UserId = player.User().UserId, .ShopId = shop.Id});
  // Still valid. If it starts in the future, the clock has been set back, so a new one is drawn.
  if (own->StartAt <= DateTime::Now() && DateTime::Now() < own->EndAt) return;
  // Periods start with the day, not with the time of the visit: with an interval of 1, a lineup
  // drawn in the evening ends at midnight. The update counts start again with the period.
  own->StartAt = DateTime::Today();
  own->EndAt = own->StartAt.AddDays(shop.ItemUpdateInterval);
  own->FreeUpdateCount = own->UpdateCount = 0;
  DrawLineup(player, shop, content, *own);
}

// The player's current selection. Refuses the request if it has expired: the client has to load the shops again.
static UserUpdateShopItem& FindLineup(Player& player, int shopId) {
  // A player who hasn't loaded this shop yet has no lineup, which is treated like an expired one.
  const auto own = std::ranges::find(player.ShopLineups, shopId, &UserUpdateShopItem::ShopId);
  Require(own != player.ShopLineups.end() && DateTime::Now() < own->EndAt, AppResultCode::UserUpdateShopItemExpired);
  return *own;
}

// The player's points in the event that this shop belongs to. Null if there are none.
static UserEventRankingObject* FindPoints(Player& player, int shopId, const List<EventQuestSchedule>& events) {
  // Goes from the shop to its event, then to the player's record for that event. The pointer leads
  // into the player's data, so PayPrice() can subtract points through it.
  const auto event = std::ranges::find(events, shopId, &EventQuestSchedule::ShopId);
  if (event == events.end()) return nullptr;
  const auto own = std::ranges::find(player.EventRankings, event->Id, &UserEventRankingObject::EventQuestScheduleId);
  return own == player.EventRankings.end() ? nullptr : &*own;
}

static void PayPrice(Player& player, const ShopItem& item, int price, const List<EventQuestSchedule>& events) {
  // In other categories, a reference id may equal a currency's id by chance. Using 0 there keeps
  // an item from being taken for crystals or event points.
  const int money = item.PriceCategoryId == Category::Currency ? item.PriceReferenceId : 0;
  if (money == Money::Ruby || money == Money::FreeCrystal || money == Money::Crystal)
    return player.PayCrystals(price, AppConst::HardCurrencyConsumedReasonIds::Shop, Money(money));
  if (money != Money::EventPoint) return player.Pay(item.PriceCategoryId, item.PriceReferenceId, price);
  // Event points are kept in the player's ranking record, so they are checked and subtracted here
  // instead of in Pay(). A player without a record can't pay.
  auto* own = FindPoints(player, item.ShopId, events);
  Require(own && own->Point >= price, AppResultCode::UserShortenParameter);
  own->Point -= price;
}

static PurchaseItemResponse PurchaseItem(Player& player, const PurchaseItemRequest& request, const GetUserShopsResponse& content,
                                         const List<EventQuestSchedule>& events) {
  const auto shop = std::ranges::find(content.Shops, request.ShopId, &Shop::Id);
  Require(shop != content.Shops.end(), AppResultCode::ShopExpired);
  const auto item = std::ranges::find(content.ShopItems, request.ShopItemId, &ShopItem::Id);
  // The shop id must match, or an item could be bought through another shop and skip that shop's
  // lineup check. Items with a store product id aren't sold for in-game currencies.
  Require(item != content.ShopItems.end() && item->ShopId == shop->Id && item->ProductIdGooglePlay.empty(),
          AppResultCode::ShopItemNotFound);
  Require(IsOpen(*item), AppResultCode::ShopItemExpired);
  Require(player.User().VipLevel >= item->VipLevel, AppResultCode::LackOfVipLevel);
  if (shop->ItemUpdateInterval) {
    // The colons around the list and the id make whole ids match: ":12:7:" contains ":7:", but not
    // ":1:" or ":2:".
    const std::string lineup = ":" + std::string(FindLineup(player, shop->Id).ShopItemIds) + ":";
    Require(lineup.find(":" + std::to_string(item->Id) + ":") != lineup.npos, AppResultCode::ShopItemNotFoundInUserUpdateShopItem);
  }
  int price = item->PriceItemCount;
  const auto isInSale = [&](auto& campaign) { return campaign.ShopItemId == item->Id && IsOpen(campaign); };
  // The first open campaign for the item sets the price; discounts don't add up.
  if (const auto sale = std::ranges::find_if(content.ShopCampaigns, isInSale); sale != content.ShopCampaigns.end())
    price = Velnor::PriceInSale(price, sale->DiscountRate);
  // The player pays what he was shown: if a sale has started or ended since the client loaded the
  // shop, the request is refused.
  Require(request.Price == price, AppResultCode::InvalidPrice);
  PayPrice(player, *item, price, events);

  PurchaseItemResponse reply;
  // Unlimited items aren't logged. The new entry belongs between the two FindStock() calls: the
  // first checks for remaining stock, the second reports what is left after this purchase.
  if (item->StockCount > 0) {
    Require(FindStock(player, *item).StockCount > 0, AppResultCode::ShopLimitedItemSoldOut);
    player.ShopPurchases.push_back({item->Id, 1, DateTime::Now()});
    reply.UserLimitedShopItem = FindStock(player, *item);
  }
  const auto grant = [&](auto& records, int group) {
    for (auto& one : records) {
      if (one.GroupId != group) continue;
      // Room is checked right before each grant, not for the whole group in advance, so the check
      // sees what the previous records have added.
      Require(player.HasRoomFor(one.CategoryId, one.ReferenceId, one.ItemCount), AppResultCode::PurchaseItemOverflow);
      player.Grant(one.CategoryId, one.ReferenceId, one.ItemCount);
    }
  };
  grant(content.ShopItemDetails, item->ShopItemDetailGroupId);
  if (item->ShopItemBonusGroupId) grant(content.ShopItemBonuses, item->ShopItemBonusGroupId);
  // Read after the payment, so that the reply shows the reduced points.
  if (const auto* points = FindPoints(player, item->ShopId, events)) reply.UserEventRankingObject = *points;
  return reply;
}

// Draws a new selection on request: a few times for free, then for crystals.
static UpdateShopItemsResponse UpdateItems(Player& player, const UpdateShopItemsRequest& request, const GetUserShopsResponse& content) {
  const auto shop = std::ranges::find(content.Shops, request.ShopId, &Shop::Id);
  Require(shop != content.Shops.end() && shop->ItemUpdateInterval, AppResultCode::ExcludeUpdateItemShop);
  // A reference to the stored lineup: the counts and the new selection below change the player's
  // data directly.
  auto& lineup = FindLineup(player, shop->Id);
  const int free = shop->InitialFreeUpdateCount + VipTotal(player, Vip::ShopFreeUpdateCountUp);
  int price = 0;
  if (lineup.FreeUpdateCount >= free) {
    Require(lineup.UpdateCount < shop->InitialUpdateCount + VipTotal(player, Vip::ShopUpdateCountLimitUp),
            AppResultCode::ShopItemUpdateCountOverflow);
    // Relies on rows in ascending order of UpdateCount, as the last match wins. With 10 crystals
    // from update 1 and 30 from update 3, the second paid update costs 10, and the third and later
    // ones cost 30.
    for (auto& row : content.ShopItemUpdates)  // the last price applies to all further updates
      if (row.ShopId == shop->Id && row.UpdateCount <= lineup.UpdateCount + 1) price = row.Crystal;
    price = Velnor::Model::AtRate(Velnor::VipLevelEffectsExtensions::ToCostRate(VipTotal(player, Vip::ShopUpdateCostDown)), price);
  }
  // During free updates the price is 0, and the client has to send 0 as well.
  Require(request.Price == price, AppResultCode::InvalidPrice);
  if (price) player.PayCrystals(price, AppConst::HardCurrencyConsumedReasonIds::ShopItemUpdate);
  // Updates with a price count towards the paid limit, those without towards the free ones.
  ++(price ? lineup.UpdateCount : lineup.FreeUpdateCount);
  DrawLineup(player, *shop, content, lineup);

  UpdateShopItemsResponse reply{.UserUpdateShopItem = lineup};
  // DrawLineup() has deleted the purchases of this shop's items, so these stocks are the full ones
  // again.
  for (auto& item : content.ShopItems)
    if (item.ShopId == shop->Id && item.StockCount > 0) reply.UserLimitedShopItems.push_back(FindStock(player, item));
  return reply;
}

// Returns a check for whether the player has enough event points for at least one item that isn't
// sold out. The shop content is read once, here, and kept inside the returned function.
std::function<bool(Player&, const List<EventQuestSchedule>& events)> FindExchanges(const GameServer& server) {
  return [content = server.ReadLive<GetUserShopsResponse>("shop")](Player& player, const List<EventQuestSchedule>& events) {
    return std::ranges::any_of(content.ShopItems, [&](auto& item) {
      const auto* own = FindPoints(player, item.ShopId, events);
      return own && own->Point >= item.PriceItemCount && (item.StockCount < 1 || FindStock(player, item).StockCount > 0);
    });
  };
}

void RegisterShopHandlers(GameServer& server) {
  using namespace Server::Shop;
  const auto content = server.ReadLive<GetUserShopsResponse>("shop");
  // The event search fills a home screen response, so a temporary one is passed and just its
  // schedules are kept.
  const auto findEvents = [addEvents = FindEvents(server)](Player& player) {
    GetHomeInfoResponse info;
    addEvents(player, info);
    return info.EventQuestSchedules;
  };
  server.On(ShopGetProductsPost, [content](Player&) { return GetProductsResponse{content.Products}; });
  server.On(ShopGetUserShopsPost, [=](Player& player) {
    const auto events = findEvents(player);
    auto reply = FindShops(content, events);
    reply.EventQuestSchedules = events;
    // Has to precede the lines below: a renewed lineup changes both the selections that are copied
    // into the reply and the purchases that FindStock() counts.
    for (auto& shop : reply.Shops)
      if (shop.ItemUpdateInterval) RenewLineup(player, shop, reply);
    reply.UserUpdateShopItems = player.ShopLineups;
    for (auto& item : reply.ShopItems)
      if (item.StockCount > 0) reply.UserLimitedShopItems.push_back(FindStock(player, item));
    reply.UserEventRankingObjects = player.EventRankings;
    AddPayments(player, reply);
    return reply;
  });
  server.On(ShopPurchaseItemPost, [=](Player& player, const auto& request) {
    const auto events = findEvents(player);
    return PurchaseItem(player, request, FindShops(content, events), events);
  });
  server.On(ShopUpdateShopItemsPost, [=](Player& player, const auto& request) {
    return UpdateItems(player, request, FindShops(content, findEvents(player)));
  });
  server.On(ShopSetBirthdayPost, [](Player& player, const auto& request) {
    // The first birthday is final. Later requests are answered normally, but their text isn't even
    // read, so a player can't change his spending limit this way.
    if (!player.BornAt) player.BornAt = ReadBirthday(request.Birthday);
    SetBirthdayResponse reply;
    AddPayments(player, reply);
    return reply;
  });
  // The server is captured by reference because the search for used orders needs the players as
  // they are at the time of the request.
  server.On(ShopPurchaseCrystalPost,
            [content, &server](Player& player, const auto& request) { return Purchase(player, request, content, server.Players()); });
  server.On(Server::PurchaseHistory::PurchaseHistoryGetPurchaseHistoriesPost, [](Player& player) {
    GetPurchaseHistoriesResponse reply{player.Spent, player.Purchases, player.Drawn};
    reply.EachMember([](auto&... histories) { (std::ranges::reverse(histories), ...); });  // the newest first
    return reply;
  });
}
