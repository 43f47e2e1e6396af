/*
 * Derives level, parameter, skill and quest rows by formula from rows that the tables already
 * hold, and adds them to the same tables. Rows that belong to a parent get an id made of the
 * parent's id times a power of ten plus a small number, which stays unique only while that number
 * fits into the added digits. The arithmetic is in integers, so divisions drop the remainder and
 * the order of factors matters.
 */
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/player_levels.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stills.h"
#include "tables.h"

using namespace MasterData;

// Values for CategoryId in reward and drop rows. They decide how ReferenceId is read: with
// Currency it is one of the Money values, otherwise the id of an item or still.
enum Category { Currency = 1, Item = 2, Still = 4 };
enum Money { Gold = 1, Crystal = 2 };
constexpr int unreachableExp = 2'000'000'000;  // next_level_exp of the last level

// Recommended battle power of a team against enemies of this level.
static int RecommendedPower(int enemyLevel) { return (1900 + 80 * enemyLevel) / 100 * 100; }

// Player levels and the levels after them stand alone, while character and still levels depend on
// the maximum levels in Rarities and StillCommons. For characters, LimitBreak is 0 up to level 80,
// 1 for levels 81 to 84 and 5 for 97 to 100; std::max keeps it from going negative at low levels.
static void Levels(Tables& tables) {
  // Level 10, for example, needs 15 * 10 * 13 + 1000 / 4 = 2200 points. The character and still
  // limits grow by 4 at every fifth level: 100 up to level 4, 104 from level 5, 180 at level 100.
  // MaxVuvoLevel reaches its cap of 30 at level 56; the cap matches the number of rows that the
  // next loop adds, so change both together.
  for (int level = 1; level <= 100; level++)
    tables.Add(PlayerLevelT{.Id = level,
                            .Level = level,
                            .NextLevelExp = level < 100 ? 15 * level * (level + 3) + level * level * level / 4 : unreachableExp,
                            .MaxActionPoint = 66 + 2 * level,
                            .MaxVuvoLevel = std::min(30, 2 + level / 2),
                            .MaxPvpMember = 4 + level / 20,
                            .MaxCharacterCount = 100 + level / 5 * 4,
                            .MaxStillCount = 100 + level / 5 * 4});

  // MaxCharacterCount is 2 up to level 4, grows by one at every fifth level and stays at 6 from
  // level 20.
  for (int level = 1; level <= 30; level++)
    tables.Add(VuvoLevelT{.Id = level,
                          .Level = level,
                          .NextLevelExp = 50 * level * (level + 1),
                          .MaxCharacterCount = std::min(6, 2 + level / 5)});

  // Five limit breaks raise the maximum level of the highest rarity from 80 to 100.
  for (auto* rarity : tables.Rows<Rarities>())
    for (int level = 1; level <= rarity->MaxLevel(); level++)
      tables.Add(CharacterLevelT{.Id = rarity->Id() * 1000 + level,
                                 .Rarity = rarity->Id(),
                                 .Level = level,
                                 .NextLevelExp = 5 * (rarity->Id() + 2) * level * (level + 3),
                                 .LimitBreak = std::max(0, (level - 77) / 4)});

  // Expects one row per rarity in StillCommons, since a second one would produce the same ids
  // again. A maximum level above 100 would also collide: level 101 of rarity 1 and level 1 of
  // rarity 2 both give 201.
  for (auto* common : tables.Rows<StillCommons>())
    for (int rarity = common->Rarity(), level = 1; level <= common->MaxLevel(); level++)
      tables.Add(StillLevelT{
          .Id = rarity * 100 + level, .Rarity = rarity, .Level = level, .NextLevelExp = 30 * rarity * level * (level + 1)});
}

static void Parameters(Tables& tables) {
  for (auto* character : tables.Rows<Characters>()) {
    const auto* growth = tables.Find<CharacterGrows>(character->CharacterGrowId());
    for (auto* rarity : tables.Rows<Rarities>()) {
      // A character without a growth row gets no parameters at all, and no character gets any for
      // rarities below its initial one.
      if (!growth || rarity->Id() < character->InitialRarity()) continue;
      // variants with a higher initial rarity stay slightly stronger
      const int percent = rarity->ParameterRate() + 4 * (character->InitialRarity() - 3);
      // With a rate of 100 and an initial rarity of 4, percent is 104, so a first value of 1250
      // becomes 1300. Agility is not scaled and therefore is the same at every rarity.
      tables.Add(CharacterParameterT{.Id = character->Id() * 10 + rarity->Id(),
                                     .CharacterId = character->Id(),
                                     .Rarity = rarity->Id(),
                                     .Hp = growth->FirstHp() * percent / 100,
                                     .Attack = growth->FirstAttack() * percent / 100,
                                     .Defense = growth->FirstDefense() * percent / 100,
                                     .Critical = growth->FirstCritical() * percent / 100,
                                     .Guard = growth->FirstGuard() * percent / 100,
                                     .Agility = growth->Agility()});
    }
  }

  // Initial values of still effects. Rates start at 1 or 2 %, hit points at higher values than other parameters.
  for (auto* effect : tables.Rows<StillEffects>())
    for (int rarity = 1; rarity <= 5; rarity++) {
      const bool isRate = effect->IsRate();
      // For hit points at rarity 3, least is 15, which gives 15 to 22 normally and 18 to 30 for
      // the gacha values. A rate is fixed at 1, except that its highest gacha value is 2 from
      // rarity 4 on.
      const int least = isRate ? 1 : effect->SubCategory() == 101 ? 5 * rarity : rarity;
      tables.Add(StillEffectInitialValueT{.Id = effect->Id() * 10 + rarity,
                                          .StillEffectId = effect->Id(),
                                          .Rarity = rarity,
                                          .MinValue = least,
                                          .MaxValue = isRate ? 1 : least * 3 / 2,
                                          .MinValueGacha = isRate ? 1 : least * 5 / 4,
                                          .MaxValueGacha = isRate ? 1 + rarity / 4 : least * 2});
    }
}

static void Skills(Tables& tables) {
  for (auto* skill : tables.Rows<BattleSkills>())
    for (int level = 1; level <= 10; level++) {
      // A first value of 500 gives 5 * 100 = 500 at level 1 and 5 * 172 = 860 at level 10. Times
      // are copied without this growth.
      const auto grown = [&](int first) { return first / 100 * (92 + 8 * level); };
      tables.Add(BattleSkillLevelT{.Id = skill->Id() * 100 + level,
                                   .BattleSkillId = skill->Id(),
                                   .Level = level,
                                   .NextLevelExp = 50 * level * (level + 1),
                                   .CoolTime = skill->CoolTime(),
                                   .Power = grown(skill->Power()),
                                   .EffectTime = skill->EffectTime(),
                                   .EffectHp = grown(skill->EffectHp()),
                                   .EffectAttack = grown(skill->EffectAttack()),
                                   .EffectDefense = grown(skill->EffectDefense()),
                                   .EffectCritical = grown(skill->EffectCritical()),
                                   .EffectGuard = grown(skill->EffectGuard())});
    }
}

enum { InOneMinute = 2, InTwoMinutes = 6 };  // ids in quest_missions

// Works in two passes: the first adds the harder episodes, the second calls Rows again so that
// these get rewards and drops too. The first pass adds to the table that it walks through, so it
// depends on Rows not handing it the new rows; they have the same type and would be multiplied
// again.
static void StoryQuests(Tables& tables) {
  // Adds two harder versions of each battle. A chapter's first one unlocks when the chapter is cleared at the previous difficulty, each
  // further one after the battle before it. Their enemies start at about the level that those of the previous difficulty end with.
  for (auto* episode : tables.Rows<QuestEpisodes>())
    for (int harder = 1; harder <= 2 && episode->Type() == 1; harder++) {
      // Unpacked anew for each difficulty, so the changes below start from the original episode
      // and don't add up.
      QuestEpisodeT row;
      episode->UnPackTo(&row);
      // Must be read before No is decreased below. Harder versions count their battles from 1,
      // while the original's first battle has number 2.
      const bool isFirst = row.No == 2;
      row.Id += 100 * harder;
      row.Difficulty += harder;
      row.No--;
      // The id is already raised by 100 here, so subtracting 97 leads to the previous difficulty,
      // three ids after the same battle. This relies on a chapter's last battle having an id 3
      // above its first, and on consecutive ids in between.
      row.UnlockQuestEpisodeId = isFirst ? row.Id - 97 : row.Id - 1;
      // An original level of 20 becomes 31 + 16 = 47 and then 56 + 16 = 72. The recommended power
      // is computed from the new level, 5600 for level 47, so it has to follow this line.
      row.EnemyLevel = 6 + 25 * harder + row.EnemyLevel * 4 / 5;
      row.TotalPower = RecommendedPower(row.EnemyLevel);
      row.ClearLimitTime += 60;
      if (row.QuestMissionId2 == InOneMinute) row.QuestMissionId2 = InTwoMinutes;
      row.ActionPoint += 5 * harder;
      row.MaxNormalDropItemCount += harder;
      row.RareDropItemRate += 10 * harder;
      for (int* reward : {&row.CharacterExp, &row.Gold}) *reward *= 1 + harder;
      tables.Add(row);
    }

  for (auto* episode : tables.Rows<QuestEpisodes>()) {
    // The attribute runs from 1 to 3 and is added to the base ids of items below, so each of those
    // bases needs three consecutive items.
    const int difficulty = episode->Difficulty(), attribute = 1 + (episode->QuestChapterId() + episode->No()) % 3;
    const auto reward = [&](int mission, int category, int reference, int count) {
      tables.Add(QuestMissionRewardT{.Id = episode->Id() * 100 + mission,
                                     .QuestEpisodeId = episode->Id(),
                                     .MissionNumber = mission,
                                     .CategoryId = category,
                                     .ReferenceId = reference,
                                     .ItemCount = count});
    };
    reward(0, Currency, Crystal, 20 + 10 * difficulty);
    // Episodes of other types end here with a single reward and no drops.
    if (episode->Type() != 1) continue;
    reward(1, Currency, Gold, 1000 * difficulty);
    reward(2, Item, 101'010 + attribute, difficulty);
    reward(3, Item, 302'000 + attribute, 2 * difficulty);
    reward(99, Currency, Crystal, 10 * difficulty);

    // Every other battle can drop a still of its location.
    constexpr int stills[][2] = {{103, 101}, {105, 104}, {202, 203}};
    // Chapters take turns with the three pairs, and difficulties above 1 use the second still:
    // chapter 2 at difficulty 2 gives 104. Chapter ids must start at 1, since 0 would give the
    // index -1. No is one lower in harder versions, so a battle without a still at first has one
    // there. 0 means none and equals no item id below.
    const int still = episode->No() % 2 ? stills[(episode->QuestChapterId() - 1) % 3][difficulty > 1] : 0;
    const int notebook = (difficulty > 1 ? 101'010 : 101'000) + attribute, material = 801'001 + episode->No() % 4;
    int place = 0;
    for (int item : {notebook, 302'000 + attribute, 501'001, material, still ? still : 304'001}) {
      place++;
      // The first four places share the normal drops with a weight of 25 each. The fifth is the
      // only rare drop, and can also drop normally, with weight 10, if it is a still.
      tables.Add(QuestDropItemT{.Id = episode->Id() * 10 + place,
                                .QuestEpisodeId = episode->Id(),
                                .CategoryId = item == still ? Category::Still : Category::Item,
                                .ReferenceId = item,
                                .NormalDropItemWeight = place < 5 ? 25 : still ? 10 : 0,
                                .RareDropItemWeight = place < 5 ? 0 : 100,
                                .ItemCount = 1,
                                .Sequence = place});
    }
  }
}

static void DailyQuests_(Tables& tables) {
  for (auto* schedule : tables.Rows<DailyQuestSchedules>())
    for (int difficulty = 1; difficulty <= 3; difficulty++) {
      // Enemy levels are 5, 25 and 45, which give a recommended power of 2300, 3900 and 5500.
      const int id = schedule->Id() * 100 + difficulty, enemyLevel = 20 * difficulty - 15;
      const bool isForGold = schedule->SubCategory() == 9;
      tables.Add(DailyQuestT{.Id = id,
                             .DailyQuestScheduleId = schedule->Id(),
                             .Difficulty = difficulty,
                             .UnlockPlayerLevel = 15 * difficulty - 14,
                             .StageName = GetString(schedule->StageName()),
                             .EnemyLevel = enemyLevel,
                             .TotalPower = RecommendedPower(enemyLevel),
                             .ActionPoint = 5 + 5 * difficulty,
                             .PlayerExp = 80 * difficulty,
                             .CharacterExp = 150 * difficulty,
                             .Gold = (isForGold ? 8000 : 500) * difficulty,
                             .QuestMissionId1 = 1,
                             .QuestMissionId2 = difficulty > 1 ? InTwoMinutes : InOneMinute,
                             .QuestMissionId3 = 3,
                             .ClearLimitTime = 60 + 60 * difficulty,
                             .MaxNormalDropItemCount = 2 + difficulty,
                             .NormalDropItemRate = 80,
                             .MaxRareDropItemCount = 1,
                             .RareDropItemRate = 10 * difficulty,
                             .StageBgmCueId = 2001});
      // Normal and rare drops have one candidate each, as the other row's weight is 0.
      for (int rare : {0, 1})
        tables.Add(DailyQuestDropItemT{.Id = id * 10 + rare,
                                       .DailyQuestId = id,
                                       .CategoryId = Item,
                                       .ReferenceId = rare ? schedule->RareDropItemId() : schedule->NormalDropItemId(),
                                       .NormalDropItemWeight = rare ? 0 : 100,
                                       .RareDropItemWeight = rare ? 100 : 0,
                                       .ItemCount = 1,
                                       .Sequence = 1 + rare});
      // Mission number, currency and count at difficulty 1. The count is multiplied by the
      // difficulty, so mission 3 gives 4500 gold at difficulty 3.
      const int rewards[][3] = {{0, Crystal, 10}, {1, Gold, 500}, {2, Gold, 1000}, {3, Gold, 1500}, {99, Crystal, 10}};
      for (auto [mission, money, count] : rewards)
        tables.Add(DailyQuestMissionRewardT{.Id = id * 100 + mission,
                                            .DailyQuestId = id,
                                            .MissionNumber = mission,
                                            .CategoryId = Currency,
                                            .ReferenceId = money,
                                            .ItemCount = count * difficulty});
    }
}

// Needs the source tables to be filled, and should run once, since a second run would add the same
// ids again. No step reads rows that another one adds, so their order is free.
void AddComputedRows(Tables& tables) {
  Levels(tables);
  Parameters(tables);
  Skills(tables);
  StoryQuests(tables);
  DailyQuests_(tables);
}
