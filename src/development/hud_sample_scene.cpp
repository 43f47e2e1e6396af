/*
 * Shows the battle HUD with invented values and lets buttons trigger what a battle would. The
 * scene stands in for the battle as the HUD's data provider, which supplies the camera and the
 * time, and registers itself on awake, before the views are set up. On start it fills the party,
 * skills, pad and overlays, then connects the buttons. Hits from the button and from the pad share
 * the same combo, foe health and finisher gauge, so the views change together as in a fight.
 */
#include "battle/flow/presentation.h"
#include "battle/hud/area_slide.h"
#include "battle/hud/auto_repeat.h"
#include "battle/hud/battle_ui_manager.h"
#include "battle/hud/control.h"
#include "battle/hud/cut_ins.h"
#include "battle/hud/tutorial_view.h"
#include "battle/hud/out_area.h"
#include "battle/hud/overlays.h"
#include "battle/hud/skill_buttons.h"
#include "battle/hud/virtual_pad.h"
#include "battle/rules/damage.h"
#include "calls/network_model_base.h"
#include "common/constants/characters.h"
#include "common/text_manager.h"
#include "core/velnor_scene_base.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "framework/events.h"

namespace Velnor::Battle {

using namespace UI;

// Adds nothing to its base; the scene needs it for SetupRemoteData.
class HudSampleModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, HudSampleModel);
};

// Battle HUD without a battle: --scene HudSample. A row of small buttons triggers the events of a battle.
class HudSampleScene : public VelnorSceneBase, public IBattleDataProvider {
 public:
  Ref<HudSampleModel> model;
  Ref<Camera> camera;
  Ref<Object> hero, foe;
  Ref<Button> hit, heal, fall, boss, wave, clear, over, slide, tutorialStep, cutIn;
  LAYOUT_OF(VelnorSceneBase, HudSampleScene, model, camera, hero, foe, hit, heal, fall, boss, wave, clear, over, slide, tutorialStep,
            cutIn);

  Ref<Camera> FieldCamera() const override { return camera; }
  // Seconds since the start. The subtraction is done in double and only the small result becomes a
  // float, so no precision is lost to a large clock value.
  float CurrentTime() const override { return static_cast<float>(scaledClock.Now() - startTime); }

 protected:
  void OnAwake() override {
    running = this;
    // The lambda captures nothing and finds the scene through the static `running`. With two such
    // scenes, the one that awoke last would answer.
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return running; };
  }
  void OnDestroy() override {
    // The locator goes first, while the scene it points to is still intact.
    BattleServiceLocator::Destroy();
    VelnorSceneBase::OnDestroy();
  }

  Task<> OnStartAsync() override {
    // Without the setup, the views stay unfilled and the buttons have no actions.
    if (!co_await model->SetupRemoteData("", 0)) co_return;
    // Set before any view is filled, since wait and cool-down times are computed from CurrentTime.
    startTime = scaledClock.Now();
    // Lets the pad be held while a skill button is pressed.
    Input::isMultiTouch = true;
    ShowParty();
    Events::GetReference<BattleUIOutAreaView>()->SetTeamColor(1);
    ShowSkills();
    BindPad();
    const auto overlays = Events::GetReference<BattleOverlayAnimationView>();
    overlays->Initialize();
    overlays->SetWave(1, 3);
    Events::GetReference<AutoRepeatView>()->Initialize(ControlType::Manual, {});
    Events::GetReference<ControlPresenter>()->SetControlModel(object->Add<ControlModel>());
    Events::GetReference<ControlPresenter>()->SetTutorialMode(false);
    const auto time = Events::GetReference<UIBattleTimePresenter>();
    time->SetLimitTime(84);
    // When the 84 seconds are over, the same animation plays as for the `over` button.
    time->SetLimitOverCallback([overlays] { overlays->PlayGameOver().Forget(); });
    On(hit, [this] { Hit(); });
    On(heal, [this] { Draw(hero, {.Damage = 120, .IsHeal = true}); });
    // The assignment flips the flag and passes on the new value, so the first click hides the
    // second reserve and the next one brings it back.
    On(fall, [this] { FindReserve(2)->SetActive(isReserveAlive = !isReserveAlive); });
    On(boss, [this] { ShowBoss().Forget(); });
    On(wave, [overlays] { overlays->ShowGoSign(); });
    On(clear, [overlays] { overlays->PlayGameClear(false).Forget(); });
    On(over, [overlays] { overlays->PlayGameOver().Forget(); });
    On(slide, [] {
      const auto blocks = Events::GetReference<UIBattleAreaSlideView>();
      (blocks->IsShowing() ? blocks->Hide() : blocks->Show()).Forget();
    });
    On(tutorialStep, [this] { ShowNextTutorialStep().Forget(); });
    On(cutIn, [this] { ShowNextCutIn().Forget(); });
    co_return;
  }

 private:
  // Finishes the step on display before showing the next. The state counts up to 6 and then
  // returns to 0, so the steps can be repeated without end.
  Task<> ShowNextTutorialStep() {
    const auto tutorial = Events::GetReference<BattleTutorialView>();
    if (tutorialState > Battle::TutorialState::None) co_await tutorial->CompleteState(true);
    tutorialState = static_cast<Battle::TutorialState>((static_cast<int>(tutorialState) + 1) % 7);
    tutorial->ShowWindow(tutorialState);
  }

  Task<> ShowNextCutIn() {
    // In order of clicks: the warning, the skill cut-in, the team finisher in `default`, the boss
    // warning, then from the start. The counter rises before anything is awaited, so a click
    // during one animation already starts the next.
    switch (shownCutIns++ % 4) {
      case 0: co_return co_await Events::GetReference<WarningView>()->PlayWarning();
      case 3: co_return co_await Events::GetReference<WarningView>()->PlayBossWarning(103, [] {});
      case 1: {
        const auto view = Events::GetReference<UIBattleSkillCutInView>();
        // The picture has to be loaded before the cut-in is shown.
        co_await view->LoadSkillCutinAsync(MasterCharacterId(101));
        co_return view->ShowCharaCutIn("ブレイズアッパー");
      }
      default:
        std::vector<MasterCharacterId> party;
        for (const int id : {101, 201, 301, 401}) party.push_back(MasterCharacterId(id));
        // The steps of the finisher are awaited in turn, and the images are loaded between its
        // start and its cut-in, which needs them.
        co_await Presentation::FinisherStart();
        co_await Events::GetReference<BattleUITribeFinishView>()->LoadImageAsync(party);
        co_await Presentation::FinisherCutIn();
        co_await Presentation::FinisherHit();
        Presentation::FinisherEnd();
    }
  }

  static inline HudSampleScene* running = nullptr;

  // Ties the subscription to the scene, so that an action which captures `this` isn't called after
  // the scene is gone.
  void On(const Ref<Button>& button, std::function<void()> action) {
    button->OnClick().Subscribe([action = std::move(action)] { action(); }).AddTo(*this);
  }
  // Places count from 1, as in the object names "reserve1" to "reserve3". The BattleUI scene must
  // be loaded.
  static Ref<ReserveStatusView> FindReserve(int place) {
    return Scenes::Find("BattleUI")->Find("reserve" + std::to_string(place))->Get<ReserveStatusView>();
  }

  void ShowParty() {
    const auto main = Scenes::Find("BattleUI")->Find("main")->Get<PlayerStatusView>();
    main->Initialize(MasterConst::Attribute::Physical, 842, 900);
    main->LoadCharacterIcon("asahi_1");
    static constexpr struct { const char *icon, *name; } others[] = {{"hotaru_1", "ホタル"}, {"iwao_1", "イワオ"}, {"nagisa_1", "ナギサ"}};
    for (int i = 0; i < 3; ++i) {
      const auto reserve = FindReserve(i + 1);
      // The reserves get 800, 460 and 120 of 800, so that a full, a half-full and a nearly empty
      // gauge can be compared.
      reserve->Initialize(MasterConst::Attribute::None, 800 - 340 * i, 800);
      reserve->LoadCharacterIcon(others[i].icon);
      reserve->nameText->text = others[i].name;
      reserve->SetActive(true);
      // A tapped reserve has to wait for ten seconds. The end is given as a time on the provider's
      // clock, not as a duration.
      reserve->OnClick().Subscribe([reserve, this] { reserve->SetWaitEndTime(CurrentTime() + 10); }).AddTo(*this);
    }
  }

  void ShowSkills() {
    const auto skills = Events::GetReference<SkillButtonView>();
    skills->SetStock(2, 3);
    skills->SetIcon(1, "skill_fist");
    skills->SetIcon(2, "skill_kick");
    for (int i = 0; i < 3; ++i) skills->Lock(i, false);
    // Takes the end of the cool-down and its whole length, 8 seconds each time.
    skills->OnClick().Subscribe([this, skills](int index) { skills->UpdateCoolTime(index, CurrentTime() + 8, 8); }).AddTo(*this);
    const auto team = Events::GetReference<TribeFinishButtonView>();
    team->ShowGauge();
    // Using the finisher empties the gauge and shows it again in place of the button, until hits
    // have refilled it.
    team->OnClicked().Subscribe([this, team] {
      power = 0;
      team->SetGauge(power, 100);
      team->ShowGauge();
    }).AddTo(*this);
  }

  void BindPad() {
    const auto pad = Events::GetReference<VirtualPadView>();
    pad->OnMove().Subscribe([this, pad](Vec2 way) {
      // The distance from the centre sets the speed, up to 400 units per second at the radius or
      // beyond. With a radius of 100, a pull of 50 gives a rate of 0.5 and thus 200 units per
      // second. Dividing by the length below leaves only the direction of `way`.
      const float rate = std::min(1.0f, way.Length() / pad->CustomRadius());
      hero->transform.position = hero->transform.position + Vec3(way * (rate * 400 * DeltaTime() / way.Length()));
    }).AddTo(*this);
    // A short touch counts as an attack, a longer one only as movement.
    pad->OnUp().Subscribe([this, pad](float seconds) { if (seconds < pad->LaunchAttackTime()) Hit(); }).AddTo(*this);
  }

  void Hit() {
    ++combo;
    // The foe loses 90 per hit. After 23 hits nothing of its 2000 is left, and the next hit
    // refills it, so the sample never runs out.
    foeHp = foeHp > 0 ? foeHp - 90 : 2000;
    // Every fourth hit is strong: critical, with a large number and a log message, to try both
    // looks of the damage.
    const bool isStrong = combo % 4 == 0;
    Draw(foe, {.Damage = isStrong ? 124800 : 312, .IsCritical = isStrong, .IsWeak = isStrong});
    const HpChange hp{foeHp, foeHp + 90, 2000, MasterConst::Attribute::None, {1, 0.294f, 0.243f}};
    // The same values go to the gauge over the foe and to the boss gauge.
    Events::Execute<IUpdateGaugeHandler>([&](auto& one) { one.OnDraw(foe.Get(), foe, hp), one.OnDrawBoss(hp); });
    Events::GetReference<ComboView>()->SetCombo(combo);
    Events::Execute<IActionLogMessageHandler>([&](auto& one) { if (isStrong) one.PopMessage(Text("BATTLE_ACTION_LOG_SKILL")); });
    const auto team = Events::GetReference<TribeFinishButtonView>();
    // Five hits fill the gauge from 0, in steps of 20. The limit keeps `power` at exactly 100,
    // which the comparison below relies on.
    team->SetGauge(power = std::min(100, power + 20), 100);
    if (power == 100) team->ShowButton();
  }

  // Sends the damage to every handler of the event; `whom` decides where it's drawn, so healing
  // uses it with the hero.
  void Draw(const Ref<Object>& whom, const DamageData& damage) {
    Events::Execute<IDamageDrawHandler>([&](auto& one) { one.OnDraw(whom.Get(), whom, damage); });
  }

  Task<> ShowBoss() {
    const auto view = Events::GetReference<BossStatusView>();
    view->SetStatus("水影の主", MasterConst::Attribute::Spirit);
    // A function rather than a fixed point, so that the icon can follow the foe, 370 units above
    // it.
    view->FollowBossIcon([this] { return foe->WorldPosition() + Vec3(0, 370); });
    co_await view->RiseUpGaugeAsync();
  }

  double startTime = 0;
  int combo = 0, foeHp = 2000;
  int power = 0;  // percent of the team finisher's gauge
  bool isReserveAlive = true;
  int shownCutIns = 0;
  Battle::TutorialState tutorialState = Battle::TutorialState::None;
};

}  // namespace Velnor::Battle
