/*
 * Keeps count of a player's progress towards gallery bonuses and lets him receive them.
 * CountGalleryBonuses moves a bonus from None to Cleared, and the receive handler from Cleared to
 * Received, which lets the next bonus of its chain start at the following count. Count bonuses
 * have no such record of progress: they are checked when requested, and an entry in
 * GalleryCountBonuses marks them as received.
 */
#include <algorithm>

#include "common/constants/gallery.h"
#include "common/constants/reasons.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "net/endpoints/still.h"

using namespace MasterData;
using namespace Server::Models;
using namespace Server::Const;
using Orsik::MasterDataManager::Get;
using Server::AppResultCode;
using State = AppConst::UserGalleryBonusState;

namespace {

int CountCharacters(const Player& player, auto matches) {
  return static_cast<int>(std::ranges::count_if(player.Holdings->UserCharacters, matches));
}

// Value is the threshold a single character must reach, not the number needed: in RankUp with
// Value 3, each character of rank 3 or more counts as 1. CharacterGet ignores it.
int CountFor(const Player& player, const GalleryBonusT& row) {
  switch (row.Category) {
    case AppConst::GalleryBonusCategory::CharacterGet: return static_cast<int>(player.CharacterGallery.size());
    case AppConst::GalleryBonusCategory::RankUp: return CountCharacters(player, [&](auto& one) { return one.Rank >= row.Value; });
    case AppConst::GalleryBonusCategory::LimitBreak: return CountCharacters(player, [&](auto& one) { return one.LimitBreak >= row.Value; });
    default:  // evolutions: only characters whose rarity has been raised count
      return CountCharacters(player, [&](auto& one) {
        // A character that starts at rarity 4 does not count for Value 4, as 4 > 4 is false; one
        // raised from 3 to 4 does.
        return one.Rarity >= row.Value && one.Rarity > Get<Characters>().ListByKey(one.CharacterId)->InitialRarity;
      });
  }
}

std::size_t CountKinds(const Player& player, int type) {
  return type == AppConst::GalleryCountType::Character ? player.CharacterGallery.size() : player.Holdings->UserStillGalleries.size();
}

}  // namespace

// A bonus starts to count when the one before it has been received. Its count never falls, even if the player sells characters.
void CountGalleryBonuses(Player& player) {
  auto& bonuses = player.Holdings->UserGalleryBonuses;
  const auto find = [&](int id) { return std::ranges::find(bonuses, id, &UserGalleryBonus::GalleryBonusId); };
  for (auto& row : Get<GalleryBonuses>()) {
    // Used only before the insert below, which can make it invalid.
    const auto before = find(row.UnlockGalleryBonusId);
    // An UnlockGalleryBonusId of 0 means that the bonus has no predecessor.
    if (row.UnlockGalleryBonusId && (before == bonuses.end() || before->State != State::Received)) continue;
    auto own = find(row.Id);
    if (own == bonuses.end()) own = bonuses.insert(own, {.Id = row.Id, .UserId = player.User().UserId, .GalleryBonusId = row.Id});
    if (own->State != State::None) continue;
    // For evolutions one character is enough, whatever Count says.
    const int needed = row.Category == AppConst::GalleryBonusCategory::Evolution ? 1 : row.Count;
    // With 10 needed, 12 characters give 10 and clear the bonus. A stored 7 stays 7 when only 5
    // are left.
    own->Count = std::max(own->Count, std::min(CountFor(player, row), needed));
    if (own->Count == needed) own->State = State::Cleared;
  }
}

void RegisterGalleryHandlers(GameServer& server) {
  using namespace Server::Gallery;
  server.On(GalleryGetUserGalleriesPost, [](Player& player) {
    // Counts first, so that the lists below show the present progress.
    CountGalleryBonuses(player);
    return GetUserGalleriesResponse{.UserCharacterGalleries = player.CharacterGallery,
                                    .UserStillGalleries = player.Holdings->UserStillGalleries,
                                    .UserGalleryBonuses = player.Holdings->UserGalleryBonuses,
                                    .UserGalleryCountBonuses = player.GalleryCountBonuses};
  });
  server.On(GalleryReceiveGalleryBonusPost, [](Player& player, const auto& request) {
    auto& bonuses = player.Holdings->UserGalleryBonuses;
    const auto own = std::ranges::find(bonuses, request.UserGalleryBonusId, &UserGalleryBonus::Id);
    Require(own != bonuses.end(), AppResultCode::UserGalleryBonusNotFound);
    // A bonus that is already Received fails here too, so it can't be received twice.
    Require(own->State == State::Cleared, AppResultCode::UserGalleryBonusNotCleared);
    own->State = State::Received;
    return ReceiveGalleryBonusResponse{.UserGalleryBonus = *own};
  });
  server.On(GalleryReceiveGalleryCountBonusPost, [](Player& player, const auto& request) {
    const auto row = Get<GalleryCountBonuses>().ListByKey(request.GalleryCountBonusId);
    Require(bool(row), AppResultCode::UserGalleryBonusNotFound);
    auto& received = player.GalleryCountBonuses;
    Require(!std::ranges::count(received, row->Id, &UserGalleryCountBonus::GalleryCountBonusId),
            AppResultCode::UserGalleryCountBonusAlreadyProcessed);
    // Compares a size with an int by value; a plain >= would turn a negative Value into a huge
    // unsigned number.
    Require(std::cmp_greater_equal(CountKinds(player, row->Type), row->Value), AppResultCode::UserGalleryBonusNotCleared);
    received.push_back({.Id = row->Id, .UserId = player.User().UserId, .GalleryCountBonusId = row->Id});
    // The response can update no goods but currencies, so everything else is sent as a present.
    constexpr int reason = AppConst::ReasonIds::ReasonIdMission;
    if (row->CategoryId == AppConst::Category::Currency) player.GrantOrSend(row->CategoryId, row->ReferenceId, row->ItemCount, reason);
    else player.Send(row->CategoryId, row->ReferenceId, row->ItemCount, reason, 0);
    return ReceiveGalleryCountBonusResponse{.UserGalleryCountBonus = received.back(),
                                            .BonusItems = std::vector{ToItem(*row)}};
  });
}
