/*
 * Checks how FindQuest combines the master tables with the states stored from the server. A stored
 * state wins; without one, the unlock condition decides.
 */
#include "quest/quest.h"

#include "common/constants/quests.h"
#include "datastore/data_store_test.h"
#include "datastore/quest_data_store.h"
#include "masterdata/tables/quests.h"

using QuestTest = DataStoreTest;

TEST_F(QuestTest, StateComesFromTheServerOrFromTheUnlockCondition) {
  using State = AppConst::EpisodeState;
  LoadRows<QuestSeasons>({{.Id = 1}});
  LoadRows<QuestChapters>({{.Id = 1}});
  LoadRows<QuestMissions>({{.Id = 1}});
  std::vector<QuestEpisodeT> episodes;
  for (int id : {1, 2, 3, 4})
    episodes.push_back({.Id = id, .QuestSeasonId = 1, .QuestChapterId = 1, .UnlockQuestEpisodeId = id % 2 ? 0 : 1, .QuestMissionId1 = 1});
  LoadRows<QuestEpisodes>(episodes);
  LoadRows<QuestMissionRewards>({{.Id = 1, .QuestEpisodeId = 1, .MissionNumber = 1, .CategoryId = 1, .ReferenceId = 1, .ItemCount = 30},
                                 {.Id = 2, .QuestEpisodeId = 1, .MissionNumber = 1, .CategoryId = 1, .ReferenceId = 1, .ItemCount = 99}});
  GetDataStore<QuestDataStore>().Set({{.QuestEpisodeId = 3, .State = State::Hide}, {.QuestEpisodeId = 4, .State = State::Cleared}});

  // Episode 1 has no condition and is open; 2 waits for episode 1, which isn't cleared. The stored
  // states hide 3 despite its missing condition, and show 4 as cleared although its condition
  // isn't met.
  const State expected[] = {State::Unlocked, State::Hide, State::Hide, State::Cleared};
  for (int id : {1, 2, 3, 4}) EXPECT_EQ(FindQuest({.QuestId = id})->State, expected[id - 1]) << id;
  EXPECT_EQ(FindQuest({.QuestId = 1})->Missions[1].Reward.ItemCount, 30) << "of two rewards for a mission, the first row counts";
  // An id without an episode gives an empty result.
  EXPECT_FALSE(FindQuest({.QuestId = 5}));
}
