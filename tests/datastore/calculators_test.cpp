/*
 * Follows character, still, enemy and team values through the calculators with numbers small
 * enough to check by hand. The rows come from CharacterTables, and the tests add owned records to
 * the data stores. A calculation first writes the base values into the character and then combines
 * them with passive bonuses, so the tests compare both parts. Fractions are cut off between the
 * steps, which makes the order of the steps visible in the results.
 */
#include "character_test.h"
#include "common/constants/characters.h"
#include "datastore/battle_power_calculator.h"
#include "datastore/gallery_data_stores.h"
#include "datastore/interior_data_store.h"
#include "masterdata/tables/housing.h"

namespace Velnor::Model {
// GoogleTest finds this function by argument-dependent lookup, so it has to stay in a namespace
// that belongs to ParameterMap.
static void PrintTo(const ParameterMap& map, std::ostream* out) {
  for (auto p : BaseParameters) *out << map[p] << ' ';
}
}  // namespace Velnor::Model

TEST_F(CharacterTest, ParametersIncludeAllBonuses) {
  LoadRows<StillSetEffects>({{.Id = 9, .ParameterRate = 10}});
  // Row 1 needs two items for one effect and is limited to one, row 3 has no category, and row 4
  // needs two items but only one will be owned.
  LoadRows<Interiors>({{.Id = 1, .InteriorEffectCategory = 1, .InteriorEffectValue = 30, .InteriorEffectActiveCount = 2,
                        .InteriorEffectLimitCount = 1},
                       {.Id = 2, .InteriorEffectCategory = 5, .InteriorEffectValue = 2, .InteriorEffectLimitCount = 3},
                       {.Id = 3, .InteriorEffectValue = 50, .InteriorEffectActiveCount = 1, .InteriorEffectLimitCount = 1},
                       {.Id = 4, .InteriorEffectCategory = 1, .InteriorEffectValue = 50, .InteriorEffectActiveCount = 2,
                        .InteriorEffectLimitCount = 1}});
  LoadRows<FriendlyLevels>({{.Id = 1, .Level = 1}, {.Id = 2, .Level = 2, .ParameterRate = 100}});
  LoadRows<GalleryBonuses>(
      {{.Id = 1, .StatusCategory = 2, .StatusUpValue = 7}, {.Id = 2, .StatusCategory = 1, .StatusUpValue = 90}});

  characters.Set({Record(1, 11, 3, 1)});
  CharacterData& ruka = *characters.Get(UserCharacterId(1));
  stills.Set({StillRecord(101, 3, 1, 10, 2, 5), StillRecord(102, 2, 3, 7, 4, 99), StillRecord(103, 3, 5, 1, 77, 99)});
  // The calculation has to come first, because it refreshes the base fields that the next checks
  // read. The map of totals is base plus passive.
  const auto expect = [&](const char* what, ParameterMap base, ParameterMap passive = {}) {
    const auto totals = ParameterCalculator::CalcCharacterParameters({&ruka});
    ASSERT_EQ(totals.size(), 1u);
    EXPECT_EQ(totals[0].second, base + passive) << what;
    EXPECT_EQ((ParameterMap{ruka.HpBase, ruka.AttackBase, ruka.DefenseBase, ruka.CriticalBase, ruka.GuardBase}), base) << what;
    EXPECT_EQ(ruka.Hp(), base.Hp + passive.Hp) << what;
  };
  expect("level 1", {1000, 100, 50, 10, 5});
  ruka.Level = 3;
  // Growth is in thousandths per level above the first: Hp gains 1000 * 100 / 1000 * 2 = 200 and
  // attack 100 * 15 / 1000 * 2 = 3. Defense would gain 0.7, which is cut off.
  expect("level 3", {1200, 103, 50, 10, 5});
  ruka.Rank = 1;
  // A rate of 500 adds 5 percent to the level values: 1200 becomes 1260 and 103 becomes 108.
  // Defense 50 gives 52.5, cut to 52; from an uncut 50.7 it would have become 53.
  expect("rank", {1260, 108, 52, 10, 5});

  auto& boards = GetDataStore<StillBoardDataStore>();
  UserStillBoard board{.UserCharacterId = 1, .UserStillId1 = 101, .UserStillId3 = 102, .UserStillId4 = 103, .UserStillId5 = 999};
  boards.Apply({board});
  // Effects are multiplied by the level of the still. Still 101 adds 10 * 3 = 30 attack and 5 * 3
  // = 15 percent of the value before the rank bonus, which is 15 more: 108 + 45 = 153. Still 102
  // takes 7 * 2 = 14 from Hp. The unknown still 999 and the unknown effect 77 add nothing.
  expect("stills", {1246, 153, 50, 10, 5});
  // Slots 1 and 4 belong to the set. Slot 3 holds the still that lowers Hp and isn't marked, so Hp
  // stays at 1246.
  board.IsStillSetEffect1 = board.IsStillSetEffect4 = 1;
  board.StillSetEffectId = 9;
  boards.Apply({board});
  expect("set effect", {1246, 161, 49, 10, 5});

  GetDataStore<Vuvo::InteriorDataStore>().Set({{.InteriorId = 1, .ItemCount = 5}, {.InteriorId = 2, .ItemCount = 1},
                                               {.InteriorId = 3, .ItemCount = 1}, {.InteriorId = 4, .ItemCount = 1},
                                               {.InteriorId = 99, .ItemCount = 1}});
  // Five items of interior 1 would make two effects, but the limit leaves one, worth 30 Hp.
  // Interior 2 raises guard, which these totals don't show.
  expect("interiors", {1246, 161, 49, 10, 5}, {30, 0, 0, 0, 0});
  GetDataStore<PersonDataStore>().Set({{.PersonId = 1, .FriendlyLevel = 2}});
  // The friendship rate of 100 adds a tenth of the base: 124 Hp on top of the 30, 16 attack and 4
  // defense.
  expect("friendship", {1246, 161, 49, 10, 5}, {154, 16, 4, 0, 0});
  GetDataStore<Gallery::GalleryBonusDataStore>().Set({{.GalleryBonusId = 1, .State = 2}, {.GalleryBonusId = 2, .State = 1}});
  // Only the bonus in state 2 counts and brings 7 attack. The 90 of the other bonus stays out.
  expect("gallery", {1246, 161, 49, 10, 5}, {154, 23, 4, 0, 0});
  EXPECT_EQ(ruka.Agility(), 80);
  EXPECT_NE(TakeEvents().find("[移動速度は効果対象にならない]"), std::string::npos);

  // A boost multiplies base plus passive: defense (49 + 4) * 1.5 = 79.5, cut to 79. A factor of 0
  // leaves attack at 161 + 23 = 184. The character itself keeps its unboosted values.
  const auto boosted = ParameterCalculator::CalcCharacterParameters({&ruka}, {{AppConst::BaseParameters::Defense, 1.5},
                                                                              {AppConst::BaseParameters::Attack, 0}});
  EXPECT_EQ(boosted[0].second, (ParameterMap{1400, 184, 79, 10, 5}));
  EXPECT_EQ(ruka.Defense(), 53);

  // A preview works on the given stills instead of the board, and id 0 is an empty slot. Guard 6
  // is the value 2 of interior 2 times its limit of 3, reached with one item because that row asks
  // for no count.
  const auto preview = ParameterCalculator::CalcEquipStillParameter(ruka, {UserStillId(101), UserStillId(0)});
  EXPECT_EQ(preview.Base, (ParameterMap{1260, 153, 52, 10, 5}));
  EXPECT_EQ(preview.Passive, (ParameterMap{156, 22, 5, 1, 6})) << "critical and guard included";
  EXPECT_EQ(ParameterCalculator::CalcCharacterParameter(MasterCharacterId(11), 3, 3, 1), (ParameterMap{1260, 108, 52, 10, 5}));
}

TEST_F(CharacterTest, InvalidCharacterDoesNotAffectThePowerOfOthers) {
  // There are parameter rows for rarity 3 and 6 only, so the first character can't be calculated.
  characters.Set({Record(1, 11, 5, 1), Record(2, 11, 3, 1)});
  characters.CalcBattlePowers();
  EXPECT_EQ(TakeEvents(), "[MasterData.CharacterParameters has no such row.]");
  EXPECT_EQ(characters.Get(UserCharacterId(2))->BattlePower(), 366);
}

TEST_F(CharacterTest, BattlePowerIncludesSkillsAndStills) {
  const auto id = UserCharacterId(1);
  characters.Set({{.Id = 1, .CharacterId = 11, .Rarity = 3, .Level = 1, .UniqueUserSkillId = 5, .CommonUserSkillId1 = 99},
                  {.Id = 2, .CharacterId = 12, .Rarity = 3, .Level = 1, .UniqueUserSkillId = 5, .CommonUserSkillId1 = 6}});
  auto &ruka = *characters.Get(id), &other = *characters.Get(UserCharacterId(2));
  BattlePowerCalculator::Calc(ruka);
  // The weights are in thousandths: Hp 1000 * 0.2 = 200, critical 10 * 1.5 = 15, and guard 5 *
  // 0.333 = 1.665, cut to 1. The skills aren't owned yet and add nothing.
  EXPECT_EQ(ruka.BattlePowerBase, 200 + 100 + 50 + 15 + 1);
  EXPECT_EQ(ruka.BattlePowerCorrection, 0);

  skills.Set(
      {{.Id = 5, .PersonId = 1, .BattleSkillId = 1, .Level = 2}, {.Id = 6, .PersonId = 1, .BattleSkillId = 2, .Level = 4}});
  stills.Set({{.Id = 101, .StillId = 1, .Level = 3}});
  GetDataStore<StillBoardDataStore>().Set({{.UserCharacterId = 1, .UserStillId2 = 101, .UserStillId3 = 999}});
  // Skill 5 adds 40 * level 2 = 80 to both characters and skill 6 adds 15 * level 4 = 60 to the
  // other one. The 120 come from the still on ruka's board.
  EXPECT_EQ(BattlePowerCalculator::Calc({&ruka, &other}), 366 + 80 + 120 + 366 + 80 + 60);
  EXPECT_EQ(ruka.BattlePowerCorrection, 80 + 120);
  // Attack 150 instead of 100 raises the base from 366 to 416. Both variants now get 80 + 60 from
  // skills, though ruka has only the first of them equipped.
  EXPECT_EQ(BattlePowerCalculator::Calc({&ruka, &other}, {{AppConst::BaseParameters::Attack, 1.5}}), 2 * (416 + 80 + 60) + 120)
      << "with boosts, the skills of a person count for all variants";
}

TEST_F(CharacterTest, FormsTheBestHandOfItsStills) {
  // Type says what has to match: 1 the person, 2 the team, 3 the rarity. The highest HandRank
  // among the formed hands wins. Rows 7 and 8 have an unknown type and an unknown hand, and would
  // win with rank 9 if they were taken for a match.
  LoadRows<StillSetEffects>({{.Id = 1, .Type = 1, .Hand = 1, .HandRank = 1}, {.Id = 2, .Type = 1, .Hand = 2, .HandRank = 5},
                             {.Id = 3, .Type = 1, .Hand = 3, .HandRank = 4}, {.Id = 4, .Type = 3, .Hand = 2, .HandRank = 3},
                             {.Id = 5, .Type = 2, .Hand = 6, .HandRank = 6}, {.Id = 6, .Type = 3, .Hand = 1, .HandRank = 1},
                             {.Id = 7, .Type = 9, .Hand = 1, .HandRank = 9}, {.Id = 8, .Type = 1, .Hand = 8, .HandRank = 9}});
  const StillT none{.Id = -1};
  // A still can show two persons but counts once in a hand. In the case with two persons on one
  // still, the first still would be needed for both pairs, so only one pair is formed: "110". With
  // equal ranks the person pair of row 1 beats the rarity pair of row 6.
  const struct {
    const char* what;
    std::vector<StillT> stills;
    int effect;
    const char* hand;
  } cases[] = {
      {"one", {{.Rarity = 1, .PersonId1 = 1}, none, none, none, none}, 0, ""},
      {"three are no pair",
       {{.Rarity = 1, .PersonId1 = 1}, {.Rarity = 2, .PersonId1 = 1}, {.Rarity = 3, .PersonId2 = 1}},
       3,
       "111"},
      {"two persons on one still",
       {{.Rarity = 1, .PersonId1 = 1, .PersonId2 = 2}, {.Rarity = 3, .PersonId1 = 1}, {.Rarity = 2, .PersonId1 = 2}},
       1,
       "110"},
      {"two pairs", {{.Rarity = 4}, {.Rarity = 5}, none, {.Rarity = 5}, {.Rarity = 4}}, 4, "11011"},
      {"full house", {{.TeamId1 = 1}, {.TeamId1 = 2}, {.TeamId1 = 1}, {.TeamId2 = 2}, {.TeamId1 = 1}}, 5, "11111"},
      {"equal ranks", {{.Rarity = 1, .PersonId1 = 1}, {.Rarity = 1, .PersonId1 = 1}}, 1, "11"},
  };
  for (auto& one : cases) {
    std::vector<StillData> owned(one.stills.size());
    std::vector<const StillData*> board;
    for (size_t i = 0; i < owned.size(); ++i) {
      owned[i].Id = UserStillId(100 + i);
      owned[i].StillId = MasterStillId(1);
      // The record is set by hand, so each case can describe its own stills without a row in the
      // master tables.
      owned[i].Record = &one.stills[i];
      board.push_back(one.stills[i].Id == none.Id ? nullptr : &owned[i]);
    }
    const auto found = ParameterCalculator::GetStillSetEffect(board);
    EXPECT_EQ(found ? found->StillSetEffectId : 0, one.effect) << one.what;
    std::string hand;
    // Collects one digit for each slot, 1 if its still belongs to the hand. An empty slot gives 0,
    // as in "11011".
    for (size_t i = 0; found && i < owned.size(); ++i)
      hand += std::to_string((*found).*Model::Still::stillBoardSlots[i].isStillSetEffect);
    EXPECT_EQ(hand, one.hand) << one.what;
  }
  // A board has five slots, so six are refused even if they are empty.
  EXPECT_THROW(ParameterCalculator::GetStillSetEffect(std::vector<const StillData*>(6)), ArgumentError);
}

TEST_F(CharacterTest, EnemiesGrowDifferentlyAboveTheirBorderLevel) {
  // Up to the border level growth is steady: at level 10 Hp is 1000 + 9 * 100 = 1900 and attack
  // 100 - 9 * 5 = 55. At level 11 Hp reaches 2000 and gets another 1000 * 0.1^0.5 = 316. The
  // falling attack gets no such extra. With Power 0 the extra is the whole starting value, even
  // for defense without growth: 20 + 20 = 40.
  LoadRows<EnemyGrows>({{.Id = 1, .Hp = 100, .Attack = -50, .BorderLevel = 10, .Power = 500},
                        {.Id = 2, .Hp = 100, .BorderLevel = 10, .Power = 0}});
  const struct {
    int growType, level;
    ParameterMap expected;
  } cases[] = {{1, 1, {1000, 100, 20, 3, 4}},
               {1, 10, {1900, 55, 20, 3, 4}},
               {1, 11, {2316, 50, 20, 3, 4}},
               {2, 11, {3000, 200, 40, 6, 8}}};
  for (auto& one : cases) {
    const EnemyT enemy{
        .GrowType = one.growType, .Hp = 1000, .Attack = 100, .Defense = 20, .Critical = 3, .Guard = 4, .Agility = 70};
    const auto grown = ParameterCalculator::CalcLevelParameter(enemy, one.level);
    EXPECT_EQ(grown.Parameters, one.expected) << one.growType << ", level " << one.level;
    EXPECT_EQ(grown.Agility, 70);
  }
}

TEST_F(CharacterTest, TeamMatesRaiseTheFinisherPower) {
  // Each letter is a team and a blank is an empty place. The powers are those of the constants in
  // CharacterTables, where 22 stands for two pairs. Four blanks give the default 1, because empty
  // places don't match each other.
  for (auto [teams, power] :
       {std::pair("AAAA", 4), {"ABAA", 3}, {"AA A", 3}, {"ABBA", 22}, {"ABCA", 2}, {"ABCD", 1}, {"  A ", 1}, {"    ", 1}}) {
    CharacterData members[4];
    std::vector<CharacterData*> deck;
    for (int i = 0; i < 4; ++i) {
      members[i].TeamId = teams[i];
      deck.push_back(teams[i] == ' ' ? nullptr : &members[i]);
    }
    EXPECT_EQ(TriveFinishPowerCalculator::Calculate(deck), power) << teams;
  }
}
