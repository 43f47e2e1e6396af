#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/player_levels.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/stills.h"
#include "tables.h"

using namespace MasterData;

enum Category { Currency = 1, Item = 2 };
enum Money { Gold = 1, Crystal = 2 };
constexpr int kLastLevel = 2'000'000'000;  // the experience of a level that nobody passes

// How strong a party should be that meets enemies of this level.
static int RecommendedPower(int enemyLevel) { return (1900 + 80 * enemyLevel) / 100 * 100; }

static void Levels(Tables& tables) {
  for (int level = 1; level <= 100; level++)
    tables.Add(PlayerLevelT{.Id = level,
                            .Level = level,
                            .NextLevelExp = level < 100 ? 15 * level * (level + 3) + level * level * level / 4 : kLastLevel,
                            .MaxActionPoint = 66 + 2 * level,
                            .MaxVuvoLevel = std::min(30, 2 + level / 2),
                            .MaxPvpMember = 4 + level / 20,
                            .MaxCharacterCount = 100 + level / 5 * 4,
                            .MaxStillCount = 100 + level / 5 * 4});

  for (int level = 1; level <= 30; level++)
    tables.Add(VuvoLevelT{.Id = level,
                          .Level = level,
                          .NextLevelExp = 50 * level * (level + 1),
                          .MaxCharacterCount = std::min(6, 2 + level / 5)});

  // The highest rarity goes on from level 80 to 100 in five limit breaks.
  const int characterLevels[] = {0, 20, 30, 40, 50, 60, 100};
  for (int rarity = 1; rarity <= 6; rarity++)
    for (int level = 1; level <= characterLevels[rarity]; level++)
      tables.Add(CharacterLevelT{.Id = rarity * 1000 + level,
                                 .Rarity = rarity,
                                 .Level = level,
                                 .NextLevelExp = 5 * (rarity + 2) * level * (level + 3),
                                 .LimitBreak = std::max(0, (level - 77) / 4)});

  const int stillLevels[] = {0, 6, 8, 10, 12, 15};
  for (int rarity = 1; rarity <= 5; rarity++)
    for (int level = 1; level <= stillLevels[rarity]; level++)
      tables.Add(StillLevelT{
          .Id = rarity * 100 + level, .Rarity = rarity, .Level = level, .NextLevelExp = 30 * rarity * level * (level + 1)});
}

static void Parameters(Tables& tables) {
  const CharacterParameterT styles[] = {
      {.Hp = 900, .Attack = 100, .Defense = 80, .Critical = 6, .Guard = 6, .Agility = 100},   // balance
      {.Hp = 1050, .Attack = 110, .Defense = 85, .Critical = 4, .Guard = 5, .Agility = 85},   // power
      {.Hp = 820, .Attack = 95, .Defense = 90, .Critical = 8, .Guard = 7, .Agility = 105},    // unique
      {.Hp = 780, .Attack = 108, .Defense = 70, .Critical = 8, .Guard = 4, .Agility = 125}};  // speed
  const int growth[] = {0, 100, 115, 135, 160, 190, 225};                                     // percent, by rarity
  for (auto* character : tables.Rows<Characters>())
    for (int rarity = character->InitialRarity(); rarity <= 6; rarity++) {
      // Who starts rarer stays a little ahead.
      const int percent = growth[rarity] + 4 * (character->InitialRarity() - 3);
      CharacterParameterT parameter = styles[character->BattleStyle()];
      parameter.Id = character->Id() * 10 + rarity;
      parameter.CharacterId = character->Id();
      parameter.Rarity = rarity;
      for (int* value : {&parameter.Hp, &parameter.Attack, &parameter.Defense, &parameter.Critical, &parameter.Guard})
        *value = *value * percent / 100;
      tables.Add(parameter);
    }

  // What a still's effect begins with: rates grow by single percents, hit points in larger numbers than the rest.
  for (auto* effect : tables.Rows<StillEffects>())
    for (int rarity = 1; rarity <= 5; rarity++) {
      const bool isRate = effect->IsRate();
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
  // By type, at level 1. Powers and effects are in hundredths of a percent.
  const BattleSkillLevelT types[] = {{},
                                     {.CoolTime = 10, .Power = 18000},  // fist
                                     {.CoolTime = 10, .Power = 17000},  // kick
                                     {.CoolTime = 12, .Power = 21000},  // throw
                                     {.CoolTime = 9, .Power = 16000},   // rush
                                     {.CoolTime = 14, .Power = 15000},  // burst
                                     {.CoolTime = 10, .Power = 16500},  // rise
                                     {.CoolTime = 24, .EffectTime = 15, .EffectAttack = 1200},
                                     {.CoolTime = 24, .EffectTime = 15, .EffectDefense = 1200},
                                     {.CoolTime = 24, .EffectTime = 15, .EffectCritical = 1200},
                                     {.CoolTime = 24, .EffectTime = 15, .EffectGuard = 1200},
                                     {.CoolTime = 24, .EffectTime = 15, .EffectHp = 1200},
                                     {.CoolTime = 30, .Power = 45000}};  // finisher
  for (auto* skill : tables.Rows<BattleSkills>())
    for (int level = 1; level <= 10; level++) {
      BattleSkillLevelT row = types[skill->BattleSkillTypeId()];
      row.Id = skill->Id() * 100 + level;
      row.BattleSkillId = skill->Id();
      row.Level = level;
      row.NextLevelExp = 50 * level * (level + 1);
      for (int* value :
           {&row.Power, &row.EffectHp, &row.EffectAttack, &row.EffectDefense, &row.EffectCritical, &row.EffectGuard})
        *value = *value / 100 * (92 + 8 * level);
      if (skill->AssetName()->str() == "shadow_rain") row.EffectTime = 3, row.IsEffectFreeze = 1;
      tables.Add(row);
    }
}

static void StoryQuests(Tables& tables) {
  // The battles of a chapter come again, harder, once the chapter is through.
  for (auto* episode : tables.Rows<QuestEpisodes>())
    for (int harder = 1; harder <= 2 && episode->Type() == 1; harder++) {
      QuestEpisodeT row;
      episode->UnPackTo(&row);
      const bool isFirst = row.No == 2;
      row.Id += 100 * harder;
      row.Difficulty += harder;
      row.No--;
      row.UnlockQuestEpisodeId = isFirst ? row.Id - 97 : row.Id - 1;
      row.EnemyLevel += 25 * harder;
      row.TotalPower = RecommendedPower(row.EnemyLevel);
      row.ActionPoint += 5 * harder;
      row.MaxNormalDropItemCount += harder;
      row.RareDropItemRate += 10 * harder;
      for (int* reward : {&row.PlayerExp, &row.CharacterExp, &row.Gold}) *reward *= 1 + harder;
      tables.Add(row);
    }

  for (auto* episode : tables.Rows<QuestEpisodes>()) {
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
    if (episode->Type() != 1) continue;
    reward(1, Currency, Gold, 1000 * difficulty);
    reward(2, Item, 101'010 + attribute, difficulty);
    reward(3, Item, 302'000 + attribute, 2 * difficulty);
    reward(99, Currency, Crystal, 10 * difficulty);

    const int notebook = (difficulty > 1 ? 101'010 : 101'000) + attribute, material = 801'001 + episode->No() % 4;
    int place = 0;
    for (int item : {notebook, 302'000 + attribute, 501'001, material, 304'001}) {
      place++;
      tables.Add(QuestDropItemT{.Id = episode->Id() * 10 + place,
                                .QuestEpisodeId = episode->Id(),
                                .CategoryId = Item,
                                .ReferenceId = item,
                                .NormalDropItemWeight = place < 5 ? 25 : 0,
                                .RareDropItemWeight = place < 5 ? 0 : 100,
                                .ItemCount = 1,
                                .Sequence = place});
    }
  }
}

static void DailyQuests_(Tables& tables) {
  const char* stages[] = {"alley", "harbor", "neon", "crossing"};
  // What each schedule is played for: the usual drop and the rare one.
  const int drops[][2] = {{},
                          {101'001, 201'001},
                          {101'002, 201'002},
                          {101'003, 201'003},
                          {501'001, 501'002},
                          {801'001, 801'004},
                          {1'001'001, 1'001'002},
                          {302'001, 303'001},
                          {101'001, 101'011},
                          {501'001, 1'401'001}};
  for (auto* schedule : tables.Rows<DailyQuestSchedules>())
    for (int difficulty = 1; difficulty <= 3; difficulty++) {
      const int id = schedule->Id() * 100 + difficulty, enemyLevel = 20 * difficulty - 15;
      const bool isForGold = schedule->SubCategory() == 9;
      tables.Add(DailyQuestT{.Id = id,
                             .DailyQuestScheduleId = schedule->Id(),
                             .Difficulty = difficulty,
                             .UnlockPlayerLevel = 15 * difficulty - 14,
                             .StageName = stages[schedule->Id() % 4],
                             .EnemyLevel = enemyLevel,
                             .TotalPower = RecommendedPower(enemyLevel),
                             .ActionPoint = 5 + 5 * difficulty,
                             .PlayerExp = 80 * difficulty,
                             .CharacterExp = 150 * difficulty,
                             .Gold = (isForGold ? 8000 : 500) * difficulty,
                             .QuestMissionId1 = 1,
                             .QuestMissionId2 = 2,
                             .QuestMissionId3 = 3,
                             .ClearLimitTime = 120,
                             .MaxNormalDropItemCount = 2 + difficulty,
                             .NormalDropItemRate = 80,
                             .MaxRareDropItemCount = 1,
                             .RareDropItemRate = 10 * difficulty,
                             .StageBgmCueId = 2001});
      for (int rare : {0, 1})
        tables.Add(DailyQuestDropItemT{.Id = id * 10 + rare,
                                       .DailyQuestId = id,
                                       .CategoryId = Item,
                                       .ReferenceId = drops[schedule->Id()][rare],
                                       .NormalDropItemWeight = rare ? 0 : 100,
                                       .RareDropItemWeight = rare ? 100 : 0,
                                       .ItemCount = 1,
                                       .Sequence = 1 + rare});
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

void AddComputedRows(Tables& tables) {
  Levels(tables);
  Parameters(tables);
  Skills(tables);
  StoryQuests(tables);
  DailyQuests_(tables);
}
