#include "data_store_test.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "engine/base/files.h"

// The stores over the rows that the game is played with.
TEST_F(DataStoreTest, SetsItselfUpFromTheGamesTables) {
  MasterDataManager::Release();
  WriteFile(MasterDataManager::FilePath(), ReadFile("build/content/server/master_data"));
  MasterDataManager::LoadAsync(ReadFile("build/content/server/master_data.key")).Forget();
  for (int i = 0; i < 3; ++i) {
    Workers::AwaitAll();
    Run(0);
  }
  Told();

  auto& user = GetDataStore<UserDataStore>();
  GetDataStore<VipEffectDataStore>().Setup();
  GetDataStore<PvpDataStore>().Setup();
  auto& daily = GetDataStore<DailyQuestDataStore>();
  daily.Setup();
  for (int level = 1; level <= 30; ++level) user.Level.Set(level);
  for (int level = 0; level <= 10; ++level) user.VipLevel.Set(level);
  EXPECT_EQ(Told(), "");

  for (auto& [id, schedule] : *daily.Schedules) {
    EXPECT_GT(schedule->PaidPlayCost(), 0) << id.Value;
    EXPECT_GT(schedule->FreePlayCountMax(), 0) << id.Value;
    EXPECT_EQ(schedule->State(), AppConst::EpisodeState::Unlocked) << id.Value;
  }
  EXPECT_EQ(daily.Schedules->size(), 9u);
  EXPECT_GT(*GetDataStore<PvpDataStore>().FreeTicketCountMax, 0);
  EXPECT_LT(*GetDataStore<VipEffectDataStore>().CharacterEvolutionCostRate, 1);
}
