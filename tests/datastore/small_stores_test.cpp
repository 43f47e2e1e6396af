/*
 * Covers the stores for decks, the device account, hidden news, item places, interiors and banner
 * versions. Some of them only hold the latest response, and their tests show whether new rows
 * replace or extend the old ones. The account and news stores write to the device, so their tests
 * delete all stores and fetch them again to prove that the values come from storage. Clock and
 * files are changed directly to simulate the next day and a damaged save.
 */
#include "data_store_test.h"
#include "common/storage_key.h"
#include "datastore/banner_version_data_store.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_get_place_data_store.h"
#include "datastore/local_user_data_store.h"
#include "datastore/news_hide_today_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "engine/base/files.h"
#include "framework/files/save_utility.h"

using SmallStoresTest = DataStoreTest;
using Server::Models::UserDeck;

TEST_F(SmallStoresTest, FindsTheCurrentDeck) {
  auto& decks = GetDataStore<UserDeckDataStore>();
  // Without a marked deck the first one is current. If several are marked, the last one wins:
  // decks 5 and 6 are both marked, so the id is 6 and the index 2.
  const struct { std::vector<UserDeck> decks; int id, index; } cases[] = {
      {{{.Id = 4}, {.Id = 5}}, 4, 0},
      {{{.Id = 4}, {.Id = 5, .IsMyDeck = 1}, {.Id = 6, .UserCharacterId4 = 77, .IsMyDeck = 1}}, 6, 2},
      {{{.Id = 6, .UserCharacterId4 = 77, .IsMyDeck = 1}, {.Id = 4}}, 6, 0},
  };
  for (auto& one : cases) {
    decks.Set(one.decks);
    EXPECT_EQ(*decks.MyDeckId, one.id);
    EXPECT_EQ(*decks.MyDeckIndex, one.index);
  }
  // Relies on the last case above, where the current deck 6 has character 77 in its fourth slot.
  EXPECT_TRUE(decks.IsInDeck(UserCharacterId(77)));
  EXPECT_FALSE(decks.IsInDeck(UserCharacterId(78)));

  // A missing list and an empty one fail differently: the first is a null argument, while the
  // second has no deck that could be current. IsMyDeck accepts 0 and 1 here, but not 2.
  EXPECT_THROW(decks.Set({}), ArgumentNull);
  EXPECT_THROW(decks.Set(std::vector<UserDeck>()), OutOfRange);
  EXPECT_THROW(decks.Set(std::vector<UserDeck>{{.Id = 9}, {.Id = 8, .IsMyDeck = 2}}), OutOfRange);
  EXPECT_EQ(decks.List.size(), 2u) << "an invalid response changes nothing";
}

TEST_F(SmallStoresTest, RemembersTheAccountOfTheDevice) {
  using LocalData::LocalUserDataStore;
  const StorageData::LocalUserData data{.UserID = 5, .UUID = std::string(36, 'a'), .PublicUserId = "b", .BrimwoldGuid = "c"};
  EXPECT_FALSE(*GetDataStore<LocalUserDataStore>().LocalUserData);
  GetDataStore<LocalUserDataStore>().Save(data).Forget();
  // Save finishes asynchronously. AwaitAll completes the work on other threads and Run(0) gives
  // the waiting coroutine a frame to continue, until the account is visible.
  while (!*GetDataStore<LocalUserDataStore>().LocalUserData) {
    ThreadPool::AwaitAll();
    Run(0);
  }
  dataManager->DeleteAllDataStore();
  EXPECT_EQ(*GetDataStore<LocalUserDataStore>().LocalUserData, data);

  const auto file = Orsik::SaveUtility::GetEncryptSavePath(Velnor::StorageKey::LocalUserDataKey);
  std::string bytes = ReadFile(file);
  // The file must be longer than 80 bytes for this index. One flipped bit is enough to have the
  // main file rejected.
  bytes[80] ^= 1;  // corrupts the id
  WriteFile(file, bytes);
  dataManager->DeleteAllDataStore();
  EXPECT_EQ(*GetDataStore<LocalUserDataStore>().LocalUserData, data) << "loaded from the backup";
  // Delete has to remove the backup too, otherwise the next store would restore the account from
  // it.
  GetDataStore<LocalUserDataStore>().Delete();
  dataManager->DeleteAllDataStore();
  EXPECT_FALSE(*GetDataStore<LocalUserDataStore>().LocalUserData);
}

TEST_F(SmallStoresTest, HidesTheNewsForToday) {
  GetDataStore<NewsHideTodayDataStore>().SetIsHideToday(true);
  EXPECT_FALSE(NewsHideTodayDataStore::LoadReadDate());
  // The time of day is dropped: 15:30 is read back as midnight of the same date.
  NewsHideTodayDataStore::SaveReadDate({2026, 4, 1, 15, 30});
  dataManager->DeleteAllDataStore();
  EXPECT_TRUE(*GetDataStore<NewsHideTodayDataStore>().IsHideToday);
  EXPECT_EQ(*GetDataStore<NewsHideTodayDataStore>().HideDate, DateTime::Today());
  EXPECT_EQ(NewsHideTodayDataStore::LoadReadDate(), DateTime(2026, 4, 1));

  // The capture calls the old clock before exchange replaces it, so the new one stands still
  // exactly one day ahead. The clock is global and must be put back at the end of the test.
  const auto clock = std::exchange(utcClock, [tomorrow = utcClock().AddDays(1)] { return tomorrow; });
  dataManager->DeleteAllDataStore();
  EXPECT_NE(*GetDataStore<NewsHideTodayDataStore>().HideDate, DateTime::Today());
  utcClock = clock;
}

TEST_F(SmallStoresTest, RequestsItemPlacesAgainWhenOutdated) {
  auto& places = GetDataStore<Velnor::Model::Item::ItemGetPlaceDataStore>();
  EXPECT_TRUE(places.IsNeedCallApi());
  GetItemPlaceResponse response{.NextUpdateTime = DateTime::Now().AddHours(1)};
  response.EventQuestEpisodes = {{.Id = 4, .ActionPoint = 8}};
  places.Set(response);
  EXPECT_FALSE(places.IsNeedCallApi());
  EXPECT_EQ(places.EventQuestEpisodeDict.at(4).ActionPoint, 8);
  // This time has already been reached when it is checked, so the data is outdated at once. The
  // response has no episodes and clears the earlier ones.
  places.Set({.NextUpdateTime = DateTime::Now()});
  EXPECT_TRUE(places.IsNeedCallApi());
  EXPECT_TRUE(places.EventQuestEpisodeDict.empty());
}

TEST_F(SmallStoresTest, KeepsInteriorsThatAReplyLacks) {
  auto& interiors = GetDataStore<Vuvo::InteriorDataStore>();
  interiors.Set({{.InteriorId = 1, .ItemCount = 1}, {.InteriorId = 2, .ItemCount = 1}});
  // Of two rows for the same interior the later one wins, so interior 2 has 5. Apply keeps
  // interior 1, whereas Set replaces everything.
  interiors.Apply({{.InteriorId = 2, .ItemCount = 4}, {.InteriorId = 2, .ItemCount = 5}});
  EXPECT_EQ(interiors.Dict.at(1).ItemCount, 1);
  EXPECT_EQ(interiors.Dict.at(2).ItemCount, 5);
  interiors.Set({});
  EXPECT_TRUE(interiors.Dict.empty());
}

TEST_F(SmallStoresTest, FindsTheVersionOfABanner) {
  auto& banners = GetDataStore<BannerVersionDataStore>();
  EXPECT_EQ(banners.TryGetVersion("a.png"), std::nullopt);
  // Here the first of two rows with the same Url wins. The lookup is case-sensitive.
  banners.Apply({{.Url = "a.png", .Version = 3}, {.Url = "a.png", .Version = 4}});
  EXPECT_EQ(banners.TryGetVersion("a.png"), 3);
  EXPECT_EQ(banners.TryGetVersion("A.png"), std::nullopt);
}
