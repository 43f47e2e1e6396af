/*
 * Shows the profile of a player chosen by user id, and lets players change their own nickname,
 * text and icon or refill their action points. A shown profile comes from two steps: MakeProfile
 * fills the general part, then the function obtained from FindPvpProfile adds the PvP values.
 * FindIcons supplies both the icons on offer and the check when one is saved, so the two can't
 * disagree. The handlers that save something validate first and write afterwards.
 */
#include <algorithm>

#include "common/constants/player.h"
#include "common/constants/quests.h"
#include "common/constants/reasons.h"
#include "common/game_constants.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/roster.h"

using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Velnor::Constants::GetInt;

// Icons that the player can choose: every character variant ever owned, and all teams.
static List<UserProfileIcon> FindIcons(const Player& player) {
  constexpr int teams = 1'000'000;  // offset of their icons' ids, above those of the characters
  const int userId = player.User().UserId;
  List<UserProfileIcon> icons;
  for (auto& one : player.CharacterGallery)
    icons.push_back({one.CharacterId, userId, AppConst::ProfileIconCategories::Character, one.CharacterId});
  // Here the id and the reference differ: team 3 gets the icon id 1000003 and the reference 3.
  // Character ids must stay below the offset, or two icons would share an id.
  for (auto& team : Get<MasterData::Teams>())
    icons.push_back({teams + team.Id, userId, AppConst::ProfileIconCategories::Team, team.Id});
  return icons;
}

static GetUserProfileResponse MakeProfile(const Player& player) {
  const auto& user = player.User();
  // The count vectors start as three zeros, one for each difficulty from 1 to 3.
  GetUserProfileResponse profile{.PublicUserId = user.PublicUserId,
                                 .Nickname = user.Nickname,
                                 .Level = user.Level,
                                 .UserProfileIconId = user.UserProfileIconId,
                                 .ProfileText = user.ProfileText,
                                 .NextNicknameChangedAt = user.NextNicknameChangedAt,
                                 .UserProfileIcons = FindIcons(player),
                                 .QuestClearCounts = std::vector<int32_t>(3),
                                 .QuestCompleteCounts = std::vector<int32_t>(3),
                                 .UserCharacterGalleryCount = static_cast<int>(player.CharacterGallery.size()),
                                 .UserStillGalleryCount = static_cast<int>(player.Holdings->UserStillGalleries.size()),
                                 .UserVuvoLevel = player.House->UserVuvo->Level,
                                 .IsChangedNickname = user.NextNicknameChangedAt.has_value()};
  for (auto& episode : player.Holdings->UserQuestEpisodes) {
    const auto row = Get<MasterData::QuestEpisodes>().ListByKey(episode.QuestEpisodeId);
    // Skips episodes without a row in the master data, and difficulties that have no slot in the
    // vectors.
    if (!row || row->Type != AppConst::EpisodeType::Battle || row->Difficulty > 3) continue;
    // Adds the comparison as 0 or 1. Difficulty 1 goes to index 0, and states after Cleared count
    // as cleared too.
    profile.QuestClearCounts[row->Difficulty - 1] += episode.State >= AppConst::EpisodeState::Cleared;
    profile.QuestCompleteCounts[row->Difficulty - 1] += episode.State == AppConst::EpisodeState::Complete;
  }
  return profile;
}

void RegisterProfileHandlers(GameServer& server) {
  using namespace Server::User;
  // The PvP function is made once, at registration, and kept in the handler. The server is held by
  // reference and must outlive it.
  server.On(UserGetUserProfilePost, [&server, addPvp = FindPvpProfile(server)](Player&, const auto& request) {
    auto& all = server.Players();
    const auto wanted = std::ranges::find_if(all, [&](auto& one) { return one.User().UserId == request.SelectUserId; });
    Require(wanted != all.end(), AppResultCode::UserNotFound);
    GetUserProfileResponse profile = MakeProfile(*wanted);
    addPvp(*wanted, profile);
    return profile;
  });
  server.On(UserSaveNicknamePost, [](Player& player, const auto& request) {
    constexpr int rest = 7;  // days until the name can be changed again
    auto& user = player.User();
    RequireText(request.Nickname, "MAX_NICKNAME_TEXT_COUNT", false);
    // An empty date means no wait, and a change at exactly the stored time is accepted.
    Require(!user.NextNicknameChangedAt || *user.NextNicknameChangedAt <= DateTime::Now(),
            AppResultCode::UserNextNicknameChangedDate);
    user.Nickname = request.Nickname;
    user.NextNicknameChangedAt = DateTime::Now().AddDays(rest);
    return RecoverActionPointResponse();
  });
  server.On(UserSaveProfileTextPost, [](Player& player, const auto& request) {
    RequireText(request.ProfileText, "MAX_PROFILE_TEXT_COUNT", true);
    player.User().ProfileText = request.ProfileText;
    return RecoverActionPointResponse();
  });
  server.On(UserSaveProfileIconPost, [](Player& player, const auto& request) {
    const auto icons = FindIcons(player);
    // Compares with the icon's own id, offset included, not with the id of the character or team.
    Require(std::ranges::find(icons, request.UserProfileIconId, &UserProfileIcon::Id) != icons.end(),
            AppResultCode::UserProfileIconNotFound);
    player.User().UserProfileIconId = request.UserProfileIconId;
    return RecoverActionPointResponse();
  });
  server.On(UserRecoverActionPointPost, [](Player& player) {
    // Passes the full maximum, not the missing part: with 30 of 100 points left, it is still 100.
    player.AddActionPoints(player.User().MaxActionPoint);
    player.PayCrystals(GetInt("ACTION_POINT_RECOVERY_PRICE"), AppConst::HardCurrencyConsumedReasonIds::ActionPointRecovery);
    return RecoverActionPointResponse();
  });
}
