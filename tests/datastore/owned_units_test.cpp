/*
 * Checks how the stores for characters, skills, stills and the gallery turn server records into
 * data objects, and how these derive levels, effect values and texts from master rows. Set takes a
 * whole list and Apply the changes, and records without a master row are logged and dropped.
 * Several tests hold on to an object while new records arrive, to prove that it is updated in
 * place. The lists of characters that can be upgraded follow changes of characters, items and
 * gold.
 */
#include "character_test.h"
#include "common/color_type.h"
#include "common/constants/characters.h"
#include "common/constants/gallery.h"
#include "common/constants/stills.h"
#include "common/constants/vip.h"
#include "datastore/character_masters.h"
#include "datastore/gallery_data_stores.h"
#include "datastore/item_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "masterdata/tables/vip.h"

using Ids = CharacterDataStore::Ids;
static const UserCharacterId c1(1), c2(2), c3(3);

TEST_F(CharacterTest, GrowsWithExperience) {
  characters.Set({Record(1, 11, 3, 1)});
  CharacterData& ruka = *characters.Get(c1);
  EXPECT_EQ(ruka.TeamFilterId, AppConst::TeamFilter::Team3);
  EXPECT_EQ(ruka.IsLockedBattleSkillSlots, (std::array{false, true, true}));
  // Thresholds are totals: level 2 starts at 100 and level 3 at 300. With 299 the character is at
  // level 2, 199 into a step of 200. Level 3 is the highest for this rarity, so at 9999 the goal
  // stays at 300 while the offset runs on to 9899.
  const struct { int exp, level, nextExp, offset, offsetNext; } cases[] = {
      {99, 1, 100, 99, 100},   {100, 2, 300, 0, 200},      {299, 2, 300, 199, 200},
      {300, 3, 300, 200, 200}, {9999, 3, 300, 9899, 200}, {0, 1, 100, 0, 100}};
  for (auto& one : cases) {
    // Each case works on a copy, so it starts from level 1 and leaves the stored character at zero
    // experience.
    CharacterData preview = ruka;
    preview.SetExp(one.exp);
    EXPECT_EQ(std::tuple(preview.Level, preview.NextExp, preview.OffsetExp, preview.OffsetNextExp),
              std::tuple(one.level, one.nextExp, one.offset, one.offsetNext)) << one.exp;
    // The stats have not been calculated yet, so HpBase stays 0 as long as the level remains 1.
    // Reaching level 2 gives 900 + 200 = 1100.
    EXPECT_EQ(preview.HpBase, one.level == 1 ? 0 : 900 + 100 * one.level) << "recalculated only when the level changes";
  }
  EXPECT_EQ(ruka.Exp, 0);
  EXPECT_FALSE(ruka.CanLimitBreak());
  EXPECT_THROW(ruka.SetNextLimitBreakNum(), InvalidOperation);

  ruka.SetRarity(6);
  // The level cap holds the character at 2 despite 5000 experience. After both limit breaks the
  // same amount reaches level 5.
  ruka.SetExp(5000);
  EXPECT_EQ(ruka.Level, 2);
  EXPECT_EQ(ruka.GetNextLimitBreakMaxLevel(), 4);
  ruka.SetNextLimitBreakNum();
  ruka.SetNextLimitBreakNum();
  ruka.SetExp(5000);
  EXPECT_TRUE(ruka.IsMaxLevel() && ruka.IsMaxRarity() && !ruka.CanLimitBreak());
  EXPECT_EQ(ruka.Level, 5);
}

TEST_F(CharacterTest, ImplausibleNumbersSaturate) {
  UserCharacter character = Record(1, 11, 3, 1);
  UserStill still = StillRecord(1, INT_MAX, 2, 150, 2, -20);
  UserSkill skill{.Id = 9, .PersonId = 1, .BattleSkillId = 1};
  for (const int exp : {INT_MAX, INT_MIN}) {
    // Adding the extreme value to itself would overflow an int, which is undefined in C++, so the
    // sums must stop at the limit in both directions.
    character.Exp = still.Exp = skill.Exp = exp;
    CharacterData grown(character);
    StillData developed(still);
    BattleSkillData learned;
    learned.SetData(skill);
    grown.AddExp(exp);
    developed.AddExp(exp);
    learned.AddExp(exp);
    EXPECT_EQ(std::tuple(grown.Exp, developed.Exp, learned.Exp), std::tuple(exp, exp, exp));
  }
  // Effect values are multiplied by the still's level, here INT_MAX, so 150 ends at the upper
  // limit and -20 at the lower one.
  EXPECT_EQ(StillData(still).StillEffectValues, (std::array{INT_MAX, INT_MIN}));
  EXPECT_GT(StillData::CalcStillCondEffectValue(250, INT_MAX, true), 0);
}

TEST_F(CharacterTest, LooksUpMasterData) {
  LoadRows<VipLevelEffects>({{.Id = 1, .VipLevel = 0, .Type = AppConst::VipEffectType::LimitBreakCostDown, .Value = 10}});
  GetDataStore<VipEffectDataStore>().Setup();
  LoadRows<CharacterLimitBreaks>({{.Id = 1, .Rarity = 6, .LimitBreak = 1, .Gold = 10001}});
  // The VIP effect takes 10 percent off 10001, and 9000.9 is rounded down. A limit break without a
  // row costs nothing.
  EXPECT_EQ(CharacterLimitBreaksExtensions::FindSpendGold(6, 1), 9000);
  EXPECT_EQ(CharacterLimitBreaksExtensions::FindSpendGold(6, 2), 0);
  EXPECT_EQ(CharactersExtensions::GetCharacterIdsFromPersonId(1), (std::vector{11, 12}));
  EXPECT_EQ(CharactersExtensions::GetUsableSkillIdFromPersonId(1), (std::vector{1, 2}));
  // An unknown team is no error: the filter falls back to Others and the event is logged.
  EXPECT_EQ(TeamsExtensions::ToTeamFilterId(9), AppConst::TeamFilter::Others);
  EXPECT_EQ(TakeEvents(), "[teamId[9] は Teams マスタにありませんでした。 AppConst.TeamFilter.Others をフィルタとして返します。]");
}

TEST_F(CharacterTest, FindsCharactersThatCanBeUpgraded) {
  LoadRows<EvolutionItems>({{.Id = 3, .Count = 2, .Gold = 100}});
  LoadRows<CharacterLimitBreaks>({{.Id = 1, .Rarity = 6, .LimitBreak = 1, .Gold = 200, .ItemCount = 3}});
  LoadRows<Items>({{.Id = 201, .Category = 201, .Attribute = 1}, {.Id = 202, .Category = 201, .Attribute = 2},
                   {.Id = 401, .Category = 401, .Attribute = 4}});
  auto& gold = GetDataStore<UserDataStore>().Gold;
  auto& items = GetDataStore<Model::Item::ItemDataStore>();
  // Character 1 is at the top level of rarity 3 and can evolve. Characters 2 and 3 are equal
  // copies of rarity 6, so each can serve as the other's material. Character 4 is only at level 1
  // and appears in no list.
  const std::vector<UserCharacter> records = {Record(1, 11, 3, 3), Record(2, 11, 6, 1), Record(3, 11, 6, 1), Record(4, 12, 3, 1)};
  const auto expect = [&](const char* what, Ids evolution, Ids enough, Ids limitBreak, Ids enoughForLimitBreak) {
    EXPECT_EQ(*characters.EvolutionCapableCharacterIds, evolution) << what;
    EXPECT_EQ(*characters.EvolutionCapableAndEnoughItemsCharacterIds, enough) << what;
    EXPECT_EQ(*characters.LimitBreakCapableCharacterIds, limitBreak) << what;
    EXPECT_EQ(*characters.LimitBreakCapableAndEnoughItemsCharacterIds, enoughForLimitBreak) << what;
  };
  // The records alone do not fill the lists; they stay empty until gold is known.
  characters.Set(records);
  expect("no user yet", {}, {}, {}, {});
  gold.Set(150);
  expect("too little gold", {c1}, {}, {c2, c3}, {});
  // Now the 200 gold for a limit break is there, and the copies replace its material. Character 1
  // could pay its 100 but still lacks items.
  gold.Set(200);
  expect("a spare copy", {c1}, {}, {c2, c3}, {c2, c3});
  items.Set({{.Id = 1, .ItemId = 202, .ItemCount = 9}}, true);
  expect("another attribute's material", {c1}, {}, {c2, c3}, {c2, c3});
  // Two pieces of the matching attribute are exactly the count that the evolution asks for.
  items.Add({{.Id = 2, .ItemId = 201, .ItemCount = 2}});
  expect("material", {c1}, {c1}, {c2, c3}, {c2, c3});
  // Character 1 is of the same kind as character 2 but has rarity 3, so it does not count as a
  // spare copy.
  characters.Remove({c3});
  expect("the spare copy is removed", {c1}, {c1}, {c2}, {});
  items.Add({{.Id = 3, .ItemId = 401, .ItemCount = 3}});
  expect("material instead of the copy", {c1}, {c1}, {c2}, {c2});
  // The last argument is the number of limit breaks done. Two is the maximum, so character 2
  // leaves both lists.
  characters.Apply({Record(2, 11, 6, 1, 2)});
  expect("the last limit break", {c1}, {c1}, {}, {});
  // One gold short of 100: the character stays capable but moves out of the list of those with
  // enough.
  gold.Set(99);
  expect("gold was spent", {c1}, {}, {}, {});
  characters.Set({records[3]});
  expect("another login", {}, {}, {}, {});

  Watch("evolutions", characters.EvolutionCapableCharacterIds);
  characters.Set(records);
  EXPECT_EQ(TakeEvents(), "evolutions") << "one notification for the whole list";
}

TEST_F(CharacterTest, UpdatesExistingRecordsInPlace) {
  characters.Set({Record(1, 11, 3, 1), Record(7, 99, 3, 1)});
  EXPECT_EQ(TakeEvents(), "[not found master id:99]");
  EXPECT_EQ(characters.Characters->size(), 1u);
  const auto ruka = characters.Get(c1);
  characters.CalcBattlePowers();

  Watch("characters", characters.Characters);
  // Apply returns whether anything changed. An empty list and a list with only unknown characters
  // return false and notify nobody.
  EXPECT_FALSE(characters.Apply({}));
  EXPECT_FALSE(characters.Apply({{.Id = 8, .CharacterId = 99}}));
  EXPECT_EQ(TakeEvents(), "[not found master id:99]");
  // One update and one new record in the same call cause a single notification.
  EXPECT_TRUE(characters.Apply({Record(1, 11, 3, 2), Record(3, 21, 3, 1)}));
  EXPECT_EQ(TakeEvents(), "characters");
  EXPECT_EQ(ruka->Level, 2);
  EXPECT_EQ(ruka->BattlePower(), 366) << "unchanged until the next calculation";
  CharacterData changed = *ruka;
  changed.IsFavorite = true;
  // Setting a changed copy writes into the existing object, so pointers held elsewhere see the new
  // flag.
  characters.Set(changed);
  EXPECT_TRUE(characters.Get(c1) == ruka && ruka->IsFavorite);

  // The removal does not touch the list of new characters, and that list also survives the
  // deletion of the stores until it is cleared.
  characters.Remove({c3});
  EXPECT_EQ(*characters.NewCharacterIds, Ids{c3});
  dataManager->DeleteAllDataStore();
  auto& next = GetDataStore<CharacterDataStore>();
  EXPECT_EQ(*next.NewCharacterIds, Ids{c3});
  next.ClearNewCharacterIds();
  EXPECT_TRUE(next.NewCharacterIds->empty());

  // Person 2 has no state and is not kept. Removing 1 works, the unknown 5 is ignored, and person
  // 3 remains.
  next.SetVuvoCharacters({{.PersonId = 1, .State = 1}, {.PersonId = 2}, {.PersonId = 3, .State = 1}});
  next.RemoveVuvoCharacters({1, 5});
  ASSERT_EQ(next.UserCharacterVuvoSetting->size(), 1u);
  EXPECT_EQ(next.UserCharacterVuvoSetting->front().PersonId, 3);
}

TEST_F(CharacterTest, SkipsInvalidRecordsAndKeepsRemovedOnesWhileInUse) {
  UserCharacter broken = Record(2, 12, 3, 1);
  // The flag accepts 0 or 1, so this record is rejected, while valid records in the same call are
  // still stored.
  broken.IsLocked = 2;
  characters.Set({Record(1, 11, 3, 2), broken, Record(3, 21, 3, 1)});
  EXPECT_EQ(characters.Characters->size(), 2u);
  EXPECT_TRUE(characters.Apply({broken, Record(4, 12, 3, 1)}));
  EXPECT_FALSE(characters.Get(c2));
  EXPECT_TRUE(characters.Get(UserCharacterId(4)));
  EXPECT_NE(TakeEvents(), "");

  // The pointer shares ownership, so the data lives on after the store has let go of it.
  const auto ruka = characters.Get(c1);
  characters.Remove({c1});
  EXPECT_EQ(ruka->Level, 2) << "a removed character stays readable for its users";
}

TEST_F(CharacterTest, LearnsSkills) {
  // Record 6 has no skill row and record 7 no row for level 8, so both are dropped. Record 9 gives
  // no level and starts at 1.
  skills.Set({{.Id = 9, .PersonId = 1, .BattleSkillId = 1}, {.Id = 5, .PersonId = 1, .BattleSkillId = 2, .Level = 4},
              {.Id = 6, .BattleSkillId = 8}, {.Id = 7, .BattleSkillId = 1, .Level = 8}});
  EXPECT_EQ(TakeEvents(), "[not found skillmaster id:8] [not found skilllevelmaster id:1, level:8]");
  EXPECT_EQ(skills.GetListFromPersonId(1).front()->Id, UserSkillId(5));

  const auto rain = skills.Get(UserSkillId(9));
  EXPECT_EQ(rain->Level, 1);
  EXPECT_EQ(rain->IconName, "sppanch");
  EXPECT_EQ(rain->GetValueDescription(false), "12% 8秒 12");
  BattleSkillData better = *rain;
  better.AddExp(10);
  const auto increase = [](const char* text) { return AddColorTag(text, ColorType::Increase); };
  // Compared with the old skill, the values that differ get the Increase color, and the unchanged
  // 8 gets Positive.
  EXPECT_EQ(better.GetValueDescription(*rain),
            increase("-2") + "% " + AddColorTag("8", ColorType::Positive) + "秒 " + increase("-2"));
  const struct {
    int exp, level, offset, offsetNext;
  } cases[] = {{9, 1, 9, 10}, {10, 2, 0, 20}, {30, 3, 20, 20}, {999, 3, 989, 20}};
  // Level 2 needs 10 experience and level 3 needs 30. At the top level the offset still counts
  // from the start of the last step, so 30 shows 20 of 20 and 999 shows 989.
  for (auto& one : cases) {
    BattleSkillData preview = *rain;
    preview.AddExp(one.exp);
    EXPECT_EQ(std::tuple(preview.Level, preview.CurrentLevelExp, preview.CurrentLevelNextExp),
              std::tuple(one.level, one.offset, one.offsetNext));
  }

  Watch("skills", skills.Skills);
  // A record equal to the stored one changes nothing, so there is no event and the result is
  // false.
  EXPECT_FALSE(skills.Apply({{.Id = 9, .PersonId = 1, .BattleSkillId = 1}}));
  EXPECT_EQ(TakeEvents(), "");
  EXPECT_TRUE(skills.Apply({{.Id = 10, .PersonId = 1, .BattleSkillId = 1, .Level = 1}}));
  EXPECT_TRUE(skills.IsNewSkill(UserSkillId(10)));
  skills.RemoveNewSkillIds(UserSkillId(10));
  EXPECT_FALSE(skills.IsNewSkill(UserSkillId(10)));
}

TEST_F(CharacterTest, CollectsStills) {
  LoadRows<StillConditionEffects>(
      {{.Id = 1, .Description = "HP{condition_value_1}%以下 {param0} {param1} {effect_time}", .ConditionValue1 = 30}});
  // The first row belongs to another effect and is left out. The rate of 250 becomes 250 * 3 / 100
  // = 7.5 at level 3, while the flat 4 does not depend on the level. A placeholder without a value
  // stays in the text.
  LoadRows<StillConditionEffectParameters>({{.Id = 1, .StillConditionEffectId = 2, .EffectValue = 1},
                                            {.Id = 2, .StillConditionEffectId = 1, .IsRate = 1, .EffectValue = 250},
                                            {.Id = 3, .StillConditionEffectId = 1, .PlusMinus = 1, .EffectValue = 4}});
  EXPECT_EQ(StillData::GetStillConditionEffectText(0, 3, 3), "");
  EXPECT_EQ(StillData::GetStillConditionEffectText(1, 3, 3), "HP30%以下 7.5 4 {effect_time}");
  // At level 4 the rate gives 10 instead of 7.5 and is colored; the flat value is equal at both
  // levels and stays plain.
  EXPECT_EQ(StillData::GetStillConditionEffectText(1, 4, 3),
            "HP30%以下 " + AddColorTag("10", ColorType::Positive) + " 4 {effect_time}");

  UserStill record = StillRecord(1, 3, 2, 150, 2, -20);
  record.Exp = 40;
  stills.Set({record, {.Id = 2, .StillId = 99}});
  EXPECT_EQ(TakeEvents(), "[not found master id:99]");
  const auto still1 = stills.Get(UserStillId(1));
  const StillData& still = *still1;
  // Both values are multiplied by level 3: 150 gives 450 and -20 gives -60.
  EXPECT_EQ(still.StillEffectValues, (std::array{450, -60}));
  // The current step runs from 10 to 60, so 40 experience is 30 into a step of 50.
  EXPECT_EQ(std::tuple(still.NextExp, still.OffsetExp, still.OffsetNextExp), std::tuple(60, 30, 50));
  EXPECT_EQ(still.GetEffectIndex(AppConst::StillEffectSubCategory::StatusAttack, true), 0);
  EXPECT_FALSE(still.HaveEffect(AppConst::StillEffectSubCategory::StatusAttack, false));

  Watch("stills", stills.Stills);
  EXPECT_FALSE(stills.Apply(std::vector{record}));
  stills.Remove({UserStillId(77)});
  EXPECT_EQ(TakeEvents(), "");
  UserStill another = record;
  another.Id = 3;
  // A single still is added without being marked as new, whereas the list version below marks
  // still 4.
  stills.Apply(another);
  another.Id = 4;
  stills.Apply(std::vector{another});
  EXPECT_EQ(TakeEvents(), "stills stills");
  EXPECT_EQ(*stills.NewStillIds, std::vector{UserStillId(4)});

  auto& boards = GetDataStore<StillBoardDataStore>();
  // Any slot counts as equipped, here the fourth. Id 0 stands for an empty slot and must never be
  // found, although board 5 is full of zeros.
  boards.Set({{.UserCharacterId = 5}, {.UserCharacterId = 6, .UserStillId2 = 99, .UserStillId4 = 3}});
  EXPECT_EQ(boards.GetEquipUserCharacterId(UserStillId(3)), UserCharacterId(6));
  EXPECT_FALSE(boards.IsEquip(UserStillId(4)) || boards.IsEquip(UserStillId(0)));
  EXPECT_TRUE(boards.IsEquipCharacter(UserCharacterId(6)) && !boards.IsEquipCharacter(UserCharacterId(5)));
  // The last argument is the still to leave out of the search. Still 3 is equipped, so it counts
  // when asked for still 4 but not when asked for itself.
  EXPECT_TRUE(boards.IsEquipStillId(stills, MasterStillId(1), UserStillId(4))) << "another copy is equipped";
  EXPECT_FALSE(boards.IsEquipStillId(stills, MasterStillId(1), UserStillId(3)));
}

TEST_F(CharacterTest, FillsTheGallery) {
  auto& persons = GetDataStore<Gallery::GalleryCharacterDataStore>();
  persons.Set({{.PersonId = 1, .CharacterId = 11}, {.PersonId = 1, .CharacterId = 12}});
  // The second Set replaces the first, so one character of this person is owned. The total of 2
  // comes from the master rows.
  persons.Set({{.PersonId = 1, .CharacterId = 12}});
  EXPECT_EQ(persons.GalleryCharacterDict->size(), 2u);
  const auto& ruka = *persons.GalleryCharacterDict->at(1);
  EXPECT_EQ(std::tuple(ruka.PossessionNum, ruka.TotalNum, ruka.CharaName), std::tuple(1, 2, "ルカ"));
  EXPECT_EQ(std::pair(persons.GetPossessionKindNumForTeam(1), persons.GetTotalKindNumForTeam(1)), std::pair(1, 2));
  EXPECT_EQ(persons.GetPossessionKindNumForTeam(2), 0);

  auto& gallery = GetDataStore<Gallery::GalleryStillDataStore>();
  gallery.Set({{.Id = 7, .StillId = 1, .WallpaperPosition = 2},
               {.Id = 8, .StillId = 2, .WallpaperPosition = 1},
               {.Id = 9, .StillId = 99}});
  EXPECT_EQ(TakeEvents(), "[not found master id:99]");
  const MasterStillId street(1), other(2);
  // The list is ordered by wallpaper position, not by id or order of arrival.
  EXPECT_EQ(*gallery.WallpaperStillIds, (std::vector{other, street}));
  // Record 8 has no position now and leaves the wallpapers, yet it still counts as owned. The
  // unknown record is ignored.
  gallery.UpdateWallpaperPosition({{.Id = 8}, {.Id = 99, .WallpaperPosition = 3}});
  EXPECT_EQ(*gallery.WallpaperStillIds, std::vector{street});
  EXPECT_EQ(gallery.GetPossessionKindNumForSeason(1), 2);
  EXPECT_EQ(gallery.GetGalleryStillIconData(street).UserStillGalleryId, 7);

  LoadRows<GalleryCountBonuses>({{.Id = 1, .Type = 2}});
  auto& bonuses = GetDataStore<Gallery::GalleryCountBonusDataStore>();
  // The repeated id counts once, and a received bonus is found only under its own type.
  bonuses.Set({{.GalleryCountBonusId = 1}, {.GalleryCountBonusId = 1}, {.GalleryCountBonusId = 5}});
  using Type = AppConst::GalleryCountType;
  EXPECT_EQ(bonuses.GalleryCountBonusDict.at(Type::Still).size(), 1u);
  EXPECT_EQ(bonuses.GetGalleryBonusStateForId(1, Type::Still), AppConst::UserGalleryBonusState::Received);
  EXPECT_EQ(bonuses.GetGalleryBonusStateForId(1, Type::Character), AppConst::UserGalleryBonusState::None);
}
