/*
 * Checks the damage formulas against numbers worked out by hand. The fixture loads fixed balancing
 * constants and makes two buff calculators, one for the attacker and one for the defender. The
 * first tests look at the calculators alone: how buffs change a value, whom they reach and when
 * they end. The later ones pass fighters together with their calculators to the damage functions
 * and compare the results.
 */
#include "battle/rules/damage.h"

#include "common/constants/battle.h"
#include "common/constants/characters.h"
#include "datastore/data_store_test.h"
#include "framework/events.h"

namespace Velnor::Battle {
namespace {

using Category = MasterConst::BuffEffectCategory;
using Target = MasterConst::BuffEffectTarget;
using Kind = MasterConst::Attribute;
using namespace BattleDamageCalculation;

class DamageTest : public DataStoreTest {
 protected:
  // The rates are percentages: 150 multiplies by 1.5. The expected damages are exact, so the
  // random rate has to be 100 for each hit, with 101 as the excluded upper bound.
  DamageTest() {
    // Without random factors and minimum probabilities, unless a test sets them.
    SetTunables({{"BATTLE_MIN_DAMAGE", 1}, {"BATTLE_MIN_CRITICAL_PROBABILITY", 0}, {"BATTLE_MIN_GUARD_PROBABILITY", 0},
                 {"BATTLE_ATTACK_DEFENSE_RATIO", 6}, {"BATTLE_ADVANTAGE_ATTRIBUTE_RATE", 150},
                 {"BATTLE_DISADVANTAGE_ATTRIBUTE_RATE", 50}, {"BATTLE_CRITICAL_RATE", 150}, {"BATTLE_GUARD_RATE", 50},
                 {"BATTLE_CHARA_GUARD_RATE", 80}, {"BATTLE_DAMAGE_RANDOM_RATE_MIN", 100}, {"BATTLE_DAMAGE_RANDOM_RATE_MAX", 101},
                 {"TRIVE_FINISH_BASE_POWER_RATE", 500}, {"BATTLE_BUFF_REGENERATION_TIME", 3}});
    SetConstValues(false);
  }
  static void SetTunables(const std::vector<std::pair<const char*, int>>& tunables) {
    std::vector<GameConstantT> rows;
    for (auto& [key, value] : tunables) rows.push_back({.TextKey = key, .Value = std::to_string(value)});
    LoadRows<GameConstants>(rows);
  }
  static BuffPointer Buff(const BuffEffectParameter& effect, const BuffEffectCondition& condition = {}) {
    return std::make_shared<BuffEffect>(condition, effect);
  }

  // Each calculator sits on an object of its own, since buff events name the object they are meant
  // for.
  BuffRateCalculater& buffs = *Make<BuffRateCalculater>("attacker");
  BuffRateCalculater& defenderBuffs = *Make<BuffRateCalculater>("defender");
};

// Rates are in hundredths of a percent, so 1000 means 10 %. Rates of several buffs are added
// before they are applied: 1000 * (1 + 0.10 + 0.05) = 1150, where multiplying them one by one
// would give 1155. The result may be negative, as 100 - 150 = -50 shows; the minimum damage is not
// applied here. A buff with a target counts only if the facts of the hit match it.
TEST_F(DamageTest, BuffsChangeTheAttackValue) {
  struct Case {
    std::vector<BuffEffectParameter> effects;
    int value, expected;
    MatchParameter hit;
  };
  const std::vector<Case> cases{
      {{{.Category = Category::Attack, .IsRate = true, .Value = 1000}, {.Category = Category::Attack, .IsRate = true, .Value = 500}},
       1000, 1150, {}},
      {{{.Category = Category::Attack, .IsRate = true, .Value = 333}}, 99, 102, {}},
      {{{.Category = Category::Attack, .Value = -150}}, 100, -50, {}},
      {{{.Category = Category::Defense, .Value = 50}}, 100, 100, {}},
      {{{.Category = Category::Attack, .Probability = 0, .Value = 50}}, 100, 100, {}},
      {{{.Category = Category::Attack, .Target = Target::Boss, .Value = 50}}, 100, 100, {}},
      {{{.Category = Category::Attack, .Target = Target::Boss, .Value = 50}}, 100, 150, {.IsBoss = true}},
      {{{.Category = Category::Attack, .Target = Target::Team, .TargetId = 3, .Value = 50}}, 100, 150, {.TeamId = 3}},
      {{{.Category = Category::Attack, .Target = Target::Ground, .Value = 50}}, 100, 100, {.IsAerial = true}},
      {{{.Category = Category::Attack, .Target = Target::PunchKick, .Value = 50}}, 100, 100, {.PartType = PartType::Weapon}},
      {{{.Category = Category::Attack, .Target = Target::SpSkill, .Value = 50}}, 100, 150, {.AttackType = AttackType::SpSkill}},
      {{{.Category = Category::Attack, .Target = Target::AdvantageAttribute, .Value = 50}}, 100, 150, {.IsAdvantageAttribute = true}},
  };
  for (auto& one : cases) {
    // The cases share one calculator, so the buffs of the case before must go first.
    buffs.ClearAll();
    for (auto& effect : one.effects) buffs.BuffList.Add(Buff(effect));
    EXPECT_EQ(buffs.CalcAttack(one.value, one.hit), one.expected) << "case " << &one - cases.data();
  }
  buffs.ClearAll();
  buffs.BuffList.Add(Buff({.Category = Category::CriticalProbability, .IsRate = true, .Value = 1000}));
  buffs.BuffList.Add(Buff({.Category = Category::CriticalProbability, .Value = 3}));
  // For a probability, a rate adds percentage points and doesn't scale the base: 5 + 10 + 3 = 18.
  EXPECT_FLOAT_EQ(buffs.CalcCriticalProbability(5, {}), 18);
}

TEST_F(DamageTest, BuffsApplyToOneFighterAndExpire) {
  const BuffEffectCondition fiveSeconds{.HasTimeLimit = true, .EffectTime = 5};
  const auto healing = Buff({.Category = Category::Regeneration, .IsRate = true, .Value = 500}, fiveSeconds);
  healing->SetBuffStartTime(10.5f);
  const std::vector both{healing, Buff({.Category = Category::Regeneration, .Value = 7})};
  // The event goes to all handlers together with the id of the receiver, so the calculator of the
  // defender gets it too and has to ignore it.
  Events::Execute<ICharacterBuffHandler>([&](auto& handler) { handler.OnAddBuffArray(buffs.object.Get(), both); });
  EXPECT_EQ(buffs.BuffList->size(), 2u);
  EXPECT_TRUE(defenderBuffs.BuffList->empty());

  // The rate of 500 is 5 % of 2000, which is 100. Each buff then waits 3 s on its own: the first
  // has healed at 10.5 and the second at 10.6, so neither is ready at 13.4, and the first is ready
  // again at 13.5.
  EXPECT_EQ(buffs.CalcRegeneration(2000, 10.5f), 100);  // only one buff heals at a time
  EXPECT_EQ(buffs.CalcRegeneration(2000, 10.6f), 7);
  EXPECT_EQ(buffs.CalcRegeneration(2000, 13.4f), 0);
  EXPECT_EQ(buffs.CalcRegeneration(2000, 13.5f), 100);

  // The limited buff ends at 10.5 + 5 = 15.5, so it is still there at 15 and gone at 16. The other
  // one has no time limit and stays.
  buffs.CheckBuffLimit(15);
  EXPECT_EQ(buffs.BuffList->size(), 2u);
  buffs.CheckBuffLimit(16);
  EXPECT_EQ(*buffs.BuffList, std::vector{both[1]});
}

TEST_F(DamageTest, CalculatesTheDamageOfAHit) {
  struct Case {
    const char* what;
    CharacterParameter attacker, defender;
    AttackType type;
    bool isDown;
    DamageData expected;
  };
  // Critical or Guard of 100 makes that outcome certain, and 0 rules it out, so no case depends on
  // chance. IsGuards lists the kinds of attacks a fighter blocks; the hits below are all Heavy.
  const CharacterParameter strong{.Attack = 1000}, sure{.Attack = 1000, .Critical = 100};
  const CharacterParameter solid{.Defense = 600}, guarding{.Defense = 600, .Guard = 100},
      blocking{.Defense = 600, .IsGuards = {{GuardType::Heavy, true}}},
      both{.Defense = 600, .Guard = 100, .IsGuards = {{GuardType::Heavy, true}}};
  // Takes the fighter by value, so the shared constants above keep their attribute.
  auto With = [](CharacterParameter fighter, Kind attribute) {
    fighter.Attribute = attribute;
    return fighter;
  };
  using enum AttackType;
  // The base is 1000 - 600 / 6 = 900. A guard leaves 50 % (450), a block takes away 80 % (180),
  // and both together leave 90. A critical hit skips the subtraction: 1000 * 1.5 = 1500, and 300
  // if blocked. The attribute turns 900 into 1350 or 450.
  const std::vector<Case> cases{
      {"a sixth of the defense is subtracted", strong, solid, Normal, false, {.Damage = 900}},
      {"critical hits ignore the defense", sure, solid, Normal, false, {.Damage = 1500, .IsCritical = true}},
      {"guarding halves the damage", strong, guarding, Normal, false, {.Damage = 450, .IsGuard = true}},
      {"blocking removes four fifths", strong, blocking, Normal, false, {.Damage = 180, .IsGuard = true}},
      {"guard and block multiply", strong, both, Normal, false, {.Damage = 90, .IsGuard = true}},
      {"no block on the ground", strong, blocking, Normal, true, {.Damage = 900}},
      {"critical hit, blocked", sure, blocking, Normal, false, {.Damage = 300, .IsCritical = true, .IsGuard = true}},
      {"skills can be guarded, not blocked", strong, both, Skill, false, {.Damage = 450, .IsGuard = true}},
      {"special skills can't be guarded or blocked", strong, both, SpSkill, false, {.Damage = 900}},
      {"minimum damage", {.Attack = 10}, {.Defense = 6000}, Normal, false, {.Damage = 1}},
      {"attribute advantage", With(strong, Kind::Spirit), With(solid, Kind::Technique), Normal, false,
       {.Damage = 1350, .IsWeak = true}},
      {"attribute disadvantage", With(strong, Kind::Spirit), With(solid, Kind::Physical), Normal, false,
       {.Damage = 450, .IsRegist = true}},
      {"generic attribute", With(strong, Kind::Generic), With(solid, Kind::Spirit), Normal, false, {.Damage = 900}},
  };
  for (auto& one : cases) {
    DamageData expected = one.expected;
    // The result also carries the type of the attack, which the table gives just once per case.
    expected.AttackType = one.type;
    EXPECT_EQ(CalculateDamage({one.attacker, buffs}, {one.defender, defenderBuffs, false, false, one.isDown},
                              {.DamageRate = 100, .AttackType = one.type}, PartType::Hand, GuardType::Heavy, 100),
              expected)
        << one.what;
  }
}

TEST_F(DamageTest, FinisherUsesThePowerOfTheWholeTeam) {
  const CharacterParameter one{.Attack = 100}, other{.Attack = 300};
  buffs.BuffList.Add(Buff({.Category = Category::DamageRate, .Value = 1000}));  // doesn't apply to finishers
  buffs.BuffList.Add(Buff({.Category = Category::DamageRate, .Target = Target::TraibeFinish, .IsRate = true, .Value = 1000}));
  // The team has 400 attack for 2 fighters, so 200 on average. Times 500 % and 150 % this is 1500,
  // and the finisher buff adds 10 %. An empty team with a count of 0 still gets the minimum damage
  // of 1.
  EXPECT_EQ(CalculateTribeDamage({one, buffs}, {&one, &other}, 150, 2).Damage, 1650);
  EXPECT_EQ(CalculateTribeDamage({one, buffs}, {}, 150, 0).Damage, 1);
}

}  // namespace
}  // namespace Velnor::Battle
