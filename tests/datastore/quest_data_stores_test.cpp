/*
 * Checks how the quest, event and advent stores merge server rows into what they already hold, and
 * when they notify. A test fetches a store, feeds it through Set, Apply or a similar method, and
 * reads its properties back. Watch records notifications under a short name and TakeEvents returns
 * what was recorded since the last call, so an empty string means that nobody was notified. The
 * event store also keeps seen flags and reward counts that survive the deletion of the stores.
 */
#include "data_store_test.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/quest_data_store.h"

using QuestStoresTest = DataStoreTest;

TEST_F(QuestStoresTest, NotifiesOnlyOfChangedProgress) {
  auto& quests = GetDataStore<QuestDataStore>();
  quests.Set({{.Id = 1, .QuestEpisodeId = 10, .State = 3}});
  Watch("episodes", quests.Episodes);

  quests.Apply({});
  // Rows are matched by QuestEpisodeId. This one differs from the stored row only in Id and
  // UserId, which doesn't count as a change.
  quests.Apply({{.Id = 9, .UserId = 5, .QuestEpisodeId = 10, .State = 3}});
  EXPECT_EQ(TakeEvents(), "") << "no visible change: no notification";
  // A changed episode and an added one in the same call lead to a single notification.
  quests.Apply({{.QuestEpisodeId = 10, .State = 3, .IsClearMission2 = 1}, {.QuestEpisodeId = 11, .State = 1}});
  EXPECT_EQ(TakeEvents(), "episodes");

  EXPECT_FALSE(quests.GetHasNewEpisode());
  // The result depends on both the released id and the progress rows: it is false before the id is
  // set, and false again after Set({}).
  quests.ReleasedEpisodeId.Set(11);
  EXPECT_TRUE(quests.GetHasNewEpisode());
  quests.Set({});
  EXPECT_EQ(TakeEvents(), "episodes");
  EXPECT_FALSE(quests.GetHasNewEpisode());
}

TEST_F(QuestStoresTest, RemembersWhichEventsWereSeen) {
  auto& events = GetDataStore<EventQuestDataStore>();
  Watch("new", events.NewEventSchedulesDict);
  events.Set({.EventQuestSchedules = std::vector<Server::Models::EventQuestSchedule>{{.Id = 7}, {.Id = 8}}});
  // The same two schedules arrive by two routes, yet there is one notification in total.
  events.SetEventQuestSchedules({{.Id = 7}, {.Id = 8}});
  EXPECT_EQ(TakeEvents(), "new");
  events.SaveNewEventQuestSchedule(7, false);
  // Passing true can't undo the false before it. The next check still holds because event 8 hasn't
  // been opened.
  events.SaveNewEventQuestSchedule(7, true);
  EXPECT_TRUE(events.IsNewEventSchedule());
  events.SaveNewEventQuestSchedule(8, false);
  EXPECT_FALSE(events.IsNewEventSchedule()) << "once opened, an event is never new again";
  EXPECT_THROW(events.SaveNewEventQuestSchedule(9, false), InvalidOperation);

  // A lower count doesn't replace a higher one: 3 followed by 2 leaves 3. Event 9 has no schedule
  // here, and its entry ends up as 0 instead of 4.
  for (int count : {3, 2}) events.SaveReceivableRewardCount(7, count);
  events.SaveReceivableRewardCount(9, 4);
  // Stores must be fetched again after this call, because earlier references belong to the deleted
  // ones.
  dataManager->DeleteAllDataStore();
  EXPECT_FALSE(GetDataStore<EventQuestDataStore>().IsNewEventSchedule());
  EXPECT_EQ(*GetDataStore<EventQuestDataStore>().ReceivableRewardCountDict, (std::map<int, int>{{7, 3}, {8, 0}, {9, 0}}));
}

TEST_F(QuestStoresTest, KeepsListsThatAResponseLacks) {
  using namespace Server::Models;
  auto& events = GetDataStore<EventQuestDataStore>();
  events.Set({.EventQuestSchedules = std::vector<EventQuestSchedule>{{.Id = 7}},
              .EventQuestEpisodes = std::vector<EventQuestEpisode>{{.Id = 70}},
              .EventQuestRewards = std::vector<EventQuestReward>{{.Id = 1}}});
  // The three lists cover three cases: schedules are absent and episodes are null, so both are
  // kept, while the rewards are an empty list and get cleared.
  events.Set(*Network::FromJson<GetUserEventsResponse>(R"({"event_quest_episodes":null,"event_quest_rewards":[]})"));
  EXPECT_EQ(events.EventQuestSchedules->size(), 1u);
  EXPECT_EQ(events.EventQuestEpisodes->size(), 1u);
  EXPECT_TRUE(events.EventQuestRewards->empty()) << "an empty list replaces the previous one, null doesn't";
}

TEST_F(QuestStoresTest, CountsEachGrantedRewardOnce) {
  auto& events = GetDataStore<EventQuestDataStore>();
  events.ApplyUserEventRewardHistories({{.Id = 1, .EventQuestScheduleId = 7}, {.Id = 2, .EventQuestScheduleId = 7}});
  // History 2 arrives a second time and must not be added again, so event 7 has the ids 1 and 2,
  // and event 8 has the id 3.
  events.ApplyUserEventRewardHistories({{.Id = 2, .EventQuestScheduleId = 7}, {.Id = 3, .EventQuestScheduleId = 8}});
  EXPECT_EQ(events.UserEventQuestRewardHistories->Find(7)->size(), 2u);
  EXPECT_EQ(events.UserEventQuestRewardHistories->Find(8)->size(), 1u);

  EXPECT_EQ(events.GetPointByEventScheduleId(7), 0);
  events.ApplyUserEventRankingObject(Server::Models::UserEventRankingObject{.EventQuestScheduleId = 7, .Point = 120});
  // An empty argument leaves the 120 points in place.
  events.ApplyUserEventRankingObject({});
  EXPECT_EQ(events.GetPointByEventScheduleId(7), 120);

  const Server::Models::GetUserEventsResponse begun{.EventQuestSchedules = std::vector<Server::Models::EventQuestSchedule>{{.Id = 7}}};
  events.Set(begun);
  events.SaveReceivableRewardCount(7, 2);
  events.Set(begun);
  events.ApplyUserEventRewardHistories({{.Id = 4, .EventQuestScheduleId = 7}});
  EXPECT_EQ(events.ReceivableRewardCount(7), 1) << "counts from 0 after the event has restarted";
}

TEST_F(QuestStoresTest, MergesAdventProgress) {
  auto& advent = GetDataStore<AdventQuestDataStore>();
  advent.Set({.AdventQuests = std::vector<Server::Models::AdventQuest>{{.Id = 1}, {.Id = 2}},
              .UserAdventQuests = std::vector<Server::Models::UserAdventQuest>{{.AdventScheduleId = 5, .AdventQuestId = 1}}});
  Watch("quests", advent.Quests);
  advent.ApplyDailyQuest({});
  advent.ApplyDailyQuest({{.AdventScheduleId = 5, .AdventQuestId = 1}});
  EXPECT_EQ(TakeEvents(), "");
  // The first row replaces the one for schedule 5 and quest 1, so that schedule still has one
  // entry. The second row is new.
  advent.ApplyDailyQuest({{.AdventScheduleId = 5, .AdventQuestId = 1, .State = 0},
                          {.AdventScheduleId = 6, .AdventQuestId = 2}});
  EXPECT_EQ(TakeEvents(), "quests") << "a State of 0 differs from a missing one";
  EXPECT_EQ(advent.GetUserAdventQuestsByScheduleId(5).size(), 1u);
  // Unlike the rewards of the event store, an empty list of advent quests doesn't replace the
  // existing two.
  advent.SetAdventQuests(std::vector<AdventQuest>());
  EXPECT_EQ(advent.Quests->size(), 2u);
}
