/*
 * Sends the requests about quests to the server and spreads the replies over the data stores, from
 * which the screens read. Starting, saving and skipping a battle choose the endpoint by quest type
 * and then pass through one shared template each, since the replies of the types have most fields
 * in common. Save() and Skip() first update the player's holdings, then the progress through
 * ApplyProgress(), and return what a result screen needs. Further methods load events, advents and
 * daily quests, finish scenarios, use items and restore stamina. A failed call gives an empty or
 * false result and leaves the stores as they were.
 */
#include "quest/quest_model_base.h"

#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/quest_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "dialog/common_dialog.h"
#include "net/endpoints/account.h"
#include "net/endpoints/event.h"
#include "net/endpoints/item.h"
#include "net/endpoints/quest.h"
#include "net/result_codes.h"

namespace Velnor {

using namespace Model;
using enum AppConst::QuestType;

// Stores the quest progress that a response contains.
static void ApplyProgress(const auto& reply) {
  // Each requires test asks at compile time whether this type of reply has the field. One function
  // can so serve the replies of all quest types, and blocks for fields that a reply lacks are
  // dropped.
  if constexpr (requires { reply.UserQuestEpisodes; }) GetDataStore<QuestDataStore>().Apply(reply.UserQuestEpisodes);
  if constexpr (requires { reply.UserEventQuestEpisodes; }) GetDataStore<EventQuestDataStore>().Apply(reply.UserEventQuestEpisodes);
  if constexpr (requires { reply.UserDailyQuest; }) {
    auto& daily = GetDataStore<DailyQuestDataStore>();
    // The quest and its schedule can each be absent from a reply; what is stored then stays
    // unchanged.
    if (reply.UserDailyQuest) daily.ApplyDailyQuest(*reply.UserDailyQuest);
    if (reply.UserDailyQuestSchedule) daily.ApplyDailyQuestSchedule(*reply.UserDailyQuestSchedule);
  }
  // Despite the name of the method, these are the records of advent quests.
  if constexpr (requires { reply.UserAdventQuests; }) GetDataStore<AdventQuestDataStore>().ApplyDailyQuest(reply.UserAdventQuests);
  if constexpr (requires { reply.UserEventRankingObject; }) {
    auto& events = GetDataStore<EventQuestDataStore>();
    // The ranking can be absent, while the reward histories are applied in either case.
    if (reply.UserEventRankingObject) events.ApplyUserEventRankingObject(reply.UserEventRankingObject);
    events.ApplyUserEventRewardHistories(reply.UserEventRewardHistories);
  }
  // One test stands for the three released ids, which occur together. The episode is set last, so
  // whatever reacts to it finds the chapter and season up to date.
  if constexpr (requires { reply.ReleasedEpisodeId; }) {
    auto& story = GetDataStore<QuestDataStore>();
    story.ReleasedChapterId.Set(reply.ReleasedChapterId);
    story.ReleasedSeasonId.Set(reply.ReleasedSeasonId);
    story.ReleasedEpisodeId.Set(reply.ReleasedEpisodeId);
  }
  // The field is found in replies about advents and implies IsFirstClear, which is stored with it.
  // Both arrive as numbers, and a value other than 0 means true.
  if constexpr (requires { reply.IsAllDifficultyClear; }) {
    auto& advent = GetDataStore<AdventQuestDataStore>();
    advent.IsFirstClear.Set(reply.IsFirstClear != 0);
    advent.IsAllDifficultyClear.Set(reply.IsAllDifficultyClear != 0);
  }
}

Task<BattleStartResultData> QuestModelBase::RequestStartBattle(QuestOrigin origin, int deckIndex) {
  using namespace Server;
  // The caller gives the position in the player's list of decks, but the server expects the deck's
  // id: position 0 with a deck of id 31 sends 31. A position outside the list makes at() throw.
  const int deck = GetDataStore<UserDeckDataStore>().List.at(deckIndex).Id;
  switch (origin.Type) {
    case QuestStory:
      // The field with the transaction id has a different name in each reply, so a member pointer
      // tells Start() which one to read.
      co_return co_await Start(Models::StartQuestRequest{origin.QuestId, deck}, Server::Quest::QuestStartQuestPost,
                               &Models::StartQuestResponse::UserQuestTransactionId);
    case EventQuestStory:
      co_return co_await Start(Models::StartEventQuestRequest{origin.QuestId, deck}, Event::EventStartEventQuestPost,
                               &Models::StartEventQuestResponse::UserEventQuestTransactionId);
    case DailyQuestStory:
      co_return co_await Start(Models::StartDailyQuestRequest{origin.QuestId, deck}, DailyQuest::DailyQuestStartDailyQuestPost,
                               &Models::StartDailyQuestResponse::UserDailyQuestTransactionId);
    case AdventQuestStory:
      co_return co_await Start(Models::StartAdventQuestRequest{origin.QuestId, deck}, Advent::AdventStartAdventQuestPost,
                               &Models::StartAdventQuestResponse::UserAdventQuestTransactionId);
  }
  // Reached only with a type that is none of the four, as each case returns.
  throw InvalidOperation("不正なcase文です。" + std::to_string(int(origin.Type)));
}

template <class Request, class Response>
Task<BattleStartResultData> QuestModelBase::Start(Request request, Server::Endpoint<Request, Response> call,
                                                  int64_t Response::*transactionId) {
  const auto reply = co_await CallApi(request, call, false);
  // The default result has IsSuccess false and the transaction id 0, so callers must check
  // IsSuccess before they use the id.
  if (!reply) co_return BattleStartResultData();
  co_return BattleStartResultData{(*reply.Data).*transactionId, reply->NormalDropItemCount, reply->RareDropItemCount, true};
}

// Reloads the missions, since event quests advance some of them.
Task<> QuestModelBase::RefreshMissions() {
  const auto missions = co_await CallApi(Server::Mission::MissionGetUserMissionListsPost);
  // If the reload fails, the lists loaded before stay in use.
  if (missions) UpdateUserMissionLists(missions->UserMissionLists);
}

// The transaction id from RequestStartBattle() identifies the battle, so neither quest nor deck is
// sent again. The origin must have the same type as at the start, because the type selects the
// endpoint.
Task<std::optional<SavedQuest>> QuestModelBase::RequestSave(QuestOrigin origin, int64_t transactionId,
                                                            Models::QuestBattleResult result) {
  using namespace Server;
  switch (origin.Type) {
    case QuestStory: co_return co_await Save(Models::SaveQuestRequest{transactionId, result}, Server::Quest::QuestSaveQuestPost);
    case EventQuestStory: {
      auto saved = co_await Save(Models::SaveEventQuestRequest{transactionId, result}, Event::EventSaveEventQuestPost);
      // Waits for the missions before returning, so the caller finds them up to date. Only a
      // successful save leads to a reload, and a reload that fails doesn't change the saved
      // result.
      if (saved) co_await RefreshMissions();
      co_return saved;
    }
    case DailyQuestStory:
      co_return co_await Save(Models::SaveDailyQuestRequest{transactionId, result}, DailyQuest::DailyQuestSaveDailyQuestPost);
    case AdventQuestStory:
      co_return co_await Save(Models::SaveAdventQuestRequest{transactionId, result}, Advent::AdventSaveAdventQuestPost);
  }
  throw InvalidOperation("不正なcase文です。" + std::to_string(int(origin.Type)));
}

// Returns the event rewards that the player's points have unlocked.
static std::vector<CommonItem> RewardsOf(const Models::List<Models::UserEventRewardHistory>& histories) {
  // The histories hold only the ids of rewards, so the items are looked up among the rewards in
  // the store. The result follows the order of the histories, and an id that isn't in the store
  // adds nothing.
  std::vector<CommonItem> rewards;
  for (auto& history : histories)
    for (auto& reward : *GetDataStore<EventQuestDataStore>().EventQuestRewards)
      if (reward.Id == history.EventQuestRewardId) rewards.push_back(ToItem(reward));
  return rewards;
}

// Common end of the four kinds of battle. Besides updating the stores, it collects in SavedQuest
// what the result screen shows; fields that this type of reply lacks keep their defaults.
template <class Request, class Response>
Task<std::optional<SavedQuest>> QuestModelBase::Save(Request request, Server::Endpoint<Request, Response> call) {
  const auto reply = co_await CallApi(request, call);
  if (!reply) {
    LogError("クエスト結果の保存に失敗しました。");
    co_return std::nullopt;
  }
  const Response& data = *reply.Data;
  UpdateHoldings(data);
  ApplyProgress(data);
  SavedQuest saved{.IsFirstClear = data.IsFirstClear != 0, .ClearRankId = data.QuestClearRankId, .Drops = data.DropItems};
  // These ids are also in the store after ApplyProgress(). The copy in the result belongs to this
  // battle alone, whereas the stored ids are overwritten by later replies.
  if constexpr (requires { data.ReleasedEpisodeId; }) {
    saved.ReleasedSeasonId = data.ReleasedSeasonId;
    saved.ReleasedChapterId = data.ReleasedChapterId;
    saved.ReleasedEpisodeId = data.ReleasedEpisodeId;
  }
  if constexpr (requires { data.IsAllDifficultyClear; }) saved.IsAllDifficultyClear = data.IsAllDifficultyClear != 0;
  if constexpr (requires { data.GetEventPoint; }) {
    saved.EventPoint = data.GetEventPoint;
    // Needs the event's rewards to be in the store already, since the reply brings just their ids.
    saved.EventRewards = RewardsOf(data.UserEventRewardHistories);
  }
  co_return saved;
}

Task<std::optional<SkippedQuest>> QuestModelBase::RequestSkipBattle(QuestOrigin origin, int deckIndex, int count, int actionPoint) {
  using namespace Server;
  // Events, daily quests and advents depend on the date, so the skip ends here, before anything is
  // sent, if the check reports a change of day. For story quests the check isn't even run, because
  // && stops at its first operand.
  if (origin.Type != QuestStory && co_await CheckChangeDate(SceneName::Home)) co_return std::nullopt;
  const int deck = GetDataStore<UserDeckDataStore>().List.at(deckIndex).Id;
  switch (origin.Type) {
    case QuestStory:
      co_return co_await Skip(Models::SkipQuestRequest{origin.QuestId, deck, count, actionPoint}, Server::Quest::QuestSkipQuestPost);
    case EventQuestStory: {
      auto skipped = co_await Skip(Models::SkipEventQuestRequest{origin.QuestId, deck, count, actionPoint}, Event::EventSkipEventQuestPost);
      // As after a saved battle, the missions are reloaded only if the skip succeeded.
      if (skipped) co_await RefreshMissions();
      co_return skipped;
    }
    case DailyQuestStory:
      co_return co_await Skip(Models::SkipDailyQuestRequest{origin.QuestId, deck, count, actionPoint},
                              DailyQuest::DailyQuestSkipDailyQuestPost);
    case AdventQuestStory:
      co_return co_await Skip(Models::SkipAdventQuestRequest{origin.QuestId, deck, count, actionPoint},
                              Advent::AdventSkipAdventQuestPost);
  }
  throw InvalidOperation("不正なcase文です。" + std::to_string(int(origin.Type)));
}

// Does for a skip what Save() does for a battle. There was no start, so no transaction is
// involved, and the request itself names quest, deck and count.
template <class Request, class Response>
Task<std::optional<SkippedQuest>> QuestModelBase::Skip(Request request, Server::Endpoint<Request, Response> call) {
  const auto reply = co_await CallApi(request, call, false);
  if (!reply) co_return std::nullopt;
  UpdateHoldings(*reply.Data);
  ApplyProgress(*reply.Data);
  // Must come after UpdateHoldings(), so that the power is worked out from what the player has
  // after the skip.
  CalcBattlePowers();  // the screen stays open and shows the members' new power
  SkippedQuest skipped;
  // The drops of the rounds stay separate instead of being merged, so the result can show them
  // round by round.
  for (auto& round : reply->DropItems) skipped.Drops.push_back(round);
  if constexpr (requires { reply->GetEventPoint; }) {
    skipped.EventPoint = reply->GetEventPoint;
    skipped.EventRewards = RewardsOf(reply->UserEventRewardHistories);
  }
  co_return skipped;
}

// A scenario is read, not fought: one request with the episode's id finishes it, without deck or
// transaction. The caller gets the released season and chapter, while rewards and progress reach
// the screens through the stores.
Task<std::optional<ScenarioResult>> QuestModelBase::RequestReadFinishScenario(int episodeId) {
  const auto reply = co_await CallApi(Models::SaveScenarioQuestRequest{episodeId}, Server::Quest::QuestSaveScenarioQuestPost);
  if (!reply) co_return std::nullopt;
  UpdateHoldings(*reply.Data);
  ApplyProgress(*reply.Data);
  co_return ScenarioResult{reply->ReleasedSeasonId, reply->ReleasedChapterId};
}

// Counterpart for the scenarios of events. It reports just the success, since the changes are in
// the stores.
Task<bool> QuestModelBase::RequestReadFinishEventScenario(int episodeId) {
  const auto reply = co_await CallApi(Models::SaveEventScenarioQuestRequest{episodeId}, Server::Event::EventSaveEventScenarioQuestPost);
  if (reply) {
    UpdateHoldings(*reply.Data);
    ApplyProgress(*reply.Data);
  }
  co_return reply.isSuccess;
}

// One reply serves two stores, as the schedules of the advents arrive together with the events.
Task<bool> QuestModelBase::RequestGetUserEvents() {
  const auto reply = co_await CallApi(Server::Event::EventGetUserEventsPost);
  if (reply) {
    GetDataStore<EventQuestDataStore>().Set(*reply.Data);
    GetDataStore<AdventQuestDataStore>().SetAdventSchedules(reply->AdventSchedules);
    UpdateUserVipEffects(reply->UserVipEffects);
  }
  co_return reply.isSuccess;
}

Task<> QuestModelBase::UpdateEventList() {
  // The missions are requested only once the events have been loaded; if that fails, the second
  // request is spared.
  if (co_await RequestGetUserEvents()) co_await RefreshMissions();
}

Task<std::optional<Models::GetEventRankingsResponse>> QuestModelBase::RequestGetEventRankings(int scheduleId) {
  const auto reply = co_await CallApi(Models::GetEventRankingsRequest{scheduleId}, Server::Event::EventGetEventRankingsPost);
  if (!reply) co_return std::nullopt;
  // Only the player's own ranking goes to the store. The reply as a whole is returned to the
  // caller, which must keep it for as long as it shows the list.
  GetDataStore<EventQuestDataStore>().ApplyUserEventRankingObject(reply->UserEventRankingObject);
  co_return *reply.Data;
}

Task<bool> QuestModelBase::RequestGetUserAdventQuests() {
  const auto reply = co_await CallApi(Server::Advent::AdventGetUserAdventQuestsPost);
  if (reply) {
    GetDataStore<AdventQuestDataStore>().Set(*reply.Data);
    // An advent can belong to an event that hasn't been loaded yet. Empty lists leave the stored data unchanged.
    auto& events = GetDataStore<EventQuestDataStore>();
    if (!reply->EventQuestSchedules.empty()) events.SetEventQuestSchedules(reply->EventQuestSchedules);
    if (!reply->EventQuestRewards.empty()) events.SetEventQuestRewards(reply->EventQuestRewards);
    // Comes after the rewards because the histories refer to them by id. Unlike the two lists
    // above, the histories are applied even if they are empty.
    events.ApplyUserEventRewardHistories(reply->UserEventRewardHistories);
    UpdateUserVipEffects(reply->UserVipEffects);
  }
  co_return reply.isSuccess;
}

Task<bool> QuestModelBase::RequestGetUserDailyQuests() {
  const auto reply = co_await CallApi(Server::DailyQuest::DailyQuestGetUserDailyQuestsPost);
  if (reply) {
    auto& daily = GetDataStore<DailyQuestDataStore>();
    daily.ApplyAll(reply->UserDailyQuestSchedules, reply->UserDailyQuests);
    // The difficulty selection compares this date with the present one to decide whether to load
    // again. It is set only after a successful reply, so a failed request is repeated on the next
    // visit, and it uses the server's time because the reset follows the server's day.
    daily.LoadedAt = ServerNow();
    UpdateUserVipEffects(reply->UserVipEffects);
  }
  co_return reply.isSuccess;
}

Task<bool> QuestModelBase::RequestUseItem(UserItemId userItemId, int count) {
  // After a change of day nothing is sent, so no item is used up, and the caller gets false as for
  // a failed request.
  if (co_await CheckChangeDate(SceneName::Home)) co_return false;
  const auto reply = co_await CallApi(Models::UseItemsRequest{userItemId.Value, count, 0}, Server::Item::ItemUseItemsPost);
  if (reply) UpdateHoldings(*reply.Data);
  co_return reply.isSuccess;
}

Task<bool> QuestModelBase::RequestRecoverActionPoint() {
  if (co_await CheckChangeDate(SceneName::Home)) co_return false;
  const auto reply = co_await CallApi(Server::User::UserRecoverActionPointPost);
  // This reply brings only the user, so there are no other holdings to update.
  if (reply) UpdateUser(reply->User);
  co_return reply.isSuccess;
}

// Handles the daily reset: notifies the player and opens the new list of daily quests.
Task<QuestModelBase::Checked> QuestModelBase::CheckResponse(Server::ApiResponse<> response) {
  // The other result codes keep the general treatment of the base class. Only the reset needs its
  // own, because the quests on the screen belong to a day that is over.
  if (response.ResultCode != Server::AppResultCode::DailyQuestReset)
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  co_await CommonDialog::ShowNoticeDialog(Text("DAILY_QUEST_EXPIRED_TITLE"), Text("DAILY_QUEST_EXPIRED_MESSAGE"));
  // Waits until the notice has been closed, so that the player can read it before the list of the
  // new day opens.
  GameManager::ChangeScene(SceneName::DailyQuest);
  // ReactionType::None asks for nothing further, since the notice and the change of scene have
  // already been dealt with here.
  co_return Checked(ReactionType::None, false);
}

}  // namespace Velnor
