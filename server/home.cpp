/*
 * Serves the home screen: the daily login bonus, the collected news of the screen, the versions of
 * banner images, and the stills used as wallpapers. RegisterHomeHandlers() reads the content once,
 * and the handlers keep copies of it. The login bonus and the offers are linked through
 * User::LoginAt: the bonus handler sets it to now, and FindNewOffers() compares it with today, so
 * a day's offers can be fetched until the day's bonus has been. Wallpapers are kept twice, as a
 * list of positions in Player::Wallpapers and as a position in each still, and SetWallpaper()
 * derives the second from the first.
 */
#include <set>

#include "common/constants/housing.h"
#include "common/constants/player.h"
#include "common/constants/reasons.h"
#include "datastore/parameter_map.h"
#include "engine/base/cipher.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/stills.h"
#include "net/endpoints/shop.h"
#include "net/endpoints/still.h"

using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::Network::List;
using Server::AppResultCode;
using Velnor::Model::Add;

namespace {

struct HomeContent {
  List<LoginBonus> LoginBonuses;
  List<LoginBonusItem> LoginBonusItems;
  List<HomeBanner> HomeBanners;
  List<OfferWall> OfferWalls;
  WIRE(LoginBonuses, LoginBonusItems, HomeBanners, OfferWalls)
};

// Offers shown at the first visit of a day: those that have started since the last one. None on the player's first day, all on his second.
List<OfferWall> FindNewOffers(const List<OfferWall>& all, const User& user) {
  // Until the day's bonus is fetched, LoginAt is the time of the previous login.
  if (!user.LoginAt || user.LoginAt->Date() == DateTime::Now().Date()) return {};
  List<OfferWall> offers = FindOpen(all);
  // LoginDays is still 1 on the second day, because the bonus handler hasn't counted that day yet.
  // Later, with a last login on Monday at 10:00, an offer that started at 9:00 is dropped and one
  // that started at 12:00 stays.
  if (user.LoginDays > 1) std::erase_if(offers, [&](auto& offer) { return offer.StartAt < *user.LoginAt; });
  return offers;
}

// Advances each open login bonus by one day, and sends that day's item to the present box.
GetLoginBonusResponse GiveLoginBonuses(Player& player, const HomeContent& content) {
  GetLoginBonusResponse reply;
  for (auto& bonus : content.LoginBonuses) {
    const auto isOfBonus = [&](auto& item) { return item.SetId == bonus.LoginBonusItemSetId; };
    // A bonus lasts as many days as its set has items; the LoginCount of an item is its day, from
    // 1.
    const int days = static_cast<int>(std::ranges::count_if(content.LoginBonusItems, isOfBonus));
    auto own = std::ranges::find(player.LoginBonuses, bonus.Id, &UserLoginBonus::LoginBonusId);
    if (own == player.LoginBonuses.end())
      own = player.LoginBonuses.insert(own, {.Id = bonus.Id, .UserId = player.User().UserId, .LoginBonusId = bonus.Id});
    // After the last day a looping bonus starts again: with 7 items, a count of 7 becomes 0 here
    // and 1 below. Other bonuses stay at 7 and are skipped from then on.
    if (bonus.Type == AppConst::LoginBonusType::Loop) own->LoginCount %= days;
    if (!IsOpen(bonus) || own->LoginCount >= days) continue;
    ++own->LoginCount;
    own->AcceptAt = DateTime::Now();
    for (auto& item : content.LoginBonusItems) {
      if (!isOfBonus(item)) continue;
      // The reply lists the whole set, but the player gets just the item of the day reached.
      reply.LoginBonusItems.push_back(item);
      if (item.LoginCount == own->LoginCount)
        player.Send(item.CategoryId, item.ReferenceId, item.ItemCount, AppConst::ReasonIds::ReasonIdLoginBonus, bonus.Id);
    }
    reply.LoginBonuses.push_back(bonus);
    reply.UserLoginBonuses.push_back(*own);
  }
  return reply;
}

// Uses a still as the wallpaper at a position, or removes it if the position is 0. Returns the changed stills. While the player
// rearranges them, a still may be at two positions; the lower one counts.
List<UserStillGallery> SetWallpaper(Player& player, int position, int64_t galleryId) {
  auto& places = player.Wallpapers;
  auto& gallery = player.Holdings->UserStillGalleries;
  // Built from the stills at the first use. Index 0 is position 1, and an id of 0 marks a free
  // position. The list is needed because a still can store one position only, while a swap puts it
  // at two for a moment.
  if (places.empty()) {
    places = std::vector<int64_t>(AppConst::MaxWallpaperPosition);
    for (auto& still : gallery)
      if (still.WallpaperPosition) places[still.WallpaperPosition - 1] = still.Id;
  }
  const auto still = std::ranges::find(gallery, galleryId, &UserStillGallery::Id);
  Require(still != gallery.end(), AppResultCode::UserStillGalleryNotFound);
  Require(position >= 0 && position <= AppConst::MaxWallpaperPosition, AppResultCode::InvalidWallpaperPosition);
  const auto row = Orsik::MasterDataManager::Get<MasterData::Stills>().ListByKey(still->StillId);
  Require(row && !row->Image.empty(), AppResultCode::StillNotSetWallpaper);
  if (position) {
    places[position - 1] = galleryId;
  } else {
    // If the still is at positions 1 and 3, removing it frees 3 and leaves it at 1.
    const auto highest = std::find(places.rbegin(), places.rend(), galleryId);
    if (highest != places.rend()) *highest = 0;
    // The position has already been cleared here, but the refusal discards that change.
    Require(std::ranges::any_of(places, [](int64_t id) { return id != 0; }), AppResultCode::CannotRemoveAllWallpapers);
  }
  List<UserStillGallery> changed;
  for (auto& one : gallery) {
    const auto lowest = std::ranges::find(places, one.Id);
    const int now = lowest == places.end() ? 0 : static_cast<int>(lowest - places.begin()) + 1;
    // Swapping A at 1 and B at 2 takes two requests. Putting A at 2 gives A, A: A still counts as
    // 1, and B changes to 0. Putting B at 1 gives B, A, and both have changed.
    if (std::exchange(one.WallpaperPosition, now) != now) changed.push_back(one);
  }
  return changed;
}

}  // namespace

void RegisterHomeHandlers(GameServer& server) {
  const auto content = server.ReadLive<HomeContent>("home");
  server.On(Server::Home::HomeGetLoginBonusPost, [content](Player& player) {
    auto& user = player.User();
    const DateTime now = DateTime::Now();
    Require(!user.LoginAt || user.LoginAt->Date() != now.Date(), AppResultCode::LoginBonusAlreadyReceived);
    // Logins on Monday and Tuesday make 2 days in a row; the next one on Thursday starts again at
    // 1. Must come before LoginAt is overwritten.
    user.ContinuousLoginDays = user.LoginAt && user.LoginAt->Date().AddDays(1) == now.Date() ? Add(user.ContinuousLoginDays, 1) : 1;
    user.LoginDays = Add(user.LoginDays, 1);
    user.LoginAt = now;
    return GiveLoginBonuses(player, content);
  });
  const auto addAdventQuests = FindAdventQuests(server);
  const auto addEvents = FindEvents(server);
  const auto findGachas = FindGachas(server);
  const auto findExchanges = FindExchanges(server);
  server.On(Server::Home::HomeGetHomeInfoPost, [=](Player& player) {
    GetHomeInfoResponse info{.DeliveryItemCount = player.CountPresents(),
                             .OfferWalls = FindNewOffers(content.OfferWalls, player.User()),
                             .HomeBanners = FindOpen(content.HomeBanners),
                             .IsReceivePvpReward = CanClaimPvpReward(player),
                             .UserVipEffects = player.Holdings->UserVipEffects};
    addAdventQuests(info);
    addEvents(player, info);
    info.Gachas = findGachas(player);
    // Needs the event schedules in `info`, so addEvents() has to run first.
    info.IsExcahngeShop = findExchanges(player, info.EventQuestSchedules);
    // True if at least one resident's gold is due, by the same comparison as in TakeReward() in
    // housing.cpp.
    info.IsReceiveVuvoReward = std::ranges::any_of(player.House->UserCharacterVuvoSettings, [](auto& resident) {
      return resident.VuvoRewardCheckAt <= DateTime::Now();
    });
    info.MissionCount = player.CountReachedMissions();
    return info;
  });

  // An image's version is a hash of its content, so that clients download it again when it has changed.
  std::set<std::string> images;
  for (auto& banner : content.HomeBanners) images.insert(banner.Image);
  for (auto& offer : content.OfferWalls) images.insert(offer.BannerUrl);
  for (auto& bonus : content.LoginBonuses) images.insert(bonus.Image);
  for (auto& gacha : server.ReadLive<GetGachasResponse>("gacha").Gachas) images.insert({gacha.ImageTop, gacha.ImageTitle});
  for (auto& season : Orsik::MasterDataManager::Get<MasterData::QuestSeasons>()) images.insert({season.Image, season.QuestImage});
  for (auto& chapter : Orsik::MasterDataManager::Get<MasterData::QuestChapters>())
    images.insert({chapter.Image, chapter.BackgroundImage});
  GetBannerVersionsResponse versions;
  for (auto& url : images) {
    // Seven hexadecimal digits are 28 bits, at most 268435455, which fits an int. With eight,
    // std::stoi could throw.
    const int version = std::stoi(Engine::Sha256(server.ReadFile(url)).substr(0, 7), nullptr, 16);
    versions.BannerVersions.push_back({static_cast<int>(versions.BannerVersions.size()) + 1, url, version});
  }
  // The hashes are computed once, at registration, not for each request.
  server.On(Server::App::AppGetBannerVersionsPost, [versions](Player&) { return versions; });

  server.On(Server::Still::StillSetWallpaperPost, [](Player& player, const auto& request) {
    return SetWallpaperResponse{SetWallpaper(player, request.Position, request.UserStillGalleryId)};
  });
}
