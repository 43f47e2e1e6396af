/*
 * Runs a fight by hand: buttons send requests to one controlled character, while OnFrame keeps it
 * walking, pushes fighters apart and counts down the hit stop. The scene is itself the battle data
 * provider, so code that asks the service locator gets its cameras and clock. Enter connects each
 * fighter's OnHit to ApplyHit, which passes the strike to the other side. Stages load in the
 * background, and View is null until the first one is there.
 */
#include "battle/characters/character_presenter.h"
#include "battle/characters/enemy_presenter.h"
#include "battle/effects/effect_pool.h"
#include "battle/stage/battle_stage_view.h"
#include "engine/core/clock.h"
#include "engine/draw/camera.h"
#include "engine/scene/scenes.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "framework/events.h"

// Sandbox for movement and attacks: six characters on a battlefield, without waves, gauges or an end.
//   ./run --scene BattleSample
namespace Velnor::Battle {

// Starts from dummy parameters, so whatever isn't set here keeps its dummy value. Name and figure
// are separate because enemies reuse a person's name with another figure.
static Battle::CharacterParameter Person(const std::string& name, const std::string& figure, const std::string& actions) {
  Battle::CharacterParameter person = Battle::CharacterParameter::CreateDummy();
  person.HP = 3000;
  person.Attack = 60;
  person.PersonName = name;
  person.AvatarName = figure;
  person.MotionListName = actions;
  return person;
}

class BattleSample final : public VorbexBase, public IBattleDataProvider {
 public:
  Ref<Button> left, right, stop, attack, launch, special, skill, automatic, next, enemy, stage;
  Ref<Label> hits;
  LAYOUT_OF(VorbexBase, BattleSample, left, right, stop, attack, launch, special, skill, automatic, next, enemy, stage, hits);

  void OnStart() override {
    VorbexBase::OnStart();
    // The provider callback captures nothing and reaches the scene through this static reference.
    sample = this;
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return sample.Get(); };
    object->Add<EffectPool>();
    // Not awaited: the rest of OnStart goes on while the stage loads. The task calls Follow only
    // after waiting for a frame, when members has been filled.
    ShowNextStage().Forget();
    generator.emplace(*object, search);
    search.SetPlayerModels(party);
    search.SetEnemyModels(generator->AllModels());
    static constexpr std::array<const char*, 3> characters[] = {
        {"asahi", "asahi_finisher", "asahi_fist"},     {"hotaru", "hotaru_finisher", "hotaru_kick"},
        {"iwao", "iwao_finisher", "iwao_throw"},       {"nagisa", "nagisa_finisher", "nagisa_rush"},
        {"shiori", "shiori_finisher", "shiori_burst"}, {"kaoru", "kaoru_finisher", "kaoru_kick"}};
    for (auto& [name, specialSkill, normalSkill] : characters) {
      auto person = Person(name, name, "normal");
      person.Agility = 6;
      // Slot 0 is what the special button requests, slot 1 belongs to the skill button.
      person.BattleSkills[0] = BattleSkillParameter{.Power = 60000, .CoolTime = 5, .AssetName = specialSkill};
      person.BattleSkills[1] = BattleSkillParameter{.Power = 25000, .CoolTime = 5, .AssetName = normalSkill};
      // Taken before the member is added, so it is the position in both party and members. If
      // CreateMember yields nothing, the next character gets the same index.
      const int index = static_cast<int>(party.size());
      if (const auto member = CreateMember(*object, person, index, search)) {
        party.push_back(member->model);
        members.push_back(member);
        member->view->CreateShadow();
        // Staggers the party in two rows: index 0 stands at x 2, z -1, index 1 at x 0.4, z 1, and
        // index 5 at x -6, z 1.
        Enter(*member, {2 - index * 1.6f, 0, index % 2 ? 1.0f : -1.0f});
        member->SetManualControl(true);
        member->OnCamera = [this](auto&, auto& camera) { View()->BattleSkillCamera()->Play(camera.Name, 0, camera.IsFollow); };
        member->OnMovedPosition = [this](auto& fighter, Vec3 place) {
          View()->BattleSkillCamera()->SetFollowPosition(fighter.object, place, ground);
        };
        // Skip(1) leaves out the first value. Later ones switch to the skill camera when a skill
        // begins and back to the controlled character when it ends.
        member->model->IsUsingSkill.Skip(1).Subscribe([this, member](bool isUsing) {
          isUsing ? View()->ChangeBattleSkill(member->object, member->model->IsLookingLeft()) : Follow();
        }).AddTo(*member);
      }
    }
    // Controlled indexes members, so this has to come after the loop that fills it.
    Controlled().view->CreateCircle(false);
    const auto on = [this](Ref<Button>& button, auto action) { button->OnClick().Subscribe(action).AddTo(*this); };
    // The direction buttons only store a value. OnFrame repeats the move request from it until
    // stop or next clears it.
    on(left, [this] { direction = -1; });
    on(right, [this] { direction = 1; });
    // Both parts are needed: with the direction still set, the next frame would request the
    // movement again.
    on(stop, [this] { direction = 0, Controlled().RequestMoveStop(); });
    on(attack, [this] { Controlled().RequestAttack(); });
    on(launch, [this] { Controlled().RequestLunchAttack(); });
    on(special, [this] { Controlled().RequestBattleSkill(0); });
    on(skill, [this] { Controlled().RequestBattleSkill(1); });
    on(automatic, [this] { Controlled().SetManualControl(!Controlled().IsManual()); });
    on(next, [this] {
      // Otherwise the newly chosen character would walk on in the old direction.
      direction = 0;
      // Taken before the index changes, since Controlled then returns another character. The index
      // wraps around: with six members, 5 is followed by 0.
      CharacterPresenter& before = Controlled();
      controlled = (controlled + 1) % members.size();
      const Vec3 place = Controlled().model->CurrentPosition();  // the previous and the next character swap positions
      Controlled().model->SetPosition(before.model->CurrentPosition());
      before.model->SetPosition(place);
      before.view->SetCircleActive(false);
      Controlled().view->CreateCircle(false);
      Follow();
    });
    on(enemy, [this] { AddEnemy(); });
    on(stage, [this] { ShowNextStage().Forget(); });
  }
  void OnDestroy() override {
    // Comes before the base class teardown, because the provider callback refers to this scene.
    BattleServiceLocator::Destroy();
    VorbexBase::OnDestroy();
  }

  void OnFrame() override {
    VorbexBase::OnFrame();
    time += DeltaTime();
    if (direction) Controlled().RequestMove({direction, 0}, 1);
    // Collected anew each frame, as enemies are added and become inactive during the fight.
    // Inactive enemies are left out so that they push nobody aside.
    std::vector<NavAgent*> agents;
    for (auto& fighter : party) agents.push_back(&fighter->agent);
    for (auto& fighter : generator->AllModels())
      if (fighter->object->IsActive()) agents.push_back(&fighter->agent);
    NavAgent::Separate(agents, DeltaTime());
    // The first test keeps the timer at rest when no hit stop runs. The subtraction happens inside
    // the condition, so the end is announced once, in the frame in which the time runs out.
    if (stopTime > 0 && (stopTime -= DeltaTime()) <= 0) Events::Execute<IPauseHandler>([](auto& one) { one.OnHitStopEnd(); });
  }

  Ref<Camera> FieldCamera() const override { return View() ? View()->FieldCamera() : nullptr; }
  Ref<Battle::BattleSkillCamera> BattleSkillCamera() const override { return View() ? View()->BattleSkillCamera() : nullptr; }
  float CurrentTime() const override { return time; }

 private:
  // Loads the new stage before unloading the old one, so there is no gap without a field. The
  // counter advances before the first wait, so another click during loading picks the following
  // stage; after the fourth the first returns.
  Task<> ShowNextStage() {
    static constexpr const char* stages[] = {"Field/alley", "Field/harbor", "Field/crossing", "Field/neon"};
    const auto load = Scenes::Load(stages[nextStage++ % std::size(stages)]);
    co_await load->done.First();
    // On the first call the old field is null and there is nothing to unload.
    if (const auto before = std::exchange(field, load->root)) co_await Scenes::Unload(before);
    co_await NextFrame();
    Follow();
  }
  // Looked up on each call instead of being stored, so it follows a change of stage.
  Ref<BattleStageView> View() const { return field ? field->GetInChildren<BattleStageView>() : nullptr; }
  void Follow() {
    if (const auto view = View()) view->ChangeNormal(Controlled().object);
  }

  CharacterPresenter& Controlled() { return *members[controlled]; }

  // Shared by party and enemies. Position, range and hit callback are set before the actor starts
  // to play.
  void Enter(CharacterPresenterBase& fighter, Vec3 place) {
    fighter.model->SetPosition(place);
    fighter.SetFieldRange(ground);
    fighter.OnHit = [this](CharacterPresenterBase& attacker, const BattleHit& hit) { ApplyHit(attacker, hit); };
    fighter.PlayActor();
  }

  void AddEnemy() {
    static constexpr std::array<const char*, 2> kinds[] = {{"asahi", "shadow_fist"},
                                                           {"hotaru", "shadow_spear"},
                                                           {"kaoru", "shadow_rod"},
                                                           {"iwao", "shadow_rock"},
                                                           {"nagisa", "shadow_throw"}};
    // Uses the count before it is raised below: the first enemy is kind 0, the sixth is kind 0
    // again.
    const auto& [name, figure] = kinds[enemies % 5];
    auto person = Person(name, figure, "shadow_hard");
    person.Agility = 4;
    person.AttackWaitTime = 3;
    person.SearchFront = 6;
    // Four units to the right of the controlled character, on one of five lanes. The count is
    // raised first, so z runs -1, 0, 1, 2, -2 and then repeats. The raised count is also the
    // number passed to Generate, starting at 1.
    const Vec3 place(Controlled().model->CurrentPosition().x + 4, 0, ++enemies % 5 - 2.0f);
    const auto one = generator->Generate(person, false, enemies, place, 1);
    if (!one) return;
    one->view->CreateShadow();
    Enter(*one, place);
  }

  // Applies a hit to all opponents. If it lands, everything pauses for the hit stop.
  void ApplyHit(CharacterPresenterBase& attacker, const BattleHit& hit) {
    bool hasHit = false;
    const bool isParty = std::ranges::count(party, attacker.model);
    // The |= calls HitAttack for each active opponent even after one was hit, so a single strike
    // can hit several.
    for (auto& target : isParty ? generator->AllModels() : party)
      if (target->object->IsActive())
        hasHit |=
            target->object->Get<CharacterPresenterBase>()->HitAttack(attacker, hit, attacker.GetNextHitRange(hit.CurrentTime));
    // Counts strikes that land, not targets: one strike that hits three enemies adds 1.
    if (isParty && hasHit) hits->text = std::to_string(++hitCount);
    // A hit during a running hit stop neither extends nor restarts it.
    if (!hasHit || hit.StopFrame == 0 || stopTime > 0) return;
    // StopFrame counts thirtieths of a second: 6 gives a pause of 0.2 seconds.
    stopTime = hit.StopFrame / 30.0f;
    Events::Execute<IPauseHandler>([=, this](auto& one) { one.OnHitStopStart(stopTime); });
  }

  static inline const Box ground{{0, 0}, {22, 20, 5}};
  static inline Ref<BattleSample> sample;
  SearchManager search;
  SearchManager::Models party;
  std::vector<Ref<CharacterPresenter>> members;
  std::optional<EnemyGenerator> generator;
  // Index into members.
  std::size_t controlled = 0;
  int enemies = 0, hitCount = 0;  // enemies: number created so far
  float direction = 0;            // of the movement: -1: left; 1: right; 0: stopped
  float time = 0, stopTime = 0;   // seconds; stopTime: remaining hit stop
  // Root of the stage on show, null until the first one is loaded.
  Ref<Object> field;
  int nextStage = 0;
};

}  // namespace Velnor::Battle
