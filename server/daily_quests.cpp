/*
 * Lists the daily quests, sells extra plays, and starts, saves and skips quest battles while
 * keeping count of the plays left. Listing comes first each day: it resets the counts through
 * BeginDay, and buying, starting and skipping are refused until then. Free plays left are not
 * stored but derived from the PlayCount of a schedule's quests, while bought plays are kept in the
 * player's schedule records. Starting a battle only checks that a play is left; UsePlays takes it
 * when a cleared battle is saved or a quest is skipped.
 */
#include "battle.h"
#include "common/constants/items.h"
#include "common/constants/reasons.h"
#include "common/constants/vip.h"
#include "common/utility.h"
#include "datastore/vip_effect_data_store.h"
#include "datastore/vip_effects.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/daily_quests.h"
#include "net/endpoints/event.h"

// Daily quests. The quests of a schedule share a number of free plays per day; further plays are bought. A schedule for another weekday
// has only bought ones.

using namespace MasterData;
using namespace Battles;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Velnor::Constants::GetInt;
using Vip = AppConst::VipEffectType;

static Battle FindBattle(const DailyQuestT& quest) {
  return {Type::DailyQuestStory, quest, Get<DailyQuestDropItems>(), &DailyQuestDropItemT::DailyQuestId,
          Get<DailyQuestMissionRewards>(), &DailyQuestMissionRewardT::DailyQuestId};
}

// False for a schedule outside the DayOfWeek category, because its SubCategory is not a weekday
// there.
static bool IsOfOtherDay(const DailyQuestScheduleT& schedule) {
  // Moves Sunday from the start of the week to its end: Monday gives (1 + 6) % 7 + 1 = 1, Sunday
  // (0 + 6) % 7 + 1 = 7.
  const int today = (DateTime::Now().DayOfWeek() + 6) % 7 + 1;  // 1: Monday
  return schedule.Category == AppConst::DailyQuestCategory::DayOfWeek && schedule.SubCategory != today;
}

// Checks the player's level for starting and skipping. Saving looks the quest up directly, so a
// battle that is already running isn't checked again.
static const DailyQuestT& FindQuest(const Player& player, int id) {
  const auto quest = Get<DailyQuests>().ListByKey(id);
  Require(bool(quest), AppResultCode::UserDailyQuestNotFound);
  Require(player.User().Level >= quest->UnlockPlayerLevel, AppResultCode::DailyQuestUnlockPlayerLevelShorten);
  return *quest;
}

// The reference points into the player's own list, so changes made through it stay. BeginDay
// replaces that list; don't keep the reference across it.
static UserDailyQuestSchedule& FindSchedule(Player& player, int id) {
  const auto found = std::ranges::find(player.DailyQuestSchedules, id, &UserDailyQuestSchedule::DailyQuestScheduleId);
  Require(found != player.DailyQuestSchedules.end(), AppResultCode::DailyQuestReset);
  return *found;
}

// Plays are reset when the client requests the list of quests for the first time in a day. Until then, plays can't be bought, started or
// skipped; the result of a running battle is still saved.
static bool IsNewDay(const Player& player) { return !player.DailyQuestsAt || player.DailyQuestsAt->Date() != DateTime::Today(); }

static void BeginDay(Player& player) {
  // Only the counts are reset. The records stay, because skipping depends on the State that they
  // hold.
  for (auto& quest : player.DailyQuests) quest.PlayCount = 0;
  // New records drop the bought plays that were left over, and let limits and prices start again
  // from no purchases.
  player.DailyQuestSchedules = std::vector<UserDailyQuestSchedule>();
  for (auto& row : Get<DailyQuestSchedules>())
    player.DailyQuestSchedules.push_back({.Id = row.Id,
                                          .UserId = player.User().UserId,
                                          .DailyQuestScheduleId = row.Id,
                                          .ResetAt = DateTime::Today().AddDays(1)});
  player.DailyQuestsAt = DateTime::Now();
}

// The quests of a schedule draw on one total: with FreePlay 3, a VIP bonus of 1 and two quests
// played 2 and 1 times, 4 - 3 = 1 play is left.
static int CountFreePlays(Player& player, const DailyQuestScheduleT& schedule) {
  if (IsOfOtherDay(schedule)) return 0;
  int left = schedule.FreePlay + VipTotal(player, Vip::DailyChallengeCountUp);
  for (auto& quest : player.DailyQuests)
    if (quest.DailyQuestScheduleId == schedule.Id) left -= quest.PlayCount;
  return std::max(0, left);
}

// Takes free plays before bought ones. With 3 free plays left, a count of 5 adds 3 to PlayCount
// and moves 2 from RetryRemainingCount to RetryCount.
static void UsePlays(Player& player, const DailyQuestT& quest, int count) {
  // Must be worked out before PlayCount changes, since CountFreePlays subtracts that count.
  const int free = std::min(count, CountFreePlays(player, *Get<DailyQuestSchedules>().ListByKey(quest.DailyQuestScheduleId)));
  player.DailyQuestProgress(quest).PlayCount += free;
  auto& schedule = FindSchedule(player, quest.DailyQuestScheduleId);
  Require(schedule.RetryRemainingCount >= count - free, AppResultCode::DailyQuestScheduleLocked);
  schedule.RetryRemainingCount -= count - free;
  // The sum of both counters stays the same when a play is used. BuyPlay relies on it as the
  // number of plays bought today.
  schedule.RetryCount += count - free;
}

// Buys one more play. Refuses the request if the client has shown another price.
static void BuyPlay(Player& player, const DailyQuestScheduleT& schedule, int shownPrice) {
  using Cost = DailyQuestCostT;
  auto& own = FindSchedule(player, schedule.Id);
  int bought = own.RetryCount + own.RetryRemainingCount;
  int limit = schedule.Retry + VipTotal(player, Vip::DailyChallengeLimitUp);
  // Selects the price column as a pointer to member, so that the search for the price below is the
  // same for each kind of schedule.
  int Cost::*column = schedule.Category == AppConst::DailyQuestCategory::DayOfWeek          ? &Cost::DayOfWeek
                      : schedule.SubCategory == AppConst::DailyQuestSubCategory::Coin ? &Cost::EveryDayCoinBattle
                                                                                      : &Cost::EveryDayExpBattle;
  // Plays for other weekdays have two limits: one for the schedule itself, and one for the sum
  // over the schedules of other weekdays. From here on, bought is that sum, so it also decides the
  // price.
  if (IsOfOtherDay(schedule)) {
    Require(bought < GetInt("DAILY_QUEST_UNLOCK_COUNT"), AppResultCode::DailyQuestUnlockCountOverflow);
    limit = GetInt("DAILY_QUEST_MAX_UNLOCK");
    column = &Cost::DayOfWeekRelease;
    bought = 0;
    for (auto& other : player.DailyQuestSchedules)
      if (IsOfOtherDay(*Get<DailyQuestSchedules>().ListByKey(other.DailyQuestScheduleId)))
        bought += other.RetryCount + other.RetryRemainingCount;
    Require(bought < limit, AppResultCode::DailyQuestUnlockCountOverflow);
  }
  // A bought play has to be used before the next one can be bought.
  Require(bought < limit && own.RetryRemainingCount == 0, AppResultCode::DailyQuestPurchaseRetryCountError);

  int price = 0;
  // The last matching row wins, so the rows must be in ascending order of RetryCount. With rows
  // for 0 and 3, the third purchase (bought = 2) still has the first price, the fourth the second.
  for (auto& row : Get<DailyQuestCosts>())
    if (row.RetryCount <= bought) price = row.*column;
  price = Velnor::Model::AtRate(Velnor::VipLevelEffectsExtensions::ToCostRate(VipTotal(player, Vip::DailyChallengeCostDown)), price);
  // Compared after the VIP discount and before the payment, so a refused request costs nothing.
  Require(price == shownPrice, AppResultCode::DailyQuestUseCrystal);
  player.PayCrystals(price, AppConst::HardCurrencyConsumedReasonIds::DailyQuest);
  ++own.RetryRemainingCount;
}

void RegisterDailyQuestHandlers(GameServer& server) {
  using namespace Server::DailyQuest;
  server.On(DailyQuestGetUserDailyQuestsPost, [](Player& player) {
    if (IsNewDay(player)) BeginDay(player);
    return GetUserDailyQuestsResponse{player.DailyQuestSchedules, player.DailyQuests, player.Holdings->UserVipEffects};
  });
  server.On(DailyQuestPurchaseRetryCountPost, [](Player& player, const auto& request) {
    // A play bought on yesterday's record would be lost at the next BeginDay.
    Require(!IsNewDay(player), AppResultCode::DailyQuestReset);
    const auto schedule = Get<DailyQuestSchedules>().ListByKey(request.DailyQuestScheduleId);
    Require(bool(schedule), AppResultCode::UserDailyQuestNotFound);
    BuyPlay(player, *schedule, request.Price);
    return PurchaseRetryCountResponse{.UserDailyQuestSchedule = FindSchedule(player, schedule->Id)};
  });
  server.On(DailyQuestStartDailyQuestPost, [](Player& player, const auto& request) {
    Require(!IsNewDay(player), AppResultCode::DailyQuestReset);
    const auto& quest = FindQuest(player, request.DailyQuestId);
    const auto& schedule = *Get<DailyQuestSchedules>().ListByKey(quest.DailyQuestScheduleId);
    Require(CountFreePlays(player, schedule) || FindSchedule(player, schedule.Id).RetryRemainingCount,
            AppResultCode::DailyQuestScheduleLocked);
    return Start<StartDailyQuestResponse>(player, FindBattle(quest), request.UserDeckId, player.DailyQuestProgress(quest));
  });
  server.On(DailyQuestSaveDailyQuestPost, [](Player& player, const auto& request) {
    const Play play = FindPlay(player, request.UserDailyQuestTransactionId, Type::DailyQuestStory);
    const auto& quest = *Get<DailyQuests>().ListByKey(play.QuestId);
    auto reply = Save<SaveDailyQuestResponse>(player, FindBattle(quest), *request.QuestBattleResult, player.DailyQuestProgress(quest));
    // A battle started at 23:50 and saved at 00:10 takes no play from the new day.
    const bool isOfToday = play.StartedAt.Date() == DateTime::Today() && !IsNewDay(player);
    if (request.QuestBattleResult->StageClearState && isOfToday) UsePlays(player, quest, 1);
    // Read again after UsePlays, so that the client gets the reduced counts.
    reply.UserDailyQuest = player.DailyQuestProgress(quest);
    reply.UserDailyQuestSchedule = FindSchedule(player, quest.DailyQuestScheduleId);
    return reply;
  });
  server.On(DailyQuestSkipDailyQuestPost, [](Player& player, const auto& request) {
    Require(!IsNewDay(player), AppResultCode::DailyQuestReset);
    const auto& quest = FindQuest(player, request.DailyQuestId);
    Require(player.DailyQuestProgress(quest).State == State::Complete, AppResultCode::QuestSkipNotClearMission);
    const auto& schedule = *Get<DailyQuestSchedules>().ListByKey(quest.DailyQuestScheduleId);
    // Free and bought plays count together here, and the check comes before Skip gives out any
    // items.
    Require(request.SkipCount <= CountFreePlays(player, schedule) + FindSchedule(player, schedule.Id).RetryRemainingCount,
            AppResultCode::DailyQuestSkipPlayCount);
    SkipDailyQuestResponse reply{.DropItems = Skip(player, FindBattle(quest), request.UserDeckId, request.SkipCount,
                                                   request.ActionPoint, AppConst::ItemCategory::DailyQuestSkipTicket)};
    UsePlays(player, quest, request.SkipCount);
    reply.UserDailyQuest = player.DailyQuestProgress(quest);
    reply.UserDailyQuestSchedule = FindSchedule(player, schedule.Id);
    return reply;
  });
}
