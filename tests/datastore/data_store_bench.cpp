/*
 * Measures how fast the data stores fill and answer lookups. For each benchmark the fixture loads
 * the master rows first, then creates the store manager. Three benchmarks time a single operation:
 * filling the items again, reading one constant by its text key, and computing one quest price.
 * The last one loads further character and still tables and times a whole login pass over several
 * stores. Preparation stands before each state loop, so it is not part of the timing.
 */
#include <benchmark/benchmark.h>

#include "common/game_constants.h"
#include "datastore/character_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "engine/base/settings.h"
#include "masterdata/rows.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/game_constants.h"
#include "masterdata/tables/player_levels.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stills.h"
#include "masterdata/tables/vip.h"
#include "own_data_folder.h"

using namespace MasterData;
using namespace Velnor;
using namespace Velnor::Model;

// Data stores with master tables as large as those of the game.
class Stores : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    Engine::Settings::Load("settings.local");
    Orsik::MasterDataManager::Release();
    std::vector<GameConstantT> constants(95);
    // The last three filler keys are overwritten below with keys that the game code asks for.
    // MAX_ACTION_POINT lands in the final row, so a search from the front would pass 94 rows
    // before it.
    for (int i = 0; i < 95; ++i) constants[i] = {.Id = i, .TextKey = "SOME_CONSTANT_" + std::to_string(i), .Value = "120"};
    constants[93].TextKey = "ACTION_POINT_RECOVERY_TIME";
    constants[94].TextKey = "MAX_ACTION_POINT";
    constants[92].TextKey = "CHARACTER_MAX_RARITY";
    LoadRows<GameConstants>(constants);
    // Tables without rows are loaded too, because a store can throw when its table has been
    // released and not loaded again.
    LoadRows<PlayerLevels>({});
    LoadRows<VipLevelEffects>({});
    std::vector<ItemT> items(1'000);
    // The ids run from 0 to 999, the same range as the ItemId values in the benchmarks, so no
    // record takes the path for unknown items.
    for (int i = 0; i < 1'000; ++i) items[i] = {.Id = i, .Name = "とても古いノート", .Description = "経験がつまっている。"};
    LoadRows<Items>(items);
    LoadRows<DailyQuestCosts>({{.RetryCount = 0, .EveryDayCoinBattle = 50}, {.RetryCount = 3, .EveryDayCoinBattle = 80}});
    LoadRows<QuestMissions>({});
    LoadRows<DailyQuests>({});
    // LookUpAPrice dereferences the first schedule without a check, so this table needs at least
    // one row.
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
  // Record ids start at 1 and item ids at 0, so record 1 holds item 0. The count must be above
  // zero, or the store would leave the item out.
  for (int i = 0; i < 1'000; ++i) records[i] = {.Id = i + 1, .ItemId = i, .ItemCount = 5};
  auto& items = GetDataStore<Model::Item::ItemDataStore>();
  // The flag marks a login, which reports no item as new. From the second pass on, the store
  // already holds these thousand items.
  for (auto _ : state) items.Set(records, true);
}
BENCHMARK_F(Stores, LookUpAConstant)(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Velnor::Constants::GetInt("MAX_ACTION_POINT"));
}
BENCHMARK_F(Stores, LookUpAPrice)(benchmark::State& state) {
  auto& store = GetDataStore<DailyQuestDataStore>();
  // Setup has to run before Schedules is read.
  store.Setup();
  const auto& schedule = *store.Schedules->begin()->second;
  for (auto _ : state) benchmark::DoNotOptimize(schedule.PaidPlayCost());
}

// Login of a long-time player: fills the stores and computes all battle powers.
BENCHMARK_F(Stores, LogIn)(benchmark::State& state) {
  std::vector<CharacterT> kinds(100);
  std::vector<CharacterParameterT> parameters;
  std::vector<CharacterLevelT> levels;
  for (int i = 0; i < 100; ++i) {
    kinds[i] = {.Id = i + 1, .TeamId = 1, .Title = "雨あがりの", .Name = "ルカ", .CharacterGrowId = 1};
    // The six rarities give 600 parameter rows. The ids stay unique because a rarity is below 10:
    // i = 99 with rarity 6 gives 996.
    for (int rarity = 1; rarity <= 6; ++rarity)
      parameters.push_back({.Id = 10 * i + rarity, .CharacterId = i + 1, .Rarity = rarity, .Hp = 1'000, .Attack = 100});
  }
  for (int rarity = 1; rarity <= 6; ++rarity)
    for (int level = 1; level <= 100; ++level)
      levels.push_back({.Id = 1'000 * rarity + level, .Rarity = rarity, .Level = level, .NextLevelExp = 100 * level});
  LoadRows<Characters>(kinds);
  LoadRows<CharacterParameters>(parameters);
  LoadRows<CharacterLevels>(levels);
  LoadRows<CharacterGrows>({{.Id = 1, .Hp = 10, .Attack = 15}});
  LoadRows<CharacterRanks>({{.Id = 1, .AddPowerRate = 200}});
  LoadRows<CharacterLimitBreaks>({});
  LoadRows<EvolutionItems>({});
  LoadRows<CharacterBattlePowerRates>(
      {{.Id = 1, .Type = 1}, {.Id = 2, .Type = 2}, {.Id = 3, .Type = 3}, {.Id = 4, .Type = 4}, {.Id = 5, .Type = 5}});
  LoadRows<Teams>({{.Id = 1, .Name = "青嵐"}});
  LoadRows<BattleSkillTypes>({});
  LoadRows<Stills>({{.Id = 1, .Rarity = 5, .AddBattlePower = 10, .Image = "street"}});
  LoadRows<StillLevels>({{.Id = 1, .Rarity = 5, .Level = 15}});
  LoadRows<StillEffects>({{.Id = 1, .SubCategory = 101}, {.Id = 2, .SubCategory = 102, .IsRate = 1}});

  std::vector<Server::Models::UserCharacter> characters;
  std::vector<Server::Models::UserStill> stills;
  std::vector<Server::Models::UserItem> items;
  std::vector<Server::Models::UserStillBoard> boards;
  for (int id = 1; id <= 500; ++id) {
    // The 500 records make five copies of each of the 100 kinds. Record 100 becomes character 1
    // with rarity 5, and both numbers stay within the loaded rows.
    characters.push_back({.Id = id, .CharacterId = id % 100 + 1, .Rarity = id % 6 + 1, .Level = 50});
    stills.push_back({.Id = id, .StillId = 1, .StillEffectId1 = 1, .StillEffectId2 = 2, .StillEffectValue2 = 1, .Level = 9});
    // Board n puts still n on character n, so no still is shared.
    boards.push_back({.UserCharacterId = id, .UserStillId1 = id});
  }
  for (int id = 1; id <= 1'000; ++id) items.push_back({.Id = id, .ItemId = id - 1, .ItemCount = 5});
  int gold = 0;
  auto& characterStore = GetDataStore<Model::Character::CharacterDataStore>();
  for (auto _ : state) {
    // Gold rises by one in each pass, so the store never receives the value it already has.
    GetDataStore<UserDataStore>().Gold.Set(++gold);
    GetDataStore<Model::Item::ItemDataStore>().Set(items, true);
    characterStore.Set(characters);
    GetDataStore<Model::Still::StillDataStore>().Set(stills);
    GetDataStore<Model::Still::StillBoardDataStore>().Set(boards);
    // Applying records leaves battle powers as they were, so the calculation comes after all
    // stores are filled.
    characterStore.CalcBattlePowers();
  }
}
