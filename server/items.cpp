#include <algorithm>

#include "answers.h"
#include "common/constants.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/missions.h"
#include "net/endpoints/item.h"

using namespace Server::Models;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Server::Const::AppConst;

static const MasterData::BoxItemT& Draw(int group) {
  const auto drawn = DrawByWeight(Get<MasterData::BoxItems>(), [=](auto& one) { return one.GroupId == group ? one.Weight : 0; });
  Require(drawn != Get<MasterData::BoxItems>().end(), AppResultCode::BoxItemNotFound);
  return *drawn;
}

static UseItemsResponse Use(Player& player, const UseItemsRequest& request) {
  constexpr int most = 999;
  using Category = AppConst::ItemCategory;
  const auto& items = player.Holdings->UserItems;
  const auto own = std::ranges::find(items, request.UserItemId, &UserItem::Id);
  Require(own != items.end(), AppResultCode::UserItemNotFound);
  const auto item = Get<MasterData::Items>().ListByKey(own->ItemId);
  Require(item->IsUse && request.UseCount > 0 && request.UseCount <= most, AppResultCode::ItemNotUse);
  player.Pay(AppConst::Category::Item, item->Id, request.UseCount);

  UseItemsResponse reply;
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
      player.AddActionPoints(player.User().MaxActionPoint * item->Value / 100 * request.UseCount);
      break;
    case Category::RandomBox:
      for (int i = 0; i < request.UseCount; ++i) take(Draw(item->BoxItemGroupId), 1);
      break;
    case Category::SelectBox: {
      const auto chosen = Get<MasterData::BoxItems>().ListByKey(request.SelectBoxItemId);
      Require(chosen && chosen->GroupId == item->BoxItemGroupId, AppResultCode::BoxItemNotFound);
      take(*chosen, request.UseCount);
      break;
    }
    default: throw Refused{AppResultCode::ItemNotUse};
  }
  return reply;
}

void AnswerItems(GameServer& server) {
  server.On(Server::Mission::MissionGetUserMissionListsPost, [](Player& player) {  // nobody counts them yet
    GetUserMissionListsResponse reply;
    const Engine::DateTime today = Engine::DateTime::Today();
    for (auto& row : Get<MasterData::MissionLists>())
      reply.UserMissionLists.push_back({.Id = row.Id,
                                        .UserId = player.User().UserId,
                                        .Category = row.Category,
                                        .MissionListId = row.Id,
                                        .StartAt = today,
                                        .EndAt = today.AddDays(1)});
    return reply;
  });
  server.On(Server::Item::ItemUseItemsPost, [](Player& player, const auto& request) { return Use(player, request); });
}
