#include <benchmark/benchmark.h>

#include "datastore/constants.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/item_data_store.h"
#include "engine/base/settings.h"
#include "masterdata/rows.h"
#include "masterdata/tables/game_constants.h"
#include "masterdata/tables/player_levels.h"
#include "masterdata/tables/vip.h"
#include "own_data_folder.h"

using namespace MasterData;
using namespace Velnor::Model;

// Stores over tables of the size that they have in the game.
class Stores : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    Engine::Settings::Load("settings.local");
    Orsik::MasterDataManager::Release();
    std::vector<GameConstantT> constants(95);
    for (int i = 0; i < 95; ++i) constants[i] = {.Id = i, .TextKey = "SOME_CONSTANT_" + std::to_string(i), .Value = "120"};
    constants[93].TextKey = "ACTION_POINT_RECOVERY_TIME";
    constants[94].TextKey = "MAX_ACTION_POINT";
    LoadRows<GameConstants>(constants);
    LoadRows<PlayerLevels>({});
    LoadRows<VipLevelEffects>({});
    std::vector<ItemT> items(1'000);
    for (int i = 0; i < 1'000; ++i) items[i] = {.Id = i, .Name = "とても古いノート", .Description = "経験がつまっている。"};
    LoadRows<Items>(items);
    LoadRows<DailyQuestCosts>({{.RetryCount = 0, .EveryDayCoinBattle = 50}, {.RetryCount = 3, .EveryDayCoinBattle = 80}});
    LoadRows<QuestMissions>({});
    LoadRows<DailyQuests>({});
    LoadRows<DailyQuestSchedules>({{.Id = 1, .Category = 1, .SubCategory = 9}});
    root.SetActive(true);
    DataStoreManager::Create(&root);
  }
  void TearDown(benchmark::State&) override { dataManager->DeleteAllDataStore(); }

  OwnDataFolder own;
  Engine::Object& root = Engine::Object::CreateRoot("root");
};

BENCHMARK_F(Stores, FillWithThousandItems)(benchmark::State& state) {
  std::vector<Server::Models::UserItem> records(1'000);
  for (int i = 0; i < 1'000; ++i) records[i] = {.Id = i + 1, .ItemId = i, .ItemCount = 5};
  auto& items = GetDataStore<Velnor::Model::Item::ItemDataStore>();
  for (auto _ : state) items.Set(records, true);
}
BENCHMARK_F(Stores, LookUpAConstant)(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Velnor::Constants::GetInt("MAX_ACTION_POINT"));
}
BENCHMARK_F(Stores, LookUpAPrice)(benchmark::State& state) {
  auto& store = GetDataStore<DailyQuestDataStore>();
  store.Setup();
  const auto& schedule = *store.Schedules->begin()->second;
  for (auto _ : state) benchmark::DoNotOptimize(schedule.PaidPlayCost());
}
