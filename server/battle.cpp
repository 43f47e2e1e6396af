/*
 * Works out what a quest battle costs, yields and is rated. Begin takes the stamina and puts the
 * drops into a Play before the fight; afterwards the client's result is checked, compared with the
 * quest's missions and ranked, and Earn and Grant pay out. Skip pays, earns and draws in one
 * request, without a Play. The effects of the player's VIP level change the draws, the earnings
 * and the number of free skips.
 */
#include "battle.h"

#include "battle/stage/stage_data.h"
#include "common/constants/missions.h"
#include "common/constants/reasons.h"
#include "common/constants/vip.h"
#include "datastore/parameter_calculator.h"
#include "datastore/vip_effect_data_store.h"
#include "datastore/vip_effects.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/vip.h"

using namespace MasterData;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Velnor::Constants::GetInt;

namespace Battles {

using Vip = AppConst::VipEffectType;

int VipTotal(const Player& player, int type) {
  return Velnor::VipLevelEffectsExtensions::GetTotal(player.User().VipLevel, type);
}
static int AtGainRate(const Player& player, int type, int amount) {
  return Velnor::Model::AtRate(Velnor::VipLevelEffectsExtensions::ToGainRate(VipTotal(player, type)), amount);
}

// Follows the order of the deck's slots and passes over those that match no character. The
// pointers lead into UserCharacters and hold until that list changes.
Members FindMembers(Player& player, int deckId) {
  auto& decks = player.Holdings->UserDecks;
  const auto deck = std::ranges::find(decks, deckId, &UserDeck::Id);
  Require(deck != decks.end(), AppResultCode::UserDeckNotFound);
  Members members;
  for (const int64_t id : {deck->UserCharacterId1, deck->UserCharacterId2, deck->UserCharacterId3, deck->UserCharacterId4})
    for (auto& one : player.Holdings->UserCharacters)
      if (one.Id == id) members.push_back(&one);
  Require(!members.empty(), AppResultCode::UserDeckNotFound);
  return members;
}

// Save empties player.Play, so sending the same result again ends here with
// UserTransactionNotFound.
Play& FindPlay(Player& player, int64_t id, int type) {
  Require(player.Play && player.Play->Id == id, AppResultCode::UserTransactionNotFound);
  Require(player.Play->Type == type, AppResultCode::InvalidUserTransaction);
  return *player.Play;
}

// ---------------------------------------------------------------- drops

struct Drawn {
  List<CommonItem> items = std::vector<CommonItem>();
  int normal = 0, rare = 0;
};

// Each try must first pass the chance, then picks a drop by weight. With a rate of 30, the numbers
// 0 to 29 pass. A try for which DrawByWeight finds nothing isn't counted. Returns the hits of this
// call, while `drawn` may already hold other items.
static int Draw(const Battle& battle, int count, int rate, int Battle::Drop::*weight, List<CommonItem>& drawn) {
  int hits = 0;
  while (count-- > 0) {
    if (Engine::Random::Range(0, 100) >= rate) continue;
    const auto drop = DrawByWeight(battle.drops, weight);
    if (drop == battle.drops.end()) continue;
    drawn.push_back(drop->item);
    ++hits;
  }
  return hits;
}

static Drawn Draw(const Player& player, const Battle& battle) {
  Drawn drawn;
  // VIP levels add tries for normal drops, but raise the chance of rare ones. Both kinds share one
  // list, normal items first; the two counts tell them apart.
  drawn.normal = Draw(battle, battle.normalDraws + VipTotal(player, Vip::QuestDropItemCountUp), battle.normalRate,
                      &Battle::Drop::normalWeight, drawn.items);
  drawn.rare = Draw(battle, battle.rareDraws, AtGainRate(player, Vip::QuestRareDropRateUp, battle.rareRate),
                    &Battle::Drop::rareWeight, drawn.items);
  return drawn;
}

Play Begin(Player& player, const Battle& battle) {
  player.PayActionPoints(battle.actionPoint);
  const Drawn drawn = Draw(player, battle);
  // The drops are fixed now, so the result of the battle can't influence them. DeckId isn't set
  // here; Start fills it in.
  return {.Id = ++player.LastId,
          .Type = battle.type,
          .QuestId = battle.id,
          .NormalDropItemCount = drawn.normal,
          .RareDropItemCount = drawn.rare,
          .Drops = drawn.items,
          .StartedAt = DateTime::Now()};
}

// ---------------------------------------------------------------- result and rewards

void Check(const QuestBattleResult& result, const Battle& battle, const Members& members) {
  const auto isNegative = [](int value) { return value < 0; };
  const std::array counts{result.StageClearTime, result.UniqueSkillCount, result.SkillCount, result.SkillKillCount};
  // A time equal to the limit passes: with a limit of 180, 180 is accepted and 181 refused. There
  // may be fewer hit point entries than members; FindMissions treats the missing ones as fallen.
  Require((result.StageClearState == 0 || result.StageClearState == 1) && result.StageClearTime <= battle.timeLimit &&
              result.CharacterRestHps.size() <= members.size() && std::ranges::none_of(result.CharacterRestHps, isNegative) &&
              std::ranges::none_of(counts, isNegative),
          AppResultCode::InvalidQuestBattleResult);
}

Missions FindMissions(const Battle& battle, const QuestBattleResult& result, const Members& members, const Play& play) {
  enum { NobodyFell = 1, Fast, SkillKills, SpecialSkills, NoContinue };
  const auto isClear = [&](int id) {
    // Id 0 stands for no mission and counts as not cleared. Other ids must have a row in
    // QuestMissions.
    if (!id) return false;
    const auto mission = Get<QuestMissions>().ListByKey(id);
    switch (mission->Category) {
      case NobodyFell:
        return std::ranges::count_if(result.CharacterRestHps, [](int hp) { return hp > 0; }) == std::ssize(members);
      // StageClearTime is what remains, so the difference is the time used: a limit of 180 with
      // 130 left makes 50 seconds, which clears a mission with the value 60.
      case Fast: return battle.timeLimit - result.StageClearTime <= mission->Value;
      case SkillKills: return result.SkillKillCount >= mission->Value;
      case SpecialSkills: return result.UniqueSkillCount >= mission->Value;
      case NoContinue: return play.ContinueCount == 0;
    }
    return false;
  };
  return {isClear(battle.missions[0]), isClear(battle.missions[1]), isClear(battle.missions[2])};
}

// Average of two ranks: one for the remaining hit points, one for the remaining time. 1 is the best.
int FindClearRank(const Battle& battle, const QuestBattleResult& result, const Members& members) {
  using Velnor::Model::Character::ParameterCalculator::CalcCharacterParameter;
  int64_t hp = 0, maxHp = 0;
  for (int one : result.CharacterRestHps) hp += one;
  for (auto* one : members)
    maxHp += CalcCharacterParameter(Velnor::MasterCharacterId(one->CharacterId), one->Rarity, one->Level, one->Rank).Hp;
  // Returns the best rank whose minimum percentage is reached. `least`: column of quest_clear_ranks with that percentage.
  const auto rank = [](int QuestClearRankT::*least, int64_t part, int64_t whole) {
    // The first row that fits wins, so the table must list the best rank first. Multiplying
    // instead of dividing avoids rounding: 449 of 1000 hit points miss a minimum of 45 percent.
    for (auto& row : Get<QuestClearRanks>())
      if (part * 100 >= whole * (row.*least)) return row.Rank;
    return Get<QuestClearRanks>().ListLength();
  };
  // The division rounds towards the better rank: 1 and 2 give 1.
  return (rank(&QuestClearRankT::RestHpRate, hp, maxHp) +
          rank(&QuestClearRankT::RestTimeRate, result.StageClearTime, battle.timeLimit)) / 2;  // StageClearTime: remaining seconds
}

void Reward(Player& player, const Battle& battle, int mission) {
  for (auto& reward : battle.rewards)
    if (reward.mission == mission)
      player.GrantOrSend(reward.item.CategoryId, reward.item.ReferenceId, reward.item.ItemCount, AppConst::ReasonIds::ReasonIdQuest);
}

// Number of enemies on a stage. A victory defeats all of them.
static int CountEnemies(const std::string& stage) {
  int count = 0;
  for (auto& wave : Velnor::Battle::ReadStage(stage))
    for (auto& spawn : wave.Spawns) count += static_cast<int>(spawn.EnemyIds.size());
  return count;
}

void Earn(Player& player, const Battle& battle, const Members& members, int times, int expRate, int goldRate) {
  using Deed = AppConst::MissionSubCategory;
  // A new quest type needs an entry here, or deeds.at below throws std::out_of_range.
  static const std::map<int, int> deeds{{Type::QuestStory, Deed::MainStoryBattleClear}, {Type::DailyQuestStory, Deed::DailyBattleClear},
                                        {Type::AdventQuestStory, Deed::AdventClear}, {Type::EventQuestStory, Deed::EventBattleClear}};
  const auto share = [&](Vip effect, int amount, int rate) {
    // Divides once, for all runs together, to lose less to rounding: 55 at a rate of 50 for 3 runs
    // gives 8250 / 100 = 82, while rounding each run would give 81. The product is 64 bits wide to
    // leave room for many runs.
    return static_cast<int>(int64_t{AtGainRate(player, effect, amount)} * rate * times / 100);
  };
  // The rate is fixed at 100, so a skip lowers at most the gold and the characters' experience.
  player.AddExp(share(Vip::QuestPlayerExpUp, battle.playerExp, 100));
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Gold, share(Vip::QuestGoldUp, battle.gold, goldRate));
  // Each member gets the whole amount; it isn't divided among them.
  for (auto* one : members) AddExp(*one, share(Vip::QuestCharacterExpUp, battle.characterExp, expRate));
  if (members.empty()) return;
  player.Do(deeds.at(battle.type), battle.id, times);
  player.Do(Deed::EnemyKnockDown, 0, times * CountEnemies(battle.stage));
}

void Grant(Player& player, const List<CommonItem>& items) {
  for (auto& item : items) player.GrantOrSend(item.CategoryId, item.ReferenceId, item.ItemCount, AppConst::ReasonIds::ReasonIdQuest);
}

// ---------------------------------------------------------------- skipping

static int PayFreeSkips(Player& player, int count) {
  const int free = VipTotal(player, Vip::QuestFreeSkipCountUp);
  if (!free) return 0;
  // The first row with this effect, whatever its VIP level, is the key of the player's record, so
  // the day's count carries over when the level rises.
  const auto row = std::ranges::find(Get<VipLevelEffects>(), int{Vip::QuestFreeSkipCountUp}, &VipLevelEffectT::Type);
  auto& effects = player.Holdings->UserVipEffects;
  auto used = std::ranges::find(effects, row->Id, &UserVipEffect::VipLevelEffectId);
  if (used == effects.end()) {
    const int id = static_cast<int>(++player.LastId);
    used = effects.insert(used, {.Id = id, .UserId = player.User().UserId, .VipLevelEffectId = row->Id});
  }
  if (used->UsedAt && used->UsedAt->Date() != DateTime::Today()) used->Count = 0;
  // With 5 free skips, 3 of them used and 10 requested, 2 are free. The count must have been reset
  // for a new day before this.
  const int paid = std::clamp(free - used->Count, 0, count);
  used->Count += paid;
  used->UsedAt = DateTime::Now();
  return paid;
}

List<List<CommonItem>> Skip(Player& player, const Battle& battle, int deckId, int count, int actionPoint, int ticketCategory) {
  constexpr int most = 999;
  Require(count > 0 && count <= most, AppResultCode::InvalidArgument);
  // Rounds down: 3 skips of 5 stamina at a rate of 50 cost 7, unless the minimum below is higher.
  const int64_t cost = int64_t{count} * battle.actionPoint * GetInt("QUEST_SKIP_ACTION_POINT_RATE") / 100;
  Require(actionPoint == std::max<int64_t>(AppConst::QuestPlayMinActionPoint, cost), AppResultCode::QuestSkipActionPointError);
  const Members members = FindMembers(player, deckId);
  // Runs that free skips don't cover cost tickets: 4 such runs with a Value of 2 take 8.
  if (const int tickets = count - PayFreeSkips(player, count)) {
    const auto ticket = std::ranges::find(Get<Items>(), ticketCategory, &ItemT::Category);
    player.Pay(AppConst::Category::Item, ticket->Id, tickets * ticket->Value);
  }
  player.PayActionPoints(actionPoint);
  Earn(player, battle, members, count, GetInt("QUEST_SKIP_CHARACTER_EXP_RATE"), GetInt("QUEST_SKIP_GOLD_RATE"));
  List<List<CommonItem>> drops;
  // Each run draws for itself, and one without drops still adds an empty list, so drops[i] belongs
  // to run i.
  for (int i = 0; i < count; ++i) {
    drops.push_back(Draw(player, battle).items);
    Grant(player, drops.back());
  }
  return drops;
}

}  // namespace Battles
