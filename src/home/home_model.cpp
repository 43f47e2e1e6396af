/*
 * Requests the home screen's data and spreads each reply over the model's observables and the
 * shared data stores. RequestHomeApi belongs first: the login bonus request adds to the present
 * count that it sets, and GetShowOfferWalls filters the offers that it keeps. Without a reply, a
 * request leaves the earlier data in place.
 */
#include "home/home_model.h"

#include "common/game_constants.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/banner_version_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/gacha_data_store.h"
#include "datastore/home_data_store.h"
#include "datastore/shop_data_store.h"
#include "datastore/user_data_store.h"
#include "net/endpoints/event.h"
#include "net/endpoints/shop.h"

namespace Velnor {

using Model::GetDataStore;

Task<> HomeModel::RequestHomeApi() {
  const auto info = co_await CallApi(Server::Home::HomeGetHomeInfoPost);
  if (!info) co_return;
  // Awaited before anything from the first reply is stored, so if this one is missing, banners and
  // counts keep their old values too.
  const auto versions = co_await CallApi(Server::App::AppGetBannerVersionsPost);
  if (!versions) co_return;
  GetDataStore<Model::BannerVersionDataStore>().Apply(versions->BannerVersions);

  auto& user = GetDataStore<Model::UserDataStore>();
  OfferWalls = info->OfferWalls;
  std::vector<int> ids;
  for (auto& offer : OfferWalls) ids.push_back(offer.Id);
  user.OfferWallIds.Set(ids);

  // Sorts by Sequence; banners with equal numbers stay in the order of the reply. The pointers
  // refer into info, which outlives the loop.
  std::multimap<int, const Models::HomeBanner*> inOrder;
  for (auto& banner : info->HomeBanners) inOrder.emplace(banner.Sequence, &banner);
  HomeBanners.Edit().clear();
  for (auto& [sequence, banner] : inOrder)
    if (static_cast<int>(HomeBanners->size()) < Constants::GetInt("HOME_BANNER_SHOW_LIMIT")) HomeBanners.Edit().push_back(*banner);
  HomeBanners.Notify();

  NoticeCount.Set(info->NoticeCount);
  MissionCount.Set(info->MissionCount);
  IsExcahngeShop.Set(info->IsExcahngeShop);
  DeliveryItemCount.Set(info->DeliveryItemCount);
  UpdateSchedules(*info.Data);
  UpdateUserVipEffects(info->UserVipEffects);

  auto& home = GetDataStore<Model::HomeDataStore>();
  home.IsReceivePvpReward = info->IsReceivePvpReward;
  // Compares dates without the time of day: a last access on the 4th and a login on the 5th start
  // a new day, which is stamped with the server's time.
  if (home.LastAccessDateTime.Date() != user.LoginAt->Date())
    home.StartDay(GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->DateTime);
}

Task<> HomeModel::RequestGetLoginBonusApi() {
  const auto& user = GetDataStore<Model::UserDataStore>();
  // Without a login time the request is made in any case, since there is no date to compare.
  if (user.HasLoginAt() && !user.CheckLastLoginDateChange()) co_return;
  const auto reply = co_await CallApi(Server::Home::HomeGetLoginBonusPost);
  if (!reply) co_return;
  UpdateUser(reply->User);
  if (!reply->User) GetDataStore<Model::UserDataStore>().LoginAt.Set(Model::ServerNow());  // otherwise every visit would request it again
  // Raises the badge without another home request: 3 presents and 2 bonuses give 5.
  if (!reply->UserLoginBonuses.empty()) DeliveryItemCount.Set(*DeliveryItemCount + static_cast<int>(reply->LoginBonuses.size()));
  GetDataStore<Model::HomeDataStore>().UnseenLoginBonus = *reply.Data;
}

Task<bool> HomeModel::GetShopList() {
  const auto reply = co_await CallApi(Server::Shop::ShopGetUserShopsPost);
  if (reply) GetDataStore<Model::ShopDataStore>().Setup(*reply.Data);
  co_return bool(reply);
}

Task<bool> HomeModel::GetEventQuestSchedules() {
  const auto reply = co_await CallApi(Server::Event::EventGetUserEventsPost);
  if (!reply) co_return false;
  GetDataStore<Model::EventQuestDataStore>().Set(*reply.Data);
  UpdateUserVipEffects(reply->UserVipEffects);
  co_return true;
}

std::vector<Models::OfferWall> HomeModel::GetShowOfferWalls() const {
  // Filters a copy, so OfferWalls keeps the whole list of the last home reply.
  std::vector<Models::OfferWall> offers = OfferWalls;
  std::erase_if(offers, [&seen = GetDataStore<Model::HomeDataStore>().AlreadyReadOfferWallIds](auto& offer) {
    return std::ranges::count(seen, offer.Id) > 0;
  });
  return offers;
}

}  // namespace Velnor
