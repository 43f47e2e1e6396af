/*
 * Answers the requests to use, combine and sell owned items and to list the places where items are
 * found. The first three start with FindOwn(), which leads from the player's record to the item's
 * row in the master data. They check that the row permits the action, take the payment with Pay(),
 * and hand out the result after that. Prices in a request are compared with the tables and refused
 * if they differ. RegisterItemHandlers() connects the functions to their endpoints and builds the
 * list of places itself.
 */
#include <algorithm>

#include "battle.h"
#include "common/constants/items.h"
#include "common/constants/reasons.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/quests.h"
#include "net/endpoints/item.h"

using namespace Server::Models;
using namespace Server::Const;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;

// Draws from the one table that holds the rows of all groups: rows of other groups get weight 0.
// An end iterator means that nothing was drawn, and is refused before it is dereferenced.
static const MasterData::BoxItemT& Draw(int group) {
  const auto drawn = DrawByWeight(Get<MasterData::BoxItems>(), [=](auto& one) { return one.GroupId == group ? one.Weight : 0; });
  Require(drawn != Get<MasterData::BoxItems>().end(), AppResultCode::BoxItemNotFound);
  return *drawn;
}

// Returns the row of an owned item. Pay() checks later whether the player has `count` of it.
static const MasterData::ItemT& FindOwn(const Player& player, int64_t userItemId, int count) {
  // Callers multiply the count by table values, so this bound also limits the products: with 999,
  // a factor of up to 2,149,633 still fits in 32 bits.
  constexpr int most = 999;
  const auto& items = player.Holdings->UserItems;
  const auto own = std::ranges::find(items, userItemId, &UserItem::Id);
  Require(own != items.end(), AppResultCode::UserItemNotFound);
  // A negative count would reverse the sign of the amounts that the callers pay and grant.
  Require(count > 0 && count <= most, AppResultCode::ItemNotUse);
  return *Get<MasterData::Items>().ListByKey(own->ItemId);
}

// Takes the items, then applies the effect of their category. Only boxes fill the reply; action
// points go straight to the player.
static UseItemsResponse Use(Player& player, const UseItemsRequest& request) {
  using Category = AppConst::ItemCategory;
  const auto* item = &FindOwn(player, request.UserItemId, request.UseCount);
  Require(item->IsUse, AppResultCode::ItemNotUse);
  player.Pay(AppConst::Category::Item, item->Id, request.UseCount);

  UseItemsResponse reply;
  // Grants one box row `times` times and merges equal rewards in the reply: three draws of 10, 10
  // and 5 of the same item become one entry of 25.
  const auto take = [&](const MasterData::BoxItemT& box, int times) {
    const int count = times * box.ItemCount;
    player.GrantOrSend(box.CategoryId, box.ReferenceId, count, AppConst::ReasonIds::ReasonIdUseItem);
    const auto same = std::ranges::find_if(reply.GetItems, [&](auto& one) {
      return one.CategoryId == box.CategoryId && one.ReferenceId == box.ReferenceId;
    });
    if (same == reply.GetItems.end()) reply.GetItems.push_back({box.CategoryId, box.ReferenceId, count});
    else same->ItemCount += count;
  };
  switch (item->Category) {
    case Category::ActionPointRecovery: player.AddActionPoints(request.UseCount * item->Value); break;
    case Category::ActionPointRecoveryRate:
      // Rounds up, and only once for all items together. With a maximum of 125 and a Value of 50,
      // one item gives (6250 + 99) / 100 = 63 points, and two give (12500 + 99) / 100 = 125, not
      // 126.
      player.AddActionPoints((player.User().MaxActionPoint * item->Value * request.UseCount + 99) / 100);
      break;
    case Category::RandomBox:
      // Draws again for each box, so the results can differ. A SelectBox gives the same chosen row
      // for all of them.
      for (int i = 0; i < request.UseCount; ++i) take(Draw(item->BoxItemGroupId), 1);
      break;
    case Category::SelectBox: {
      const auto chosen = Get<MasterData::BoxItems>().ListByKey(request.SelectBoxItemId);
      // The id comes from the request, so the row must exist and belong to this box. Otherwise one
      // box could give the contents of another.
      Require(chosen && chosen->GroupId == item->BoxItemGroupId, AppResultCode::BoxItemNotFound);
      take(*chosen, request.UseCount);
      break;
    }
    default: throw Refused{AppResultCode::ItemNotUse};
  }
  return reply;
}

// Combines fragments into an item or a character.
static UseItemsResponse Compose(Player& player, const ComposeItemsRequest& request) {
  const auto& item = FindOwn(player, request.UserItemId, request.ComposeCount);
  Require(item.IsCompose, AppResultCode::ItemNotCompose);
  Require(request.ComposePrice == item.ComposeGold * request.ComposeCount, AppResultCode::InvalidPrice);
  // ComposeCount is the number of results, not of fragments. With a ComposeItemCount of 20 and a
  // ComposeCount of 3, this pays 60 fragments, while FindOwn() has only checked the range of the
  // 3.
  player.Pay(AppConst::Category::Item, item.Id, item.ComposeItemCount * request.ComposeCount);
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, request.ComposePrice);
  // The category decides which table ComposeToReferenceId refers to: characters for their
  // fragments, items for all else.
  const bool isPerson = item.Category == AppConst::ItemCategory::CharacterFragment;
  const CommonItem whole{isPerson ? AppConst::Category::Character : AppConst::Category::Item, item.ComposeToReferenceId,
                         request.ComposeCount};
  player.GrantOrSend(whole.CategoryId, whole.ReferenceId, whole.ItemCount, AppConst::ReasonIds::ReasonIdComposeItem);
  return {.GetItems = std::vector{whole}};
}

// Exchanges items for gold at the price in the table and returns the player's record of the item.
static SellItemsResponse Sell(Player& player, const SellItemsRequest& request) {
  const auto& item = FindOwn(player, request.UserItemId, request.SellCount);
  Require(item.IsSell, AppResultCode::ItemNotSell);
  Require(request.SellPrice == item.Sell * request.SellCount, AppResultCode::InvalidPrice);
  player.Pay(AppConst::Category::Item, item.Id, request.SellCount);
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Gold, request.SellPrice);
  // Read after the payment, so that the record shows what is left. This needs Pay() to keep the
  // record in the list even when the last item is sold.
  return {.UserItem = *std::ranges::find(player.Holdings->UserItems, request.UserItemId, &UserItem::Id)};
}

void RegisterItemHandlers(GameServer& server) {
  using namespace Server::Item;
  server.On(ItemUseItemsPost, [](Player& player, const auto& request) { return Use(player, request); });
  server.On(ItemComposeItemsPost, [](Player& player, const auto& request) { return Compose(player, request); });
  server.On(ItemSellItemsPost, [](Player& player, const auto& request) { return Sell(player, request); });
  // The two Find functions run once, at registration. The handler keeps what they return and calls
  // it for each request.
  server.On(ItemGetItemPlacePost, [addAdvents = FindAdventPlaces(server), addEvents = FindEventPlaces(server)](Player& player) {
    GetItemPlaceResponse reply{.NextUpdateTime = Engine::DateTime::Now().AddHours(1)};  // events may start or end
    Battles::AddPlaces(reply.ItemPlaces, AppConst::ItemPlaceCategories::Quest, Get<MasterData::QuestDropItems>(),
                       &MasterData::QuestDropItemT::QuestEpisodeId);
    Battles::AddPlaces(reply.ItemPlaces, AppConst::ItemPlaceCategories::DailyQuest, Get<MasterData::DailyQuestDropItems>(),
                       &MasterData::DailyQuestDropItemT::DailyQuestId);
    addAdvents(player, reply);
    addEvents(player, reply);
    return reply;
  });
}
