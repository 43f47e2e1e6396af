/*
 * Tests three parts of the battle rules without a battle scene: when spawns create enemies, how
 * the party gauges fill and empty, and when passive effects start. The spawn tests run scripts of
 * events through Play and compare its log with expected text. The gauge and effect tests share a
 * fixture that supplies constants and a global facts object, whose time and flags the tests set by
 * hand.
 */
#include <sstream>

#include "battle/battle_facts.h"
#include "battle/rules/buff_manager.h"
#include "battle/rules/party_model.h"
#include "battle/rules/spawn_model.h"
#include "common/constants/battle.h"
#include "datastore/data_store_test.h"
#include "framework/events.h"

namespace Velnor::Battle {
namespace {

using enum SpawnCondition;

// Sends each event of the script to all spawns of a wave; a number lets this many seconds pass. Returns the ids of the spawns that create
// enemies, by event: "scroll:12" if 1 and 2 do after "scroll". Ends with "waits" if a spawn still blocks the end of the wave, else "over".
std::string Play(const std::vector<SpawnData>& entries, const std::string& script) {
  // now collects the ids created during the current word, and log keeps the finished entries. The
  // callbacks below hold a reference to now, so it has to be cleared, not replaced, for each word.
  std::string log, now;
  std::vector<SpawnModel> spawns;
  for (auto& entry : entries) spawns.emplace_back(entry, [&](const EnemySpawn& enemy) { now += std::to_string(enemy.SpawnId); });
  auto All = [&](auto event) {
    for (auto& spawn : spawns) event(spawn);
  };
  std::istringstream words(script);
  for (std::string word; words >> word;) {
    now.clear();
    // Reads the number at the first digit: "alive2" gives 2 and "3" gives 3. For a word without
    // digits, min limits the position to the end of the word, and atoi of the empty rest gives 0.
    const int number = std::atoi(word.c_str() + std::min(word.find_first_of("0123456789"), word.size()));
    float seconds = 0;
    // Only a word that begins with a digit lets time pass; in "at5" the number is a position and
    // the seconds stay 0.
    if (std::isdigit(word[0])) seconds = number;
    if (word == "start") All([](auto& spawn) { spawn.OnActived(); });
    if (word == "scroll") All([](auto& spawn) { spawn.OnScrollStop(); });
    if (word == "finish") All([](auto& spawn) { spawn.OnTribeFinish(); });
    if (word.starts_with("dead")) All([=](auto& spawn) { spawn.OnDead(number, AttackType::Normal); });
    if (word.starts_with("skilled")) All([=](auto& spawn) { spawn.OnDead(number, AttackType::SpSkill); });
    if (word.starts_with("alive")) All([=](auto& spawn) { spawn.OnDecrease(number); });
    if (word.starts_with("at")) All([=](auto& spawn) { spawn.OnMoved(number); });
    // Runs after named events too, with 0 seconds, so that a spawn made ready by the event can act
    // within the same word.
    All([=](auto& spawn) { spawn.Update(seconds); });
    // Tells all spawns which ids have just appeared, which is what a delay after a target waits
    // for. The loop runs over a copy, because a callback may append to now meanwhile. Each
    // character is taken as one id, so the ids in these tests must be single digits.
    for (char id : std::string(now)) All([=](auto& spawn) { spawn.OnTargetSpawn(id - '0'); });
    if (!now.empty()) log += word + ":" + now + " ";
  }
  return log + (std::ranges::any_of(spawns, &SpawnModel::IsWaiting) ? "waits" : "over");
}

SpawnData Entry(int id, SpawnCondition condition, SpawnData more = {}) {
  more.Id = id;
  more.SpawnCondition = condition;
  // Exactly one enemy per spawn, so an id appears once in the log each time its spawn acts.
  more.EnemyIds = {1};
  return more;
}

TEST(SpawnTest, EnemiesAppearWhenTheirConditionIsMet) {
  const SpawnData now = Entry(1, None), arrived = Entry(1, ScrollStop);
  struct Case {
    const char* what;
    std::vector<SpawnData> entries;
    const char *script, *expected;
  };
  // In the third-time case, alive4 is above the limit of 3, alive3 and alive2 are the first and
  // second match, and alive1 is the third, which spawns. In the delay after a target, the first 5
  // seconds do not count, because enemy 2 only appears at at1; the 2 and 1 seconds after it make
  // up the 3. In the case until another enemy dies, dead1 is the spawn's own enemy and stops
  // nothing, while dead2 ends the repetition, so the final 9 seconds give no entry.
  const std::vector<Case> cases{
      {"at the start of the wave, and on arrival", {now, Entry(2, ScrollStop)}, "start scroll scroll", "start:1 scroll:2 over"},
      {"before the arrival", {now, Entry(2, ScrollStop)}, "start", "start:1 waits"},
      {"at a position", {Entry(1, Offset, {.Position = {5, 0}})}, "start scroll at4 at5 at6", "at5:1 over"},
      {"when few are left", {arrived, Entry(2, OrUnder, {.EnemyCount = 1})}, "scroll alive2 alive1 alive0", "scroll:1 alive1:2 over"},
      {"when the condition is met for the third time", {Entry(2, OrUnder, {.EnemyCount = 3, .ConditionCount = 3})},
       "scroll alive4 alive3 alive2 alive1", "alive1:2 over"},
      {"after any death", {arrived, Entry(2, Dead)}, "scroll dead1", "scroll:1 dead1:2 over"},
      {"after the death of its target", {arrived, Entry(2, Dead, {.TargetId = 3}), Entry(3, ScrollStop)}, "scroll dead1 dead3",
       "scroll:13 dead3:2 over"},
      {"after a delay", {Entry(1, Delay, {.DelaySec = 3})}, "scroll 2 1", "1:1 over"},
      {"a delay after its target has spawned", {Entry(1, Delay, {.TargetId = 2, .DelaySec = 3}), Entry(2, Offset, {.Position = {1, 0}})},
       "scroll 5 at1 2 1", "at1:2 1:1 over"},
      {"repeatedly, until another enemy dies", {Entry(1, Infinity, {.IntervalSec = 2}), Entry(2, ScrollStop)},
       "scroll 2 dead1 1 1 dead2 dead1 9", "scroll:2 2:1 1:1 over"},
      {"repeatedly, until defeated by a special skill", {arrived, Entry(2, TutorialInfinity, {.TargetId = 1, .IntervalSec = 1})},
       "scroll dead1 dead2 1 skilled2 9", "scroll:1 dead1:2 1:2 over"},
      {"repeatedly, until the team finisher", {arrived, Entry(2, TutorialTribeInfinity, {.EnemyCount = 1, .IntervalSec = 1}),
                                                     Entry(3, TutorialTribe)},
       "scroll alive1 dead2 1 finish dead2 9", "scroll:1 alive1:2 1:2 finish:3 over"},
      {"never, without blocking the end of the wave", {arrived, Entry(2, OrUnder, {.ConditionCount = 3})},
       "scroll dead1 alive0", "scroll:1 over"},
  };
  for (auto& one : cases) EXPECT_EQ(Play(one.entries, one.script), one.expected) << one.what;
}

TEST(SpawnTest, EnemiesSpawnedTogetherFormACircle) {
  std::vector<Vec3> places;
  SpawnModel spawn({.Position = {10, 0, 1}, .EnemyIds = {1, 1, 1}}, [&](auto& enemy) { places.push_back(enemy.Position); });
  spawn.OnActived();
  spawn.Update(0);
  // Three places 120 degrees apart at distance 1 around (10, 0, 0): cos 120° = -0.5 gives x = 9.5,
  // and sin 120° gives z = 0.866. The 1 in the position's z does not shift the circle.
  const Vec3 expected[] = {{11, 0, 0}, {9.5f, 0, 0.866f}, {9.5f, 0, -0.866f}};
  ASSERT_EQ(places.size(), 3u);
  for (int i = 0; i < 3; ++i) EXPECT_LT((places[i] - expected[i]).Length(), 0.001f) << i;
}

BattleFacts facts;

class GaugeTest : public DataStoreTest {
 protected:
  GaugeTest() {
    // facts outlives each test, so the time and flags of the previous one are cleared first.
    facts = {};
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return &facts; };
    std::vector<GameConstantT> rows;
    for (auto [key, value] : {std::pair("COMBO_SHOW_TIME", 6), {"TRIBE_GAUGE_ADD_PLAYER_ATTACK_HIT", 10},
                              {"TRIBE_GAUGE_ADD_ENEMY_ATTACK_DAMAGE", 3}, {"TRIBE_GAUGE_ADD_RETRY", 50},
                              {"TRIBE_GAUGE_ADD_ALL_DOWN_ONE", 10}, {"TRIBE_GAUGE_ADD_ALL_DOWN_TWO", 15},
                              {"TRIBE_GAUGE_ADD_ALL_DOWN_THREE", 20}})
      rows.push_back({.TextKey = key, .Value = std::to_string(value)});
    LoadRows<GameConstants>(rows);
    // Comes last, after the data provider and the constants are in place.
    party.Initialize();
  }
  ~GaugeTest() override { BattleServiceLocator::Destroy(); }
  // This initializer runs before the constructor body, so the model is created without constants
  // and only Initialize may rely on them.
  PartyModel& party = *Make<PartyModel>();
};

TEST_F(GaugeTest, FillAndEmpty) {
  party.OnFireTribeFinish.Subscribe([] { LogEvent("fires"); }).AddTo(party);
  party.AddTribeFinishValue(95);
  party.AddTribeFinishValue(-5);
  EXPECT_FALSE(party.FireTribeFinish());
  // The gauge was just short of 100; the 10 points for a player's hit fill it to exactly 100.
  party.AddTribeFinishValuePlayerHit();
  EXPECT_EQ(*party.TribeFinishValue, 100);
  // A full gauge alone is not enough: while isSkilled is set, firing is refused and the gauge
  // keeps its value. The single "fires" below shows that refused attempts send no event.
  facts.isSkilled = true;
  EXPECT_FALSE(party.FireTribeFinish());
  facts.isSkilled = false;
  EXPECT_TRUE(party.FireTribeFinish());
  EXPECT_EQ(*party.TribeFinishValue, 0);
  EXPECT_EQ(TakeEvents(), "fires");

  party.SetSpSkillStock(1, 3);
  // 1 + 5 would be 6, but the stock stops at its maximum of 3.
  party.AddStockSpSkill(5);
  EXPECT_EQ(*party.SpSkillStock, 3);

  // A combo lasts 6 seconds after its latest hit. The hit at 5.9 comes just in time and moves the
  // end to 11.9, so the count is still 2 at 11.8 and drops to 0 at 11.9.
  party.IncrementCombo();
  facts.time = 5.9f;
  Run(0);
  party.IncrementCombo();
  facts.time = 11.8f;
  Run(0);
  EXPECT_EQ(*party.ComboCount, 2);
  facts.time = 11.9f;
  Run(0);
  EXPECT_EQ(*party.ComboCount, 0);
}

TEST_F(GaugeTest, StillEffectsStartWhenTheirConditionIsMet) {
  using Type = MasterConst::BuffEffectConditionType;
  auto Still = [](Type type, int value1, int value2) {
    // The value is the condition type plus 1, so each started effect adds its own digit to the
    // text of Now: 1 for None, 2 for Hp, 3 for Start, 4 for BossAppearance, 5 for FirstDamage. The
    // digits stand in the order in which the effects started.
    return StillEffectParameter{{type, value1, value2}, {{.Category = MasterConst::BuffEffectCategory::Attack, .Value = type + 1}}};
  };
  const CharacterParameter fighter{.StillEffects = {Still(Type::None, 0, 0), Still(Type::Hp, 0, 50), Still(Type::Start, 30, 0),
                                                    Still(Type::BossAppearance, 0, 0), Still(Type::FirstDamage, 0, 0)}};
  auto &mine = *Make<BuffRateCalculater>(), &other = *Make<BuffRateCalculater>();
  auto Now = [](const BuffRateCalculater& buffs) {
    std::string values;
    for (auto& buff : *buffs.BuffList) values += std::to_string(buff->Parameter.Value);
    return values;
  };
  BuffManager manager;
  manager.AddPlayer(mine.object.Get(), fighter);
  // Adding a player starts nothing yet; its unconditional effect waits for FirePassiveEffect.
  EXPECT_EQ(Now(mine), "");
  manager.FirePassiveEffect(0);
  manager.FireTimeEffect(29.9f);
  EXPECT_EQ(Now(mine), "1");
  manager.AddEnemy(other.object.Get(), fighter, 31);  // an enemy's passive effects start immediately
  EXPECT_EQ(Now(other), "1");
  // Both fighters pass the 30 seconds of Start, although the enemy joined only at 31: the time of
  // the battle counts, not the time since joining. The second call at 32 must not start the effect
  // again.
  manager.FireTimeEffect(31);
  manager.FireTimeEffect(32);
  EXPECT_EQ(Now(mine) + " " + Now(other), "13 13");
  manager.FireHitpointEffect(other.object.Get(), 0.51f, 33);  // starts the FirstDamage effects; the Hp effects need 50 % or less
  EXPECT_EQ(Now(mine) + " " + Now(other), "135 135");
  // After removal the enemy gets nothing new: neither the 50 % health nor the wave effect changes
  // its 135, while the player gains the 4.
  manager.Remove(other.object.Get());  // dead
  manager.FireHitpointEffect(other.object.Get(), 0.5f, 34);
  manager.FireWaveEffect(35);
  EXPECT_EQ(Now(mine) + " " + Now(other), "1354 135");
  manager.FireHitpointEffect(mine.object.Get(), 0.5f, 36);
  EXPECT_EQ(Now(mine), "13542");
}

}  // namespace
}  // namespace Velnor::Battle
