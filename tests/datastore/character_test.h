/*
 * Fills the master tables with a small world in which results can be worked out by hand, and
 * offers short makers for owned records. CharacterTables loads the rows, and CharacterTest adds
 * the stores that most calculations start from. The expected numbers in the tests are derived from
 * these rows, so a changed value here changes results in other files.
 */
#pragma once
#include "data_store_test.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/character_data_store.h"
#include "datastore/still_data_store.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stills.h"

using namespace Character;
using Skill::BattleSkillData, Skill::BattleSkillDataStore;
using Model::Still::StillBoardDataStore, Model::Still::StillData, Model::Still::StillDataStore;

// Master tables with two characters from two teams, one of them in two variants, with small values.
class CharacterTables : public DataStoreTest {
 protected:
  CharacterTables() {
    // The constants are found by TextKey, and their values are texts even where a number is meant.
    // The five finish powers differ from each other, so a result shows which hand was recognized.
    LoadRows<GameConstants>({{.TextKey = "ACTION_POINT_RECOVERY_TIME", .Value = "300"},
                             {.TextKey = "CHARACTER_MAX_RARITY", .Value = "6"},
                             {.TextKey = "CHARACTER_MAX_RANK", .Value = "2"},
                             {.TextKey = "MAX_ACTION_POINT", .Value = "999"},
                             {.TextKey = "TRIVE_FINISH_DEFAULT_POWER", .Value = "1"},
                             {.TextKey = "TRIVE_FINISH_ONE_PAIR_POWER", .Value = "2"},
                             {.TextKey = "TRIVE_FINISH_TWO_PAIR_POWER", .Value = "22"},
                             {.TextKey = "TRIVE_FINISH_THREE_CARDS_POWER", .Value = "3"},
                             {.TextKey = "TRIVE_FINISH_FOUR_CARDS_POWER", .Value = "4"}});
    LoadRows<Teams>({{.Id = 1, .Name = "青嵐", .IconName = "seiran", .TeamFilterId = 3}, {.Id = 2}});
    LoadRows<Persons>({{.Id = 1, .Name = "ルカ", .Image = "ruka"}, {.Id = 2, .Name = "セナ", .Image = "sena"}});
    const CharacterT ruka{.Id = 11, .PersonId = 1, .TeamId = 1, .InitialRarity = 3, .Name = "ルカ", .Attribute = 1,
                          .CharacterGrowId = 1, .BattleSpSkillId = 1, .BattleSpSkillUnlockRarity = 3, .BattleSkillId1 = 2,
                          .BattleSkillUnlockRarity1 = 4, .BattleSkillUnlockRarity2 = 6};
    // Both copies are taken before anything is changed. The other one differs from ruka in its id
    // alone and is thus a second variant of the same person, while sena gets her own person and
    // team.
    CharacterT other = ruka, sena = ruka;
    other.Id = 12;
    sena.Id = 21;
    sena.PersonId = sena.TeamId = 2;
    LoadRows<Characters>({ruka, other, sena});
    // Rarity 3 ends at level 3 without any limit break. Rarity 6 needs one limit break for levels
    // 3 and 4, and two for level 5.
    LoadRows<CharacterLevels>({Step(3, 1, 100), Step(3, 2, 300), Step(3, 3, 600), Step(6, 1, 100), Step(6, 2, 300),
                               Step(6, 3, 600, 1), Step(6, 4, 900, 1), Step(6, 5, 2000, 2)});
    std::vector<CharacterParameterT> parameters;
    // Makes six rows with ids such as 113 and 116. The other rarities stay without a row, which
    // the test of an invalid character relies on.
    for (int id : {11, 12, 21})
      for (int rarity : {3, 6})
        parameters.push_back({.Id = id * 10 + rarity, .CharacterId = id, .Rarity = rarity, .Hp = 1000, .Attack = 100,
                              .Defense = 50, .Critical = 10, .Guard = 5, .Agility = 80});
    LoadRows<CharacterParameters>(parameters);
    // Thousandths of the starting value for each level: 15 on an attack of 100 adds 1.5, so two
    // levels add 3. Guard has no growth.
    LoadRows<CharacterGrows>({{.Id = 1, .Hp = 100, .Attack = 15, .Defense = 7, .Critical = 3}});
    // These rates are ten-thousandths, unlike those of growth: 500 raises 1200 Hp by 60.
    LoadRows<CharacterRanks>({{.Id = 1}, {.Id = 2, .Rank = 1, .AddPowerRate = 500}, {.Id = 3, .Rank = 2, .AddPowerRate = 900}});
    // One weight for each base parameter, in thousandths. The 333 for guard leaves a fraction, so
    // a test can see that it is cut off.
    LoadRows<CharacterBattlePowerRates>({{.Id = 1, .Type = 1, .ParameterRate = 200}, {.Id = 2, .Type = 2, .ParameterRate = 1000},
                                         {.Id = 3, .Type = 3, .ParameterRate = 1000}, {.Id = 4, .Type = 4, .ParameterRate = 1500},
                                         {.Id = 5, .Type = 5, .ParameterRate = 333}});
    // The description contains {power} twice, so replacing only the first one would be noticed.
    // The second skill has neither name nor description.
    LoadRows<BattleSkills>(
        {{.Id = 1, .PersonId = 1, .BattleSkillTypeId = 7, .Name = "雨だれ", .Description = "{power}% {effect_time}秒 {power}"},
         {.Id = 2, .PersonId = 1, .BattleSkillTypeId = 1}});
    LoadRows<BattleSkillTypes>({{.Id = 1, .Type = 1, .AddBattlePower = 15, .Image = "panch"},
                                {.Id = 7, .Type = 7, .AddBattlePower = 40, .Image = "sppanch"}});
    LoadRows<BattleSkillLevels>({{.Id = 1, .BattleSkillId = 1, .Level = 1, .NextLevelExp = 10, .Power = 1250, .EffectTime = 8},
                                 {.Id = 2, .BattleSkillId = 1, .Level = 2, .NextLevelExp = 30, .Power = -150, .EffectTime = 8},
                                 {.Id = 3, .BattleSkillId = 1, .Level = 3, .NextLevelExp = 60, .Power = 2000, .EffectTime = 9},
                                 {.Id = 4, .BattleSkillId = 2, .Level = 4, .NextLevelExp = 10}});
    LoadRows<Stills>({{.Id = 1, .Rarity = 4, .PersonId1 = 1, .SeasonId = 1, .AddBattlePower = 10, .Image = "street"},
                      {.Id = 2, .Rarity = 2, .SeasonId = 1, .IsGacha = 1}});
    // Levels exist for rarity 4 only, the rarity of still 1.
    LoadRows<StillLevels>({{.Id = 1, .Rarity = 4, .Level = 1, .NextLevelExp = 10},
                           {.Id = 2, .Rarity = 4, .Level = 2, .NextLevelExp = 30},
                           {.Id = 3, .Rarity = 4, .Level = 3, .NextLevelExp = 60}});
    // SubCategory selects the value: 101 Hp, 102 attack, 103 defense and 106 the movement speed,
    // which stills can't change. PlusMinus 1 makes the effect a loss, and IsRate 1 makes it a
    // percentage instead of a fixed amount.
    LoadRows<StillEffects>({{.Id = 1, .Name = "攻撃", .SubCategory = 102}, {.Id = 2, .SubCategory = 102, .IsRate = 1},
                            {.Id = 3, .SubCategory = 101, .PlusMinus = 1}, {.Id = 4, .SubCategory = 106},
                            {.Id = 5, .SubCategory = 103, .PlusMinus = 1, .IsRate = 1}});
  }

  static UserStill StillRecord(int id, int level, int effect1, int value1, int effect2, int value2) {
    // Designated initializers have to follow the order of the fields in the struct, so the level
    // comes last here although it is the second parameter.
    return {.Id = id, .StillId = 1, .StillEffectId1 = effect1, .StillEffectValue1 = value1, .StillEffectId2 = effect2,
            .StillEffectValue2 = value2, .Level = level};
  }
  static UserCharacter Record(int id, int characterId, int rarity, int level, int limitBreak = 0) {
    return {.Id = id, .CharacterId = characterId, .Rarity = rarity, .Level = level, .LimitBreak = limitBreak};
  }
  // The id is made of rarity and level, for example 603, and stays unique while levels are below
  // 100.
  static CharacterLevelT Step(int rarity, int level, int nextLevelExp, int limitBreak = 0) {
    return {.Id = rarity * 100 + level, .Rarity = rarity, .Level = level, .NextLevelExp = nextLevelExp, .LimitBreak = limitBreak};
  }
};

class CharacterTest : public CharacterTables {
 protected:
  // The base class constructor runs before these members are initialized, so the master rows are
  // already loaded when the stores are fetched.
  CharacterDataStore& characters = GetDataStore<CharacterDataStore>();
  StillDataStore& stills = GetDataStore<StillDataStore>();
  BattleSkillDataStore& skills = GetDataStore<BattleSkillDataStore>();
};
