/*
 * Tests the fighters on two levels. Tables of facts go straight into Judge and JudgeDeath, which
 * decide about a hit without any scene. The Battlefield fixture then lets real characters act: it
 * creates them, passes their hits on to the opponents and runs engine frames until a state is
 * reached or a time limit ends the wait. The fixture is also the battle data provider, so its time
 * is the battle time. One more test covers the fitting of the interface to other screen shapes.
 */
#include <gtest/gtest.h>

#include "battle/battle_facts.h"
#include "battle/characters/battle_skelar_view.h"
#include "battle/characters/character_presenter.h"
#include "battle/characters/enemy_presenter.h"
#include "common/constants/battle.h"
#include "engine/base/random.h"
#include "engine/core/frame.h"
#include "framework/events.h"

using namespace Velnor::Battle;
using Orsik::Events;

TEST(HitVerdict, DecidesWhetherAndHowAHitLands) {
  using enum HitMove;
  // A plain hit that lands. Each case changes a copy of it, so that a different verdict can only
  // come from the changed facts.
  const HitFacts normalHit{.Damage = DamageType::Upper, .ForceX = 1};
  const auto with = [&](auto change) {
    HitFacts facts = normalHit;
    change(facts);
    return facts;
  };
  const auto guards = [](HitFacts& hit, GuardType type) { hit.Guards[static_cast<int>(type)] = true; };
  // The table also fixes which rule wins. Holding the target or having just released it counts
  // more than the range, a grab and a special skill go through hyper armor, and a block works
  // neither from behind nor against a skill. Hyper armor prevents the movement, but the result is
  // still a hit.
  const struct {
    const char* what;
    HitFacts hit;
    HitResult result;
    HitMove move = Stays;
    bool isGuarded = false, isArmored = false;
  } cases[] = {
      {"normal hit", normalHit, HitResult::Hit, KnockedBack},
      {"no force", with([](auto& hit) { hit.ForceX = 0; }), HitResult::Hit, Stays},
      {"out of range", with([](auto& hit) { hit.IsInRange = false; }), HitResult::Ignored},
      {"invulnerable target", with([](auto& hit) { hit.IsIgnoring = true; }), HitResult::Ignored},
      {"dead target", with([](auto& hit) { hit.IsAlive = false; }), HitResult::Ignored},
      {"target that has just been killed", with([](auto& hit) { hit.IsAlive = false, hit.IsZombie = true; }), HitResult::Hit, KnockedBack},
      {"target on the ground", with([](auto& hit) { hit.IsDown = true; }), HitResult::Ignored},
      {"down attack on a target on the ground", with([](auto& hit) { hit.IsDown = hit.IsDownAttack = true; }), HitResult::Hit, KnockedBack},
      {"the attacker holds another fighter", with([](auto& hit) { hit.HoldsAnother = true; }), HitResult::Ignored},
      {"held target, out of range", with([](auto& hit) { hit.HoldsTarget = true, hit.IsInRange = false; }), HitResult::Hit, Stays},
      {"released target, out of range", with([](auto& hit) { hit.State = State::Release, hit.IsInRange = false; }),
       HitResult::Hit, KnockedBack},
      {"thrown target", with([](auto& hit) { hit.State = State::Throw; }), HitResult::Carried},
      {"blow", with([](auto& hit) { hit.Damage = DamageType::Blow; }), HitResult::Hit, Blown},
      {"launch", with([](auto& hit) { hit.Damage = DamageType::Launch; }), HitResult::Hit, Blown},
      {"launch of a target in the air", with([](auto& hit) { hit.Damage = DamageType::Launch, hit.IsAerial = true; }),
       HitResult::Hit, KnockedBack},
      {"launch in the air, by an attacker who has jumped too",
       with([](auto& hit) { hit.Damage = DamageType::Launch, hit.IsAerial = hit.IsAttackerJump = true; }), HitResult::Hit, Blown},
      {"launch while another target is in the air",
       with([](auto& hit) { hit.Damage = DamageType::Launch, hit.IsChaseLaunch = hit.JugglesAnother = true; }), HitResult::Ignored},
      {"blocked", with([&](auto& hit) { guards(hit, GuardType::Normal); }), HitResult::Hit, KnockedBack, true},
      {"block from behind", with([&](auto& hit) { guards(hit, GuardType::Normal), hit.IsBehind = true; }), HitResult::Hit, KnockedBack},
      {"block against a skill", with([&](auto& hit) { guards(hit, GuardType::Normal), hit.Attack = AttackType::Skill; }),
       HitResult::Hit, KnockedBack},
      {"target that blocks other kinds of attacks", with([&](auto& hit) { guards(hit, GuardType::Heavy); }), HitResult::Hit, KnockedBack},
      {"grab", with([](auto& hit) { hit.IsHold = true; }), HitResult::Hit, Grabbed},
      {"blocked grab", with([&](auto& hit) { hit.IsHold = true, guards(hit, GuardType::Throw); }),
       HitResult::Hit, KnockedBack, true},
      {"hyper armor", with([](auto& hit) { hit.HasHyperArmor = true; }), HitResult::Hit, Stays, false, true},
      {"hyper armor against a special skill", with([](auto& hit) { hit.HasHyperArmor = true, hit.Attack = AttackType::SpSkill; }),
       HitResult::Hit, KnockedBack},
      {"hyper armor against a grab", with([](auto& hit) { hit.HasHyperArmor = hit.IsHold = true; }), HitResult::Hit, Grabbed},
  };
  for (auto& [what, hit, result, move, isGuarded, isArmored] : cases) {
    const Verdict verdict = Judge(hit);
    EXPECT_EQ(verdict.Result, result) << what;
    EXPECT_EQ(verdict.Move, move) << what;
    EXPECT_EQ(verdict.IsGuarded, isGuarded) << what;
    EXPECT_EQ(verdict.IsArmored, isArmored) << what;
  }
}

// The death depends on the facts, on the verdict about the same hit and on whether the next hit of
// the attack would still reach the target. Such a target is caught instead of flying off after a
// blow, but not after a launch that the attacker can follow.
TEST(HitVerdict, DecidesTheDeathAnimation) {
  const struct {
    const char* what;
    HitFacts hit;
    bool isCaughtByNext;
    Death death;
  } cases[] = {
      {"normal hit", {.Damage = DamageType::Upper}, false, Death::Falls},
      {"blow", {.Damage = DamageType::Blow}, false, Death::Flies},
      {"blow, and the next hit is in range", {.Damage = DamageType::Blow}, true, Death::Caught},
      {"launch that the attacker can follow", {.Damage = DamageType::Launch, .IsChaseLaunch = true}, true, Death::Flies},
      {"launch", {.Damage = DamageType::Launch}, false, Death::Caught},
      {"boss", {.Damage = DamageType::Upper, .IsBoss = true}, true, Death::FliesAsBoss},
      {"boss, defeated by a skill", {.Damage = DamageType::Upper, .IsAttackerUsingSkill = true, .IsBoss = true}, false, Death::Falls},
  };
  for (auto& [what, hit, isCaught, death] : cases) EXPECT_EQ(JudgeDeath(hit, Judge(hit), isCaught), death) << what;
}

TEST(AspectFitter, FitsIntoTheCenterOfOtherScreens) {
  // The area keeps a ratio of 16:9. A screen of 2160 x 1080 has room for a width of 1920, which
  // leaves 120 on each side, or 0.05556 of the width. At 1024 x 768 the height is 576, with 96
  // above and below, or 0.125.
  const struct {
    int width, height;
    Vec2 min, max;
  } cases[] = {{2160, 1080, {0.05556f, 0}, {0.94444f, 1}}, {1024, 768, {0, 0.125f}, {1, 0.875f}}, {1600, 900, {0, 0}, {1, 1}}};
  for (auto& [width, height, min, max] : cases) {
    Engine::graphics->Resize(width, height);
    Object& panel = Object::Create("panel", nullptr);
    auto& fitter = panel.Add<BattleUIAspectScaleFitter>();
    fitter.rectTransform = &panel;
    // Called by hand, as no frame runs here. The new screen size has to be set before.
    fitter.OnCreate();
    EXPECT_NEAR((panel.transform.anchorMin - min).Length(), 0, 1e-4f) << width;
    EXPECT_NEAR((panel.transform.anchorMax - max).Length(), 0, 1e-4f) << width;
    panel.Destroy();
  }
  // The graphics object is shared by all tests, so the size of the last case must not stay.
  Engine::graphics->Resize(1334, 750);
  Engine::Destroyable::DestroyMarked();
}

namespace {

// Battlefield without rendering.
struct Battlefield : testing::Test, BattleFacts {
  // The generator takes root and search, so both have to be declared before it: members are
  // initialized in the order of their declaration.
  Battlefield() : root(Object::CreateRoot("battlefield")), generator(root, search) {
    // The provider lambda captures nothing and reaches the current fixture through this static
    // pointer.
    battlefield = this;
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return battlefield; };
    // With a fixed seed, random decisions are the same in each run.
    Engine::Random::Seed(1);
    BattleAvatar::hasFigures = false;
    root.SetActive(true);
    // Set once, while party is still empty. AddMember and the tests later change this same vector
    // in place.
    search.SetPlayerModels(party);
    search.SetEnemyModels(generator.AllModels());
  }
  ~Battlefield() override {
    BattleServiceLocator::Destroy();
    // A static switch, so it has to be turned on again for the tests that follow.
    BattleAvatar::hasFigures = true;
    root.Destroy();
    Engine::Destroyable::DestroyMarked();
  }

  // Critical and Guard are 0, so the damage doesn't depend on luck, and the skills are emptied, so
  // a fighter has just those that a test gives it. The second argument selects the list of
  // actions; the opponents in these tests use "shadow".
  static CharacterParameter Person(const std::string& name, const std::string& actions = "normal") {
    CharacterParameter person = CharacterParameter::CreateDummy();
    person.HP = 1000;
    person.Attack = 100;
    person.Defense = person.Critical = person.Guard = 0;
    person.Agility = 6;
    person.PersonName = person.AvatarName = name;
    person.MotionListName = actions;
    person.BattleSkills = {};
    return person;
  }
  CharacterPresenter& AddMember(const CharacterParameter& person, Vec3 place, bool isManual = true) {
    // The size of party serves as the number of the new member, so numbering starts at 0 again
    // after a test clears party.
    const auto member = CreateMember(root, person, static_cast<int>(party.size()), search);
    party.push_back(member->model);
    Enter(*member, place);
    member->SetManualControl(isManual);
    return *member;
  }
  EnemyPresenter& AddEnemy(const CharacterParameter& person, Vec3 place) {
    const auto enemy = generator.Generate(person, false, 1, place, 1);
    Enter(*enemy, place);
    return *enemy;
  }
  void Enter(CharacterPresenterBase& fighter, Vec3 place) {
    fighter.model->SetPosition(place);
    fighter.SetFieldRange({{0, 0, 0}, {20, 10, 5}});
    // Offers a hit to each fighter of the other side; HitAttack finds out whether it lands there.
    // The side is decided by looking for the attacker in party, so a character missing from that
    // list counts as an enemy. The range of the following hit is passed along, because the death
    // animation depends on it.
    fighter.OnHit = [this](CharacterPresenterBase& attacker, const BattleHit& hit) {
      const bool isParty = std::ranges::count(party, attacker.model);
      for (auto& target : isParty ? generator.AllModels() : party)
        target->object->Get<CharacterPresenterBase>()->HitAttack(attacker, hit, attacker.GetNextHitRange(hit.CurrentTime));
    };
    fighter.PlayActor();
  }
  // The battle time moves on after each frame. Any positive duration runs at least one frame, even
  // if it is shorter than 1/60 s.
  void Run(float seconds) {
    for (const float end = time + seconds; time < end; time += 1 / 60.0f) Engine::RunFrame(1 / 60.0f);
  }
  // Tests the condition before each frame, since Run(0.01f) is exactly one frame. A condition that
  // already holds returns without running any. One that becomes true in the very last frame isn't
  // seen, so limits need some room.
  bool RunUntil(auto isTrue, float limit = 3) {
    for (const float end = time + limit; time < end; Run(0.01f))
      if (isTrue()) return true;
    return false;
  }

  static inline Battlefield* battlefield = nullptr;
  Object& root;
  SearchManager search;
  SearchManager::Models party;
  EnemyGenerator generator;
};

}  // namespace

TEST_F(Battlefield, FourTapsApproachHitAndLaunchAnEnemy) {
  auto& asahi = AddMember(Person("asahi"), {-3, 0});
  auto& enemy = AddEnemy(Person("hotaru", "shadow"), {1, 0, 1});
  // A stopped enemy doesn't act on its own, so it stays where the test has put it until it is hit.
  enemy.StopActor();
  Run(0.1f);
  asahi.RequestAttack();
  // The first tap has to close a gap of 4 units and one of depth before it can hit, which is why
  // it gets more time than the taps below.
  ASSERT_TRUE(RunUntil([&] { return *enemy.model->CurrentHp < 1000; }, 1.5f));
  EXPECT_EQ(*enemy.model->CurrentState, State::Damage);
  EXPECT_TRUE(enemy.model->IsLookingLeft());
  for (int i = 0; i < 3; ++i) {
    asahi.RequestAttack();
    Run(0.25f);
  }
  EXPECT_TRUE(enemy.model->IsAerial());
  EXPECT_TRUE(RunUntil([&] { return *enemy.model->CurrentState == State::Down; }));
  EXPECT_TRUE(RunUntil([&] { return *enemy.model->CurrentState == State::None; }, 5));
  // The enemy started at x = 1, so the launch has carried it away from the attacker.
  EXPECT_GT(enemy.model->CurrentPosition().x, 2.5f);
}

TEST_F(Battlefield, AllHitsOfACombinationLandAndTheLastLaunches) {
  for (auto& [person, hits] :
       std::map<std::string, int>{{"asahi", 4}, {"hotaru", 4}, {"iwao", 3}, {"nagisa", 4}, {"shiori", 4}, {"kaoru", 3}}) {
    for (const float depth : {0.0f, 0.8f}) {
      // Takes the destroyed member of the last round off the list, so that hits are no longer
      // offered to it.
      party.clear();
      auto& member = AddMember(Person(person), {0, 0});
      auto& enemy = AddEnemy(Person("asahi", "shadow"), {1.5f, 0, depth});
      enemy.StopActor();
      int landed = 0;
      // The subscription lives as long as this variable, so it has to keep a name until the end of
      // the round.
      const auto counting = enemy.model->PopDamageObservable.Subscribe([&](auto&) { ++landed; });
      // Asks for an attack in each frame and stops at the launch. The count below then shows that
      // every earlier hit of the combination landed too and that none came twice.
      EXPECT_TRUE(RunUntil([&] { return member.RequestAttack(), enemy.model->IsAerial(); })) << person;
      EXPECT_EQ(landed, hits) << person << ", " << depth << " behind";
      generator.Drop(enemy);
      member.object->Destroy();
      Engine::Destroyable::DestroyMarked();
    }
  }
}

TEST_F(Battlefield, SkillTargetsTheNearestEnemyEvenBehind) {
  auto person = Person("asahi");
  person.BattleSkills[1] = BattleSkillParameter{.Power = 10000, .AssetName = "asahi_fist"};
  auto& asahi = AddMember(person, {0, 0});
  auto& enemy = AddEnemy(Person("hotaru", "shadow"), {-3, 0});
  enemy.StopActor();
  // Both places are behind the character, who is turned to the right before each round. The second
  // is so close that the depth of 0.8 makes up most of the distance.
  for (const Vec3 place : {Vec3(-3, 0), Vec3(-0.25f, 0, 0.8f)}) {
    asahi.model->SetPosition({});
    asahi.model->CurrentLookDirection.Set(Direction::Right);
    enemy.model->SetPosition(place);
    Run(0.05f);
    // Read again in each round, as the enemy keeps the damage of the round before.
    const int hp = *enemy.model->CurrentHp;
    ASSERT_TRUE(asahi.RequestBattleSkill(1));
    EXPECT_TRUE(RunUntil([&] { return *enemy.model->CurrentHp < hp; }, 1)) << place.x;
    // Lets the skill and the reaction to it end before both are moved.
    Run(2);
  }
}

TEST_F(Battlefield, ForcedMoveIgnoresInput) {
  auto& asahi = AddMember(Person("asahi"), {-8, 0});
  asahi.model->ForceMove({6, 0}, 14);
  // Inputs keep coming for 0.8 s, and each of them would stop the move or turn it to the left if
  // it were accepted.
  for (int i = 0; i < 16; ++i) {
    asahi.RequestAttack();
    asahi.RequestLunchAttack();
    asahi.RequestMove({-1, 0}, 1);
    asahi.RequestDodge(Direction::Left);
    Run(0.05f);
  }
  Run(0.4f);
  EXPECT_NEAR(asahi.model->CurrentPosition().x, 6, 1);
  // No frame runs before the check: the state must change within the request itself, which shows
  // that input is accepted again.
  asahi.RequestAttack();
  EXPECT_EQ(*asahi.model->CurrentState, State::Attack);
}

TEST_F(Battlefield, DefeatedEnemyIsStillLaunchedByTheLastHit) {
  auto& me = AddMember(Person("asahi"), {});
  CharacterParameter weak = Person("asahi", "shadow");
  weak.HP = 1;
  auto& enemy = AddEnemy(weak, {1, 0});
  me.StopActor();
  enemy.StopActor();
  // The first hit kills, as the enemy has 1 HP, and the second launches the dead body 10 frames
  // later. The timeline goes directly to the view, and both actors are stopped, so nothing else
  // interferes.
  me.view->PlayAttack(ActionTimeline::Parse("Hit 2 box=1,1.3,0 size=2,2,2\nHit 12 box=1,1.3,0 size=2,2,2 type=Launch force=3,9", "action"));
  Run(0.1f);
  EXPECT_EQ(*enemy.model->CurrentState, State::Dead);
  EXPECT_TRUE(RunUntil([&] { return enemy.model->CurrentPosition().y > 0.5f; }));
  EXPECT_TRUE(RunUntil([&] { return !enemy.object->IsActive(); }, 5)) << "the enemy still fades out after the launch";
}

TEST_F(Battlefield, FixedMoveReturnsRelativeToItsStart) {
  auto& me = AddMember(Person("asahi"), {});
  me.StopActor();
  // Timelines count 60 frames per second: the first move ends at 0.1 s and the second runs from
  // 0.5 to 0.6 s, so the checks at 0.3 and 0.8 s see finished moves. Relative to the current
  // place, the second would end at 2 - 1 = 1 and not at -1.
  me.view->PlayAttack(ActionTimeline::Parse("Move 0-6 MoveToFix way=2,0\nMove 30-36 FixToMove way=-1,0", "action"));
  Run(0.3f);
  EXPECT_EQ(me.model->CurrentPosition(), Vec3(2, 0));
  Run(0.5f);
  EXPECT_EQ(me.model->CurrentPosition(), Vec3(-1, 0)) << "relative to the start of the first move";
}

TEST_F(Battlefield, ALaunchedEnemyIsCaughtInTheAir) {
  auto& hotaru = AddMember(Person("hotaru"), {0, 0});
  auto& enemy = AddEnemy(Person("asahi", "shadow"), {1.5f, 0});
  enemy.StopActor();
  hotaru.RequestLunchAttack();
  ASSERT_TRUE(RunUntil([&] { return enemy.model->IsAerial(); }));
  // The target is in the air, so this attack first makes the character jump after it, at once and
  // without a frame in between. The next request strikes.
  hotaru.RequestAttack();
  EXPECT_TRUE(hotaru.model->IsJump());
  // Read after the launch, so that only a hit in the air can lower it.
  const int hp = *enemy.model->CurrentHp;
  Run(0.15f);
  hotaru.RequestAttack();
  ASSERT_TRUE(RunUntil([&] { return *enemy.model->CurrentHp < hp; }, 0.5f));
  EXPECT_TRUE(hotaru.model->IsAerial() && enemy.model->IsAerial());
  EXPECT_TRUE(RunUntil([&] { return !hotaru.model->IsAerial() && *enemy.model->CurrentState == State::Down; }));
}

TEST_F(Battlefield, GrabbedEnemyIsThrownOrFallsWhenTheGrabIsInterrupted) {
  auto person = Person("iwao");
  person.BattleSkills[1] = BattleSkillParameter{.Power = 10000, .AssetName = "iwao_throw"};
  auto& iwao = AddMember(person, {0, 0});
  auto& enemy = AddEnemy(Person("asahi", "shadow"), {1.2f, 0});
  enemy.StopActor();
  // The first round plays the whole throw. In the second, damage to the thrower breaks the grab,
  // and the held enemy must still come down instead of staying in the Hold state.
  for (bool isBroken : {false, true}) {
    ASSERT_TRUE(iwao.RequestBattleSkill(1));
    ASSERT_TRUE(RunUntil([&] { return *enemy.model->CurrentState == State::Hold; }));
    if (isBroken) iwao.model->SetDamageState(DamageType::Upper, false, false, false);
    ASSERT_TRUE(RunUntil([&] { return *enemy.model->CurrentState == State::Down; }, 4)) << NameOf(*enemy.model->CurrentState);
    // Both have to be at rest before the next round. For the stopped enemy this is None, for the
    // member Wait. The positions are set again because the throw has moved them.
    ASSERT_TRUE(RunUntil([&] { return *enemy.model->CurrentState == State::None && *iwao.model->CurrentState == State::Wait; }, 8));
    iwao.model->SetPosition({0, 0});
    enemy.model->SetPosition({1.2f, 0});
  }
}

TEST_F(Battlefield, StopRequestedDuringAHitStopIsApplied) {
  auto& asahi = AddMember(Person("asahi"), {0, 0});
  asahi.RequestMove({1, 0}, 1);
  Run(0.2f);
  EXPECT_GT(asahi.model->CurrentPosition().x, 0.5f);
  const auto all = [](auto call) { Events::Execute<IPauseHandler>(call); };
  // The pause begins within the hit stop and outlasts it, and the request to stop comes while both
  // are active. It must neither be lost nor let the character slide on, when the hit stop ends or
  // when the pause does.
  all([](auto& one) { one.OnHitStopStart(0.1f); });
  all([](auto& one) { one.Pause(); });
  asahi.RequestMoveStop();
  all([](auto& one) { one.OnHitStopEnd(); });
  const Vec3 place = asahi.model->CurrentPosition();
  Run(0.2f);
  EXPECT_EQ(asahi.model->CurrentPosition(), place);
  all([](auto& one) { one.Resume(); });
  Run(0.2f);
  EXPECT_EQ(asahi.model->CurrentPosition(), place);
  EXPECT_EQ(*asahi.model->CurrentState, State::Wait);
}

TEST_F(Battlefield, ReturningMemberIsNotPausedByAnEndedPause) {
  auto& asahi = AddMember(Person("asahi"), {0, 0});
  asahi.GoBackyard(true);
  Run(0.9f);
  Events::Execute<IPauseHandler>([](auto& one) { one.OnHitStopStart(0.1f); });
  // Both interruptions begin while the character is still leaving, but their ends are announced
  // only after it has left. Its return must not bring the old pause back.
  Events::Execute<IPauseHandler>([](auto& one) { one.Pause(); });
  Run(0.5f);  // until the character has left the battlefield
  Events::Execute<IPauseHandler>([](auto& one) { one.OnHitStopEnd(); });
  Events::Execute<IPauseHandler>([](auto& one) { one.Resume(); });
  asahi.GoPlayground({3, 0}, true);
  EXPECT_TRUE(RunUntil([&] { return *asahi.model->CurrentState == State::Wait; }));
  EXPECT_FALSE(asahi.model->IsPaused());
}

TEST_F(Battlefield, MemberCalledDuringAPauseWaitsForItsEnd) {
  auto& asahi = AddMember(Person("asahi"), {0, 0});
  // The reverse of the test above: the pause begins while the character is away and is still on
  // when it returns. It has to take over a pause whose start it may have missed, in the model as
  // well as in the avatar.
  asahi.GoBackyard(false);
  Events::Execute<IPauseHandler>([](auto& one) { one.Pause(); });
  asahi.GoPlayground({3, 0}, true);
  Run(2);
  EXPECT_TRUE(asahi.model->IsPaused());
  EXPECT_TRUE(asahi.view->avatar->isPaused);
  Events::Execute<IPauseHandler>([](auto& one) { one.Resume(); });
  EXPECT_TRUE(RunUntil([&] { return *asahi.model->CurrentState == State::Wait; }));
}

// A boss is hidden until its warning is shown, and so is its health gauge.
TEST_F(Battlefield, HiddenBossHasNoHealthGauge) {
  struct Gauges : Engine::Component, IUpdateGaugeHandler {
    int overHeads = 0;
    using Component::OnDraw;
    void OnDraw(InstanceId, Engine::Ref<Object>, const HpChange&) override { ++overHeads; }
    void OnDrawBoss(const HpChange&) override {}
  };
  auto& gauges = root.Add<Gauges>();
  // Registered before the enemies are generated, because no frame runs here and the gauges are
  // drawn during Generate.
  Events::AddHandler(gauges);
  generator.Generate(Person("asahi"), true, 1, {5, 0}, 1);
  EXPECT_EQ(gauges.overHeads, 0);
  // The counterpart with an ordinary enemy proves that the counter does receive the events.
  generator.Generate(Person("asahi"), false, 2, {5, 0}, 1);
  EXPECT_GT(gauges.overHeads, 0);
}

TEST_F(Battlefield, MemberCalledBackWhileLeavingStays) {
  auto& asahi = AddMember(Person("asahi"), {0, 0});
  asahi.GoBackyard(true);
  Run(0.9f);
  // The call comes 0.9 s into the way out. The leaving that has already begun must not switch the
  // object off later, which is why the checks wait for 2 s.
  asahi.GoPlayground({3, 0}, true);
  Run(2);
  EXPECT_TRUE(asahi.object->IsActive());
  EXPECT_EQ(*asahi.model->CurrentState, State::Wait);
}

// Fights between computer-controlled characters always end: no fighter stays in a state forever.
TEST_F(Battlefield, AutomaticFightsAlwaysEnd) {
  const std::vector<std::string> persons = {"asahi", "hotaru", "iwao", "nagisa", "shiori", "kaoru"};
  // Twelve fights, so each person leads two of them. The seed is the number of the fight, which
  // makes a failing one repeatable. Opponents and their AI types shift along with it: fight 4 has
  // the types 4, 0 and 1.
  for (int fight = 0; fight < 12; ++fight) {
    Engine::Random::Seed(fight);
    auto person = Person(persons[fight % 6]);
    const char* skills[] = {"asahi_fist", "hotaru_kick", "iwao_throw", "nagisa_rush", "shiori_burst", "kaoru_kick"};
    person.BattleSkills[1] = BattleSkillParameter{.Power = 20000, .CoolTime = 5, .AssetName = skills[fight % 6]};
    party.clear();
    auto& member = AddMember(person, {-5, 0}, false);
    for (int i = 0; i < 3; ++i) {
      auto enemy = Person(persons[(fight + i) % 6], "shadow");
      enemy.HP = 600;
      enemy.AttackWaitTime = 3;
      enemy.Agility = 4;
      enemy.AIType = static_cast<Velnor::Battle::MasterConst::EnemyAiType>((fight + i) % 5);
      AddEnemy(enemy, {5.0f + i, 0, i - 1.0f});
    }
    // Either side may win. What counts is that one of them does within 120 s of battle time.
    const bool hasEnded = RunUntil([&] { return generator.AliveCount() == 0 || !member.model->IsAlive(); }, 120);
    // Collected before the extra 4 s below, so a failure shows the states in which the fighters
    // got stuck, each enemy with its HP.
    std::string states = NameOf(*member.model->CurrentState);
    for (auto& one : generator.AllModels()) states += " " + NameOf(*one->CurrentState) + ":" + std::to_string(*one->CurrentHp);
    EXPECT_TRUE(hasEnded) << persons[fight % 6] << " " << fight << ": " << states;
    Run(4);
    // After a lost fight some enemies are still alive. Left in place, they would join the next
    // fight and count in AliveCount.
    for (auto& enemy : generator.AllPresenters())
      if (enemy->object->IsActive()) generator.Drop(*enemy);
    member.object->Destroy();
    Engine::Destroyable::DestroyMarked();
  }
}
