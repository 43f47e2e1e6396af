/*
 * Runs the stores on the full built tables. One test sets up the stores and steps through player
 * and VIP levels, the other builds each character at each rarity it can have. Both expect an empty
 * event log, where failed lookups would show.
 */
#include "common/constants/quests.h"
#include "datastore/character_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "game_tables.h"
#include "masterdata/tables/characters.h"

using GameTablesTest = GameTables;

TEST_F(GameTablesTest, SetUpTheStores) {
  auto& user = GetDataStore<UserDataStore>();
  GetDataStore<VipEffectDataStore>().Setup();
  GetDataStore<PvpDataStore>().Setup();
  auto& daily = GetDataStore<DailyQuestDataStore>();
  daily.Setup();
  // Each step triggers whatever depends on the level, and a single logged event fails the check
  // below.
  for (int level = 1; level <= 30; ++level) user.Level.Set(level);
  for (int level = 0; level <= 10; ++level) user.VipLevel.Set(level);
  EXPECT_EQ(TakeEvents(), "");

  for (auto& [id, schedule] : *daily.Schedules) {
    EXPECT_GT(schedule->PaidPlayCost(), 0) << id.Value;
    EXPECT_GT(schedule->FreePlayCountMax(), 0) << id.Value;
    EXPECT_EQ(schedule->State(), AppConst::EpisodeState::Unlocked) << id.Value;
  }
  EXPECT_EQ(daily.Schedules->size(), 9u);
  EXPECT_GT(*GetDataStore<PvpDataStore>().FreeTicketCountMax, 0);
  EXPECT_LT(*GetDataStore<VipEffectDataStore>().CharacterEvolutionCostRate, 1);
}

TEST_F(GameTablesTest, MakeEveryCharacterStronger) {
  std::vector<UserCharacter> records;
  for (auto& character : MasterDataManager::Get<Characters>())
    for (int rarity = character.InitialRarity; rarity <= 6; ++rarity)
      records.push_back({.Id = std::ssize(records) + 1, .CharacterId = character.Id, .Rarity = rarity, .Level = 1});
  auto& characters = GetDataStore<Model::Character::CharacterDataStore>();
  characters.Set(records);
  characters.CalcBattlePowers();
  for (auto& [id, character] : *characters.Characters) {
    const int before = character->BattlePower();
    EXPECT_GT(before, 0) << character->FullName;
    // NextExp is a total counted from zero, so adding it to Exp surely reaches the next level.
    // SetExp must refresh the battle power by itself, as CalcBattlePowers is not called again.
    character->SetExp(character->Exp + character->NextExp);
    EXPECT_GT(character->BattlePower(), before) << character->FullName;
  }
  EXPECT_EQ(TakeEvents(), "");
}
