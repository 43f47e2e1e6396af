/*
 * Tracks the progress of missions and gives out their rewards. Player::Do() records actions in
 * Deeds; Player::CountMissions() creates missing records, restarts those whose period is over, and
 * compares the values from Count() with the amounts needed. A record moves from Challenge to Clear
 * when its goal is reached, and to Complete when a handler gives the reward. Records of categories
 * depend on those of their missions and are therefore updated last. The free function
 * CountMissions() turns the path of a request into an action, if it stands for one, and then
 * counts everything again.
 */
#include <algorithm>
#include <ranges>

#include "common/constants/missions.h"
#include "common/constants/quests.h"
#include "common/constants/reasons.h"
#include "datastore/mission_data_store.h"
#include "datastore/parameter_map.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/missions.h"
#include "masterdata/tables/quests.h"
#include "net/endpoints/character.h"
#include "net/endpoints/item.h"
#include "net/endpoints/shop.h"
#include "net/endpoints/still.h"

// Missions count either actions of the player (Player::Deeds) or what he has reached, such as a level. A new day or week doesn't reset
// these values: daily and weekly missions subtract the value at the start of their period.

using namespace MasterData;
using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Kind = AppConst::MissionSubCategory;
using Tab = ServerConst::MissionCategory;

namespace {

// Without missions that the tables no longer have: their records are kept, but ignored.
auto Known(auto& missions) {
  // This is a view and not a copy: changes made through it reach the player's records, and it must
  // not outlive the list.
  return missions | std::views::filter([](auto& one) { return bool(Get<MissionLists>().ListByKey(one.Shown->MissionListId)); });
}

// Adds up the deeds of one kind whose reference id passes `matches`. With 3 deeds for id 7 and 2
// for id 8, the sum is 5 if all ids match and 3 if only 7 does.
int Sum(const Player& player, int kind, auto matches) {
  int sum = 0;
  for (auto& deed : player.Deeds)
    if (deed.Kind == kind && matches(deed.ReferenceId)) sum += deed.Count;
  return sum;
}

// Counts records that are at least Cleared, not how often an episode was played. `matches` gets
// the table row, so that callers can select by season as well as by id.
int CountEpisodes(const Player& player, auto matches) {
  return static_cast<int>(std::ranges::count_if(player.Holdings->UserQuestEpisodes, [&](auto& own) {
    const auto row = Get<QuestEpisodes>().ListByKey(own.QuestEpisodeId);  // null if the tables no longer have it
    return row && own.State >= AppConst::EpisodeState::Cleared && matches(*row);
  }));
}

// `value` selects the field to compare, so level and rank share this loop. Without characters the
// result is 0.
int Highest(const Player& player, int32_t UserCharacter::*value) {
  int highest = 0;
  for (auto& one : player.Holdings->UserCharacters) highest = std::max(highest, one.*value);
  return highest;
}

// The mission's current value. Kinds of missions that can't be counted are rejected by TableFor() in tools/pack_tables/rules.cpp.
int Count(const Player& player, const MissionListT& row) {
  const int kind = Get<MasterData::Missions>().ListByKey(row.MissionId)->SubCategory;
  // What Value1 refers to depends on the kind: for example a season, an episode, a daily quest or
  // its schedule.
  const auto is = [id = row.Value1](int other) { return other == id; };
  switch (kind) {
    case Kind::PlayerLevel: return player.User().Level;
    case Kind::SeasonClear: return CountEpisodes(player, [&](auto& episode) { return is(episode.QuestSeasonId); });
    case Kind::NormalEpisodeClear:
    case Kind::HardEpisodeClear:
    case Kind::VeryHardEpisodeClear: return CountEpisodes(player, [&](auto& episode) { return is(episode.Id); });
    // This kind and the next have no deeds of their own here. Both read those of DailyBattleClear,
    // whose reference id is a daily quest; the next one looks up the schedule of that quest.
    case Kind::DailyBattleStageClear: return Sum(player, Kind::DailyBattleClear, is);
    case Kind::DailyBattleStageTypeClear:
      return Sum(player, Kind::DailyBattleClear, [&](int id) { return is(Get<DailyQuests>().ListByKey(id)->DailyQuestScheduleId); });
    case Kind::GetCharacter: return static_cast<int>(player.CharacterGallery.size());
    case Kind::CharacterLevel: return Highest(player, &UserCharacter::Level);
    case Kind::CharacterRank: return Highest(player, &UserCharacter::Rank);
    case Kind::VuvoLevel: return player.House->UserVuvo->Level;
    case Kind::CurrencyCount: return Sum(player, kind, is);
    // The other kinds, such as LoginCount, count all deeds recorded under the kind itself,
    // whatever their reference id.
    default: return Sum(player, kind, [](int) { return true; });
  }
}

// `start` belongs to the period, while `end` is already the first moment after it.
struct Period {
  DateTime start, end;
};
Period FindPeriod(int tab) {
  const DateTime today = DateTime::Today();
  if (tab == Tab::Daily) return {today, today.AddDays(1)};
  // Goes back to Monday, which is day 1: Monday gives -7 % 7 = 0, Wednesday -9 % 7 = -2, and
  // Sunday as day 0 gives -6 % 7 = -6. In C++ the remainder keeps the minus sign, so the result is
  // never in the future.
  const DateTime monday = today.AddDays(-(today.DayOfWeek() + 6) % 7);
  if (tab == Tab::Weekly) return {monday, monday.AddDays(7)};
  // The end is so far away that records of the other categories practically start only once.
  return {today, today.AddYears(100)};
}

// Restarts the record of a mission or category if it is new, or if its day or week is over. Returns whether it did.
template <class Record>
bool Begin(Record& record, int tab) {
  const Period period = FindPeriod(tab);
  // Without this, a daily record made with the clock ten days ahead would stay as it is for ten
  // days. Other categories are exempt: their end is counted from today, so turning the clock back
  // would restart them and lose their progress.
  const bool wasAhead = record.EndAt > period.end && (tab == Tab::Daily || tab == Tab::Weekly);  // the clock was ahead
  // A new record arrives with its default EndAt, which must lie in the past for the record to be
  // started.
  if (DateTime::Now() < record.EndAt && !wasAhead) return false;
  record.State = CountedMission::Challenge;
  record.StartAt = period.start;
  record.EndAt = period.end;
  return true;
}

void BeginMission(Player& player, const MissionListT& row) {
  auto& missions = player.Missions;
  auto own = std::ranges::find(missions, row.Id, [](auto& one) { return one.Shown->MissionListId; });
  if (own == missions.end())
    own = missions.insert(own, {.Shown = UserMissionList{.Id = row.Id, .UserId = player.User().UserId, .Category = row.Category,
                                                         .MissionListId = row.Id}});
  // Begin() stands first because it must run for missions of all categories. Only daily and weekly
  // ones then store the value to subtract: if it is 40 now and 43 later, the mission shows 3.
  if (Begin(*own->Shown, row.Category) && (row.Category == Tab::Daily || row.Category == Tab::Weekly))
    own->CountBefore = Count(player, row);
}

void CountCategories(Player& player) {
  for (auto& reward : Get<MissionCategoryRewards>()) {
    auto& categories = player.MissionCategories;
    auto own = std::ranges::find(categories, reward.Category, &UserCategoryMissionAllClear::Category);
    if (own == categories.end())
      own = categories.insert(own, {.Id = reward.Id, .UserId = player.User().UserId, .Category = reward.Category});
    Begin(*own, reward.Category);
    // Missions of other categories pass the test and so have no influence. Complete counts as
    // reached, just like Clear. A category without missions is reached at once, since all_of() is
    // true for an empty range.
    const bool isReached = std::ranges::all_of(Known(player.Missions), [&](auto& one) {
      return one.Shown->Category != reward.Category || one.Shown->State != CountedMission::Challenge;
    });
    // Changes only Challenge, so that a category whose reward was received stays Complete.
    if (own->State == CountedMission::Challenge && isReached) own->State = CountedMission::Clear;
  }
}

// Grants a reward. If it exceeds a limit, it is sent as a present instead and listed in the response.
void Give(Player& player, const auto& reward, ReceiveMissionRewardResponse& reply) {
  // New presents are recognized by their position, which relies on GrantOrSend() adding them at
  // the end. If there were 4 before and 5 after, the fifth goes into the reply.
  const std::size_t known = player.Presents.size();
  player.GrantOrSend(reward.CategoryId, reward.ReferenceId, reward.ItemCount, AppConst::ReasonIds::ReasonIdMission);
  reply.MaxUserDeliveryItems.insert(reply.MaxUserDeliveryItems.end(), player.Presents.begin() + known, player.Presents.end());
}

}  // namespace

// Keeps one running total for each pair of kind and reference id, and creates it at 0 if it is
// missing.
void Player::Do(int kind, int referenceId, int times) {
  const auto isSame = [&](auto& deed) { return deed.Kind == kind && deed.ReferenceId == referenceId; };
  auto deed = std::ranges::find_if(Deeds, isSame);
  if (deed == Deeds.end()) deed = Deeds.insert(deed, {kind, referenceId, 0});
  deed->Count = Velnor::Model::Add(deed->Count, times);
}

void Player::CountMissions() {
  const auto& rows = Get<MissionLists>();
  // Must come before the login is counted. A daily login mission then stores the value without
  // today's login and shows 1; in the reverse order it would show 0.
  for (auto& row : rows) BeginMission(*this, row);
  // Further calls on the same day add no login. SeenAt is empty until the first one.
  if (!SeenAt || SeenAt->Date() != DateTime::Today()) {
    SeenAt = DateTime::Now();
    Do(Kind::LoginCount);
  }
  for (auto& mission : Known(Missions)) {
    auto& shown = *mission.Shown;
    // The value of such a mission is still reached, so without this line it would become Clear
    // again and its reward could be received twice.
    if (shown.State == CountedMission::Complete) continue;
    const auto row = rows.ListByKey(shown.MissionListId);
    const int needed = Velnor::Model::Mission::MissionListsExtensions::GetAchievementMaxCount(*row);
    // The difference can fall below 0 or exceed the goal. With a goal of 5 and a CountBefore of
    // 40, a value of 43 shows 3 and a value of 50 shows 5.
    shown.Count = std::clamp(Count(*this, *row) - mission.CountBefore, 0, needed);
    // Clear is not taken back here if the value falls later; Begin() does that when a new period
    // starts.
    if (shown.Count == needed) shown.State = CountedMission::Clear;
  }
  // Reads the states that the loop has just set.
  CountCategories(*this);
}

// Without the beginners' missions, once the rewards of all of them and their common reward have been received.
List<UserMissionList> Player::ListMissions() const {
  // Fits both kinds of records, as both have a Category and a State. Records outside the
  // beginners' category count as done, so they can't keep its missions in the list.
  const auto isDone = [](auto& one) { return one.Category != Tab::Beginner || one.State == CountedMission::Complete; };
  const bool isBeginner = !std::ranges::all_of(MissionCategories, isDone) ||
                          !std::ranges::all_of(Known(Missions), isDone, [](auto& one) -> auto& { return *one.Shown; });
  List<UserMissionList> shown;
  for (auto& mission : Known(Missions))
    if (isBeginner || mission.Shown->Category != Tab::Beginner) shown.push_back(*mission.Shown);
  return shown;
}

// Deeds and records have to go together. Event missions don't subtract an earlier value, so
// battles left in Deeds would count for the missions of the next event.
void Player::ForgetEventMissions() {
  std::erase_if(Deeds, [](auto& deed) { return deed.Kind == Kind::EventBattleClear; });
  std::erase_if(Missions, [](auto& mission) { return mission.Shown->Category == Tab::Event; });
}

// Counts the rewards that wait to be received, of missions and of categories. Complete records are
// left out, since theirs have been given.
int Player::CountReachedMissions() const {
  const auto isReached = [](auto& one) { return one.State == CountedMission::Clear; };
  return static_cast<int>(std::ranges::count_if(Known(Missions), isReached, [](auto& one) -> auto& { return *one.Shown; }) +
                          std::ranges::count_if(MissionCategories, isReached));
}

void CountMissions(Player& player, std::string_view path) {
  // Lists the endpoints for which the call itself is the action. Each call with one of these paths
  // adds a deed, so a request must be passed on only once.
  static const std::map<std::string_view, int> deeds{{Server::Deck::DeckSaveUserDeckPost.path, Kind::DeckChange},
                                                     {Server::Reinforce::ReinforceReinforcePost.path, Kind::CharacterReinforce},
                                                     {Server::Evolution::EvolutionEvolutionPost.path, Kind::Evolution},
                                                     {Server::LimitBreak::LimitBreakLimitBreakPost.path, Kind::LimitBreak},
                                                     {Server::Still::StillEquipStillPost.path, Kind::StillSet},
                                                     {Server::Still::StillReinforceStillPost.path, Kind::StillReinforce},
                                                     {Server::Gacha::GachaPlayGachaPost.path, Kind::GachaPurchase},
                                                     {Server::Gacha::GachaCommitGachaPost.path, Kind::GachaPurchase}};
  if (const auto deed = deeds.find(path); deed != deeds.end()) player.Do(deed->second);
  // Runs for other paths too, since missions also depend on values such as the player's level.
  player.CountMissions();
  CountGalleryBonuses(player);
}

void RegisterMissionHandlers(GameServer& server) {
  using namespace Server::Mission;
  // These three are created once, at registration, and copied into the handler below.
  const auto addAdventQuests = FindAdventQuests(server);
  const auto addEvents = FindEvents(server);
  const auto findGachas = FindGachas(server);
  server.On(MissionGetUserMissionListsPost, [=](Player& player) {  // includes the events and gachas that missions refer to
    // Serves only as a container: the helpers fill a response of this type, and the handler takes
    // the lists it needs from it.
    GetHomeInfoResponse info;
    addAdventQuests(info);
    addEvents(player, info);
    player.CountMissions();  // again: a new event may have added missions
    return GetUserMissionListsResponse{.UserMissionLists = player.ListMissions(),
                                       .UserMissionCategoryAllClears = player.MissionCategories,
                                       .EventQuestSchedules = info.EventQuestSchedules,
                                       .EventQuestEpisodes = info.EventQuestEpisodes,
                                       .AdventSchedules = info.AdventSchedules,
                                       .AdventQuests = info.AdventQuests,
                                       .Gachas = findGachas(player)};
  });
  server.On(MissionReceiveMissionRewardPost, [](Player& player, const auto& request) {
    const auto own = std::ranges::find(player.Missions, request.UserMissionListId, [](auto& one) { return one.Shown->Id; });
    Require(own != player.Missions.end(), AppResultCode::UserMissionListNotFound);
    // Refuses missions that are unfinished as well as those already Complete, so a reward is given
    // once until the record restarts.
    Require(own->Shown->State == CountedMission::Clear, AppResultCode::MissionNotCleared);
    own->Shown->State = CountedMission::Complete;
    ReceiveMissionRewardResponse reply;
    // A mission can have several rewards. They share one reply, which collects the presents from
    // all of them.
    for (auto* reward : Velnor::Model::Mission::MissionRewardsExtensions::FindMissionRewardList(own->Shown->MissionListId))
      Give(player, *reward, reply);
    return reply;
  });
  server.On(MissionReceiveCategoryAllClearRewardPost, [](Player& player, const auto& request) {
    const auto own = std::ranges::find(player.MissionCategories, request.Category, &UserCategoryMissionAllClear::Category);
    Require(own != player.MissionCategories.end(), AppResultCode::UserMissionCategoryAllClearNotFound);
    Require(own->State == CountedMission::Clear, AppResultCode::MissionNotAllCleared);
    own->State = CountedMission::Complete;
    ReceiveMissionRewardResponse reply;
    // The conversion to Tab comes after the search above, so the number is known to be a category
    // that the player has a record for.
    Give(player, Velnor::Model::Mission::MissionCategoryRewardsExtensions::FindMissionCategoryReward(Tab(request.Category)), reply);
    return reply;
  });
}
