/*
 * Looks up where an item can be obtained and compares the titles and their order. A place only
 * holds a category and a reference id, so its title has to be put together from a quest or
 * episode, the schedule that it belongs to and the text for its difficulty. All of these come from
 * the data stores, which the test fills first.
 */
#include "home/item_places.h"

#include "common/constants/items.h"
#include "common/text_manager.h"
#include "datastore/api_access_data_store.h"
#include "datastore/data_store_test.h"
#include "datastore/item_get_place_data_store.h"
#include "masterdata/tables/texts.h"

using namespace Server::Models;

// Works before the home screen has loaded events and advents.
TEST_F(DataStoreTest, NamesTheEventsAndAdventsThatAnItemComesFrom) {
  // The description consists of nothing but its four arguments, so the titles show each of them in
  // order. A difficulty of 2 is looked up as QUEST_DIFFICULTY_2.
  LoadRows<Texts>({{.Id = 1, .Name = "ITEM_LIST_GET_PLACE_DESCRIPTION", .Ja = "{0}{1}{2}{3}"},
                   {.Id = 2, .Name = "QUEST_DIFFICULTY_2", .Ja = "hard"}});
  TextManager::LoadRemote();
  const DateTime now(2030, 1, 1), later = now.AddHours(1), before = now.AddHours(-1);
  // Sets the time that schedules are compared with, so the result doesn't depend on the clock of
  // the machine.
  GetDataStore<ApiAccessDataStore>().Apply(now);
  using Kind = AppConst::ItemPlaceCategories;
  // Episode 70 belongs to a schedule that has ended, 71 to one that is running. Id 99 has no
  // episode and must be left out without an error, as must the place of item 6. Both kinds of
  // schedule reach their place through an id: 80 leads to the advent quest and from there to
  // schedule 8.
  GetDataStore<Item::ItemGetPlaceDataStore>().Set(
      {.ItemPlaces = std::vector<ItemPlace>{{.ItemId = 5, .FunctionCategory = Kind::EventQuest, .FunctionReferenceId = 70},
                                            {.ItemId = 5, .FunctionCategory = Kind::EventQuest, .FunctionReferenceId = 71},
                                            {.ItemId = 5, .FunctionCategory = Kind::EventQuest, .FunctionReferenceId = 99},
                                            {.ItemId = 6, .FunctionCategory = Kind::AdventQuest, .FunctionReferenceId = 80},
                                            {.ItemId = 5, .FunctionCategory = Kind::AdventQuest, .FunctionReferenceId = 80}},
       .AdventSchedules = std::vector<AdventSchedule>{{.Id = 8, .Name = "advent", .StartAt = before, .EndAt = later}},
       .AdventQuests = std::vector<AdventQuest>{{.Id = 80, .AdventScheduleId = 8, .Difficulty = 2}},
       .EventQuestSchedules = std::vector<EventQuestSchedule>{{.Id = 6, .Name = "old", .StartAt = before, .EndAt = before},
                                                              {.Id = 7, .Name = "event", .StartAt = before, .EndAt = later}},
       .EventQuestEpisodes = std::vector<EventQuestEpisode>{{.Id = 70, .EventQuestScheduleId = 6, .Name = "first", .Difficulty = 2},
                                                            {.Id = 71, .EventQuestScheduleId = 7, .Name = "second", .Difficulty = 2}}});
  std::string titles;
  for (auto& place : FindItemPlaces(5)) titles += TitleOfPlace(place) + "; ";
  EXPECT_EQ(titles, "【event hard】\nsecond; 【hard】\nadvent; 【old hard】\nfirst; ") << "ended events come last";
}
