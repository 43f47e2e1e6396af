/*
 * Plays simulated battles and checks their outcome, mainly through the event log. Wave and Enemies
 * describe the stage, Against adds the party, and Begin starts the battle. PlayOn stops at the
 * first logged event, so the log has to be emptied with TakeEvents before the battle is played on;
 * otherwise the next call would return at once.
 */
#include "battle/battle_run.h"
#include "common/constants/tutorial.h"
#include "datastore/character_data_store.h"
#include "datastore/still_data_store.h"

namespace Velnor::Battle {
namespace {

// Each wave lies 20 units to the right of the previous one: wave 1 starts at -8 with limits -2 and
// 22, wave 2 at 12 with limits 18 and 42. The x of the spawns has to lie between the limits of
// their wave. Distance and speed make the intro last about a second.
WaveData Wave(int id, std::vector<SpawnData> spawns) {
  const float from = 20 * id - 28;
  return {.WaveId = id, .FieldName = "alley", .StartPosition = {from, 0}, .Distance = 14, .Speed = 14, .LeftLimit = from + 6,
          .RightLimit = from + 30, .Spawns = std::move(spawns), .StageObjects = {}, .Events = {}};
}
// An id that occurs several times in `enemies` stands for several enemies of that kind.
SpawnData Enemies(int id, std::vector<int> enemies, float x, SpawnCondition condition = SpawnCondition::ScrollStop) {
  return {.Id = id, .Position = {x, 0}, .EnemyIds = std::move(enemies), .SpawnCondition = condition, .IsLeft = true};
}

using BattleTest = BattleRun;

TEST_F(BattleTest, StillsWithoutAnEffectAreSkipped) {
  auto& characters = GetDataStore<Model::Character::CharacterDataStore>();
  characters.Set({{.Id = 1, .CharacterId = 101, .Rarity = 3, .Level = 1}});
  GetDataStore<Model::Still::StillDataStore>().Set({{.Id = 1, .StillId = 103, .Level = 1}, {.Id = 2, .StillId = 101, .Level = 1}});
  // The board refers to the player's own copies: slot 1 holds copy 1, which is still 103, and slot
  // 4 holds copy 2, which is still 101. Only one of the two may produce an effect.
  GetDataStore<Model::Still::StillBoardDataStore>().Set({{.UserCharacterId = 1, .UserStillId1 = 1, .UserStillId4 = 2}});
  EXPECT_EQ(CharacterParameter::Parse(*characters.Get(UserCharacterId(1))).StillEffects.size(), 1u);
}

TEST_F(BattleTest, PartyWinsAcrossWavesAndBattlefields) {
  WaveData last = Wave(3, {Enemies(1, {1}, 50)});
  last.FieldName = "harbor";
  const auto next = Wave(2, {Enemies(1, {2}, 30), Enemies(2, {1}, 32, SpawnCondition::Dead)});
  auto& battle = Begin(Against({Wave(1, {Enemies(1, {1, 1}, 12)}), next, last}, 40, 1));
  // Stands in for loading the field and ends at once. Its log entry also makes PlayOn stop at the
  // change from "alley" to "harbor", which happens only before the last wave.
  battle.LoadField = [](std::string name) -> Task<> {
    LogEvent("to the " + name);
    co_return;
  };
  PlayOn(120);
  EXPECT_EQ(TakeEvents(), "to the harbor");
  PlayOn(120);
  EXPECT_EQ(TakeEvents(), "won");
  EXPECT_TRUE(battle.Stage->IsLastWave());
  EXPECT_GT(battle.RemainingBattleTime(), 0);
  EXPECT_EQ(battle.CharacterRestHps().size(), 4u);
  // The time scale is global, so a change made during the battle must be undone by its end.
  EXPECT_EQ(timeScale, 1);
}

TEST_F(BattleTest, ReplayKeepsTheBuffsOfSurvivors) {
  // The limit of 5 seconds ends the battle while the other members are still alive.
  auto& battle = Begin(Against({Wave(1, {Enemies(1, {105}, 12)})}, 1, 1, 5));
  // All members share this one object, so that it can be found again by its pointer after the
  // replay.
  const auto still = std::make_shared<BuffEffect>(BuffEffectCondition(), BuffEffectParameter());
  for (auto& member : battle.Members()) member->model->BuffRateCalculater->BuffList.Add(still);
  CharacterModelBase& fallen = *battle.Members().back()->model;
  fallen.AddDamage({.Damage = fallen.MaxHp()});
  PlayOn(60);
  EXPECT_EQ(TakeEvents(), "lost");
  battle.Replay();
  for (auto& member : battle.Members())
    EXPECT_EQ(std::ranges::count(*member->model->BuffRateCalculater->BuffList, still), member->model.Get() != &fallen);
}

TEST_F(BattleTest, ReplayRevivesADefeatedParty) {
  // Members with 1 HP face enemies of level 90. The limit of 0 must not count as time that has run
  // out: the defeat has to come from the loss of all HP.
  auto setup = Against({Wave(1, {Enemies(1, {1, 1, 1}, 12)})}, 1, 90, 0);
  for (auto& member : setup.Members) member.HP = 1;
  auto& battle = Begin(std::move(setup));
  battle.Control->SetControlType(ControlType::Manual);  // without any input from the player
  PlayOn(600);
  EXPECT_EQ(TakeEvents(), "lost");
  EXPECT_EQ(battle.CharactersTotalHp(), 0);
  battle.Replay();
  EXPECT_EQ(battle.CharactersTotalHp(), battle.CharactersTotalMaxHp());
  // The revived party must be able to lose again, so the replayed battle really runs to its end.
  PlayOn(600);
  EXPECT_EQ(TakeEvents(), "lost");
}

// Otherwise the camera and the whole party would wait forever for the end of a skill that was interrupted.
TEST_F(BattleTest, ReplacedMemberDoesNotUseASkill) {
  auto& battle = Begin(Against({Wave(1, {Enemies(1, {105, 105, 105}, 12)})}, 30, 30, 0));
  // At most 7200 frames, which is two minutes. Every 20 frames, three times a second, control
  // passes to a member that can be switched in, so that many switches fall into the middle of a
  // skill.
  for (int frame = 0; frame < 7200 && eventLog.empty(); ++frame) {
    if (frame % 20 == 0)
      if (const auto next = std::ranges::find_if(battle.Members(), [](auto& member) { return member->Model().CanChange(); });
          next != battle.Members().end())
        (*next)->Model().SetUserControl(true);
    RunFrame(1 / 60.0f);
    for (auto& member : battle.Members())
      ASSERT_FALSE(member->model->IsReserve() && *member->model->IsUsingSkill) << "after " << frame << " frames";
  }
  // The outcome doesn't matter here, but its event must not remain in the log.
  eventLog.clear();
}

// Tutorial battle. false: the player only follows the instructions; true: the player also uses skills and the finisher before their step.
class FirstBattle : public BattleTest, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(, FirstBattle, testing::Bool());
TEST_P(FirstBattle, TutorialCanBeCompleted) {
  auto setup = Against(ReadStage("9999999"), 1, 1, 0);
  setup.Arguments = std::make_shared<TutorialBattleArguments>(Server::Const::MasterConst::TutorialId::StartBattle);
  // The constructor of BattleRun resets this to false for the next test.
  BattleDamageCalculation::SetConstValues(true);
  auto& battle = Begin(std::move(setup));
  auto learned = TutorialState::None;
  bool hasWon = false;
  battle.OnGameClear.Subscribe([&] { hasWon = true; }).AddTo(battle);
  // Gives up after three minutes of frames, so that a tutorial that is stuck fails instead of
  // running forever.
  for (int frame = 0; frame < 60 * 180 && !hasWon; ++frame) {
    RunFrame(1 / 60.0f);
    // The tutorial may stay at a step or advance, but never go back.
    EXPECT_GE(battle.TutorialState(), learned);
    learned = battle.TutorialState();
    auto& hero = *battle.Controlled();
    // Charges the finisher every five seconds, so that the eager player can fire it well before
    // the tutorial asks for it.
    if (GetParam() && learned < TutorialState::State7 && frame % 300 == 0) battle.Party->AddTribeFinishValue(100);
    if (GetParam()) battle.Party->FireTribeFinish();
    // Movement is requested in every frame. The branches after the check of `frame % 12` are
    // reached only five times a second, like taps on a button.
    if (battle.HasNextEventArea() || learned == TutorialState::State1) hero.RequestMove({1, 0}, 1);
    else if (learned == TutorialState::State4 && !*battle.Party->SpSkillStock)
      hero.RequestMove({battle.WaveCenterPosition().x > hero.model->CurrentPosition().x ? 1.0f : -1.0f, 0}, 1);
    else if (frame % 12) continue;
    else if (GetParam() && learned == TutorialState::State3 && *battle.Party->SpSkillStock) hero.RequestBattleSkill(0);
    else if (learned == TutorialState::State3) hero.RequestBattleSkill(1);
    else if (learned == TutorialState::State4) hero.RequestBattleSkill(0);
    else if (learned == TutorialState::State5) battle.Members()[1]->Model().SetUserControl(true);
    else if (!battle.Party->FireTribeFinish()) hero.RequestAttack();
  }
  EXPECT_TRUE(hasWon);
  EXPECT_EQ(learned, TutorialState::State8);
  eventLog.clear();
}

TEST_F(BattleTest, TimeRunsOut) {
  WaveData wave = Wave(1, {Enemies(1, {105}, 12)});
  wave.Speed = 1;  // so slow that the time runs out during the intro of the wave; the defeat is shown only after it
  auto& battle = Begin(Against({wave}, 1, 1, 5));
  // Skips the value that is present on subscription, so that only the later end of the scrolling
  // is logged.
  battle.Stage->IsScrolling.Skip(1).Subscribe([](bool isScrolling) { if (!isScrolling) LogEvent("there"); }).AddTo(battle);
  // The intro covers 14 units at speed 1 and so takes about 14 seconds, well beyond the limit of
  // 5. The arrival must still be logged before the defeat.
  PlayOn(60);
  EXPECT_EQ(TakeEvents(), "there");
  PlayOn(60);
  EXPECT_EQ(TakeEvents(), "lost");
  EXPECT_EQ(battle.RemainingBattleTime(), 0);
  // Shows that the time decided the battle, not the loss of the party.
  EXPECT_GT(battle.CharactersTotalHp(), 0);
}

TEST_F(BattleTest, DefeatAndTimeoutTogetherLoseOnce) {
  auto setup = Against({Wave(1, {Enemies(1, {105}, 12)})}, 1, 1, 5);
  // With a single member, one death defeats the whole party.
  setup.Members.resize(1);
  auto& battle = Begin(std::move(setup));
  while (battle.CurrentTime() < 4.8f) RunFrame(1 / 60.0f);
  CharacterModelBase& last = *battle.Controlled()->model;  // still in the air when the time runs out, and dies on landing
  last.AddDamage({.Damage = last.MaxHp()});
  last.SetDeadState(false);
  last.Blow({-4, 8});
  last.SetDamageState(DamageType::Blow, true, false, false);
  PlayOn(60);
  EXPECT_EQ(TakeEvents(), "lost");
  // Ten more seconds must pass without a second defeat, although both reasons for one have
  // occurred.
  EXPECT_LT(PlayOn(10), 11);
  EXPECT_EQ(TakeEvents(), "");
  battle.Replay();
  EXPECT_LT(battle.CurrentTime(), 6);
  PlayOn(60);
  EXPECT_EQ(TakeEvents(), "lost");
}

TEST_F(BattleTest, ResumingAfterAPauseDuringAHitStopContinuesTheBattle) {
  auto& battle = Begin(Against({Wave(1, {Enemies(1, {1, 1}, 12)})}, 1, 1));
  while (!battle.Stage->IsPaused() || battle.Control->PauseWait) RunFrame(1 / 60.0f);
  // Keeps the controlled member from acting on its own, so that only the requests below move it.
  battle.Control->SetControlType(ControlType::Manual);
  auto& controlled = *battle.Controlled();
  // The stage is already paused by the hit stop, so this pause comes on top of another one.
  battle.Control->Pause();
  const float time = battle.CurrentTime();
  for (int i = 0; i < 60; ++i) {
    controlled.RequestMove({1, 0}, 1);  // the player keeps touching the pad
    RunFrame(1 / 60.0f);
  }
  controlled.RequestMoveStop();
  EXPECT_EQ(battle.CurrentTime(), time);
  battle.Control->Resume();
  // 90 frames are 1.5 seconds. The clock has to gain more than 1, which leaves up to half a second
  // for the rest of the hit stop.
  for (int i = 0; i < 90; ++i) RunFrame(1 / 60.0f);
  EXPECT_FALSE(battle.Stage->IsPaused());
  EXPECT_GT(battle.CurrentTime(), time + 1);
  // Touches during the pause must not leave the character walking afterwards.
  EXPECT_NE(*controlled.model->CurrentState, State::MovePosition);
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(BattleTest, DefeatingTheBossWinsTheLastWave) {
  auto boss = Enemies(1, {101}, 14);
  boss.IsBoss = true;
  // The second spawn puts an ordinary enemy beside the boss, in the only and therefore last wave.
  auto& battle = Begin(Against({Wave(1, {boss, Enemies(2, {1}, 18, SpawnCondition::ScrollStop)})}, 60, 1));
  PlayOn(120);
  EXPECT_EQ(TakeEvents(), "won");
  EXPECT_GE(battle.CharactersTotalHp(), 1);
}

}  // namespace
}  // namespace Velnor::Battle
