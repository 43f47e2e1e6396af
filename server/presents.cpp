/*
 * Filters the presents kept with each player, cuts the results into pages and hands out chosen
 * presents. A present stays one record throughout: State 0 means that it waits in the box, another
 * value that it has been taken and belongs to the history. Receiving changes that state, so both
 * listings read the same container. The clean-up uses the very list that the history shows, so
 * that nothing visible there is deleted.
 */
#include <algorithm>

#include "common/game_constants.h"
#include "handlers.h"
#include "net/endpoints/item.h"

using namespace Server::Models;
using Engine::DateTime;
using Orsik::Network::List;
using Server::AppResultCode;
using Velnor::Constants::GetInt;

// Returns one page, counted from 1, and the number of pages.
static GetDeliveryItemsResponse PageOf(const List<UserDeliveryItem>& presents, int page) {
  const int count = static_cast<int>(presents.size()), perPage = GetInt("PRESENT_BOX_PER_PAGE");
  // Rounds up: with 20 per page, 41 presents give (41 + 19) / 20 = 3 pages, and an empty list
  // gives 0.
  GetDeliveryItemsResponse reply{.MaxCount = count, .MaxPage = (count + perPage - 1) / perPage};
  // A page out of range becomes the nearest valid one. The inner max is for an empty list, since
  // clamp needs ordered bounds.
  const int first = (std::clamp(page, 1, std::max(1, reply.MaxPage)) - 1) * perPage;
  for (int i = first; i < std::min(count, first + perPage); ++i) reply.UserDeliveryItems.push_back(presents[i]);
  return reply;
}

// Maps a category to a filter of the present box. Categories without their own filter belong to `other`.
static int FindFilter(int category) {
  using namespace Server::Const;
  constexpr int other = 99;
  switch (AppConst::Category(category)) {
    case AppConst::Category::Currency:
    case AppConst::Category::Item:
    case AppConst::Category::Character:
    case AppConst::Category::Still:
    case AppConst::Category::Interior: return category;
  }
  return other;
}

static GetDeliveryItemsResponse ListPresents(const Player& player, const GetDeliveryItemsRequest& request) {
  enum { All, WithLimit, WithoutLimit };
  enum { OldestFirst = 1 };
  const auto isWanted = [&](const UserDeliveryItem& present) {
    if (!player.Waits(present)) return false;
    // All is 0 and skips this test. WithLimit rejects presents without an expiry date, another
    // value those with one.
    if (const int expire = request.Expire.value_or(All); expire && (expire == WithLimit) != present.Expire.has_value()) return false;
    return request.Categories.empty() || std::ranges::count(request.Categories, FindFilter(present.CategoryId));
  };
  List<UserDeliveryItem> wanted;
  std::ranges::copy_if(player.Presents, std::back_inserter(wanted), isWanted);
  // Takes the stored order as oldest first, and reverses it unless that is what was asked for.
  if (request.Order != OldestFirst) std::ranges::reverse(wanted);
  return PageOf(wanted, request.Page);
}

// The most recently received presents, as many as the history shows.
static List<UserDeliveryItem> ListTaken(const Player& player) {
  List<UserDeliveryItem> taken;
  std::ranges::copy_if(player.Presents, std::back_inserter(taken), [](auto& present) { return present.State != 0; });
  // Needs StateChangedAt in each taken present. The id decides between presents taken at the same
  // moment, so that pages stay the same between requests.
  std::ranges::sort(taken, std::ranges::greater(), [](auto& present) { return std::pair(*present.StateChangedAt, present.Id); });
  taken.resize(std::min<size_t>(taken.size(), GetInt("PRESENT_BOX_PER_PAGE") * GetInt("PRESENT_BOX_MAX_LOG_PAGE")));
  return taken;
}
void Player::DeleteOldHistory() {
  KeepLast(Spent, keptPurchases);
  const auto taken = ListTaken(*this);
  const DateTime longAgo = DateTime::Now().AddDays(-365);  // generous, since the clock may be ahead
  std::erase_if(Presents, [&](auto& one) {
    // A taken present goes once it has dropped out of the visible history. A waiting one goes a
    // year after its expiry, and stays if it has none.
    return one.State ? !std::ranges::count(taken, one.Id, &UserDeliveryItem::Id) : one.Expire && *one.Expire < longAgo;
  });
}

// Presents that have expired or exceed a limit stay in the box, and are listed separately in the response.
static ReceiveDeliveryItemsResponse Receive(Player& player, const ReceiveDeliveryItemsRequest& request) {
  ReceiveDeliveryItemsResponse reply;
  for (const int64_t id : request.Ids) {
    const auto present = std::ranges::find(player.Presents, id, &UserDeliveryItem::Id);
    Require(present != player.Presents.end(), AppResultCode::UserDeliveryItemNotFound);
    // Also refuses an id that occurs twice in the request and was granted the first time.
    Require(!present->State, AppResultCode::UserDeliveryItemAlreadyProcessed);
    if (!player.Waits(*present)) {
      reply.ExpiredUserDeliveryItems.push_back(*present);
    } else if (!player.HasRoomFor(present->CategoryId, present->ReferenceId, present->ItemCount)) {
      reply.MaxUserDeliveryItems.push_back(*present);
    } else {
      player.Grant(present->CategoryId, present->ReferenceId, present->ItemCount);
      present->State = 1;
      // ListTaken reads this time whenever State is set, so the two change together, before the
      // copy for the reply is made.
      present->StateChangedAt = DateTime::Now();
      reply.UserDeliveryItems.push_back(*present);
    }
  }
  return reply;
}

void RegisterPresentHandlers(GameServer& server) {
  server.On(Server::Item::ItemGetDeliveryItemsPost, [](Player& player, const auto& request) { return ListPresents(player, request); });
  server.On(Server::Item::ItemGetDeliveryItemLogsPost, [](Player& player, const auto& request) {
    return PageOf(ListTaken(player), request.Page);
  });
  server.On(Server::Item::ItemReceiveDeliveryItemsPost, [](Player& player, const auto& request) { return Receive(player, request); });
}
