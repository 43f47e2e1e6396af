/*
 * Turns the events of a battle into HUD animations, sounds and music. Connect hands the battle's
 * models to the views and subscribes to their changes; the other functions are called as the
 * battle proceeds. Each view is looked up at the moment of use, through Call for immediate methods
 * and Play for awaited animations, so a missing view skips its step. Letterbox and controls move
 * in opposite directions: ShowBlackBand slides the controls out, and HideBlackBand brings them
 * back.
 */
#include "battle/flow/presentation.h"

#include "battle/flow/battle_manager.h"
#include "battle/hud/area_slide.h"
#include "battle/hud/auto_repeat.h"
#include "battle/hud/control.h"
#include "battle/hud/cut_ins.h"
#include "battle/hud/drop_reward.h"
#include "battle/hud/tutorial_view.h"
#include "battle/hud/members.h"
#include "battle/hud/out_area.h"
#include "battle/hud/overlays.h"
#include "battle/stage/stage_data.h"
#include "common/constants/characters.h"

#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "engine/core/clock.h"
#include "framework/events.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "media/sound_manager.h"

namespace Velnor::Battle::Presentation {

using namespace UI;

// Calls a method of a view, if the view exists.
template <class View, class... Arguments, class... Given>
static void Call(void (View::*call)(Arguments...), Given&&... given) {
  // The method's parameter types and the given types are deduced separately, so that an argument
  // can convert at the call instead of having to match exactly.
  if (const auto view = Events::GetReference<View>()) (view.Get()->*call)(std::forward<Given>(given)...);
}

// Awaits an animation. If it fails, logs the exception, so that the battle continues.
static Task<> Show(Task<> animation) {
  // Only exceptions derived from std::exception end here; others still reach the awaiting
  // coroutine.
  try {
    co_await std::move(animation);
  } catch (const std::exception&) {
    LogException(std::current_exception());
  }
}

// Takes the arguments by value, unlike Call: after Forget() the coroutine can outlive the caller's
// expression, and references to its temporaries would dangle.
template <class View, class... Arguments, class... Given>
static Task<> Play(Task<> (View::*call)(Arguments...), Given... given) {
  if (const auto view = Events::GetReference<View>()) co_await Show((view.Get()->*call)(std::move(given)...));
}

// Hides controls and shows the skill's name. For a special skill, it also shows the character, and completes after that cut-in.
static Task<> ShowSkill(CharacterPresenter& fighter, const AttackData& attack) {
  // The values are parameters and not captures, because parameters are copied into the coroutine's
  // frame, while captures would die with the temporary lambda at the end of this statement. For
  // the same reason, neither fighter nor attack is used after the first suspension.
  return [](MasterCharacterId character, std::string name, int skillNo, bool isSpecial) -> Task<> {
    const auto cutIn = Events::GetReference<UIBattleSkillCutInView>();
    if (!cutIn) co_return;
    // Loaded before anything moves. If loading fails, the exception is logged and the rest of the
    // sequence still runs.
    if (isSpecial) co_await Show(cutIn->LoadSkillCutinAsync(character));
    Play(&UIBattleAreaSlideView::MakeRoomForSkill, true).Forget();
    cutIn->ShowBlackBandAsync(isSpecial).Forget();
    cutIn->BlackSplashAsync(skillNo).Forget();
    // A normal skill completes here without waiting, so its name and the band appear while the
    // attack goes on.
    if (!isSpecial) co_return cutIn->ShowSkillName(name);
    cutIn->ShowCharaCutIn(name);
    // ShowCharaCutIn isn't awaited; this delay is what holds the caller back during the cut-in.
    co_await Delay(0.9f);
  }(fighter.Model().CharacterParameter.ID, attack.Name, attack.SkillNo, attack.AttackType == AttackType::SpSkill);
}

// Undoes both variants of ShowSkill, since the subscription in Connect doesn't know which kind of
// skill has ended.
static void EndSkill() {
  Call(&UIBattleSkillCutInView::HideSkillName);
  Call(&UIBattleSkillCutInView::HideCharaCutIn);
  Play(&UIBattleSkillCutInView::HideBlackBandAsync).Forget();
  Play(&UIBattleAreaSlideView::MakeRoomForSkill, false).Forget();
}

void Connect(BattleManager& battle, const IBattleArguments& arguments) {
  // Also marks the controls as not wanted, so that they stay hidden until the first
  // HideBlackBand() or another Show().
  Call(&UIBattleAreaSlideView::HideAll);
  Call(&ControlPresenter::SetControlModel, *battle.Control);
  Call(&ControlPresenter::SetTutorialMode, battle.IsTutorial());
  Call(&SkillButtonPresenter::SetPartyModel, *battle.Party);
  Call(&TribeFinishButtonPresenter::SetPartyModel, *battle.Party);
  std::vector<Ref<CharacterModel>> models;
  for (auto& member : battle.Members()) {
    models.push_back(&member->Model());
    member->ShowSkill = ShowSkill;
    // Skip(1) drops the first value delivered, so that EndSkill reacts only to later ones.
    member->model->IsUsingSkill.Skip(1).Subscribe([](bool isUsing) {
      if (!isUsing) EndSkill();
    }).AddTo(*member);
  }
  Call(&CharacterChangePresenter::SetModels, models);
  // Needs at least one member; the first one's team decides the color.
  Call(&BattleUIOutAreaView::SetTeamColor, models[0]->CharacterParameter.TeamId);
  if (const auto combo = Events::GetReference<ComboView>())
    battle.Party->ComboCount.Subscribe([combo](int hits) { combo->SetCombo(hits); }).AddTo(*combo);
  if (const auto panel = Events::GetReference<AutoRepeatView>()) {
    // The origin is copied into the callback, which runs long after the reference to the arguments
    // may have ended.
    battle.Control->ControlType.Subscribe([panel, quest = arguments.Origin](ControlType type) { panel->Initialize(type, quest); })
        .AddTo(*panel);
    // Once the type has become Manual, the subscription above runs Initialize again, which
    // deactivates the panel.
    panel->OnClickButton().Subscribe([control = battle.Control] { control->SetControlType(ControlType::Manual); }).AddTo(*panel);
  }
  Call(&UIBattleTimePresenter::SetLimitTime, arguments.LimitTime);
  Call(&UIBattleTimePresenter::SetLimitOverCallback, std::function<void()>());  // starts the display; BattleManager handles the end
  const auto* boss = WaveDataReader(battle.Stage->Waves()).GetBossCharacter();
  // Passes 0 if no wave has a boss. The preparation runs in the background, so Connect doesn't
  // wait for it.
  Play(&WarningView::Prepare, boss ? boss->Id : 0).Forget();
  Call(&DropRewardPresenter::SetData, battle.Stage->Waves(), arguments.NormalDropItemCount, arguments.RareDropItemCount);
}

void SetInputBlocker(bool isActive) { Call(&BattleOverlayAnimationView::SetActiveInputBlocker, isActive); }
void DropPadTouch() {
  Call(&VirtualPadView::StopMove);
  Call(&VirtualPadView::SetActive, false);
}

void SetWave(int wave, int count) { Call(&BattleOverlayAnimationView::SetWave, wave, count); }

// Both animations run together, and the task completes with the slower one.
Task<> ShowBlackBand() { co_await AllOf(Play(&UIBattleAreaSlideView::Hide), Play(&UIBattleBlackBandView::Show)); }
void HideBlackBand() {
  Play(&UIBattleBlackBandView::Hide).Forget();
  Play(&UIBattleAreaSlideView::Show).Forget();
}

Task<> BattleStart() {
  co_await Delay(0.4f);
  PlaySE(SEType::SeBattleStart);
  co_await Play(&BattleOverlayAnimationView::PlayBattleStart);
}

static Task<> WithoutControls(Task<> animation) {
  Play(&UIBattleBlackBandView::Hide).Forget();  // the animation has its own frame
  Play(&UIBattleAreaSlideView::Hide).Forget();
  co_await std::move(animation);
  // Reached even after a failed animation, because the callers pass tasks from Play, which has
  // already logged the exception. Otherwise the controls would stay hidden.
  Play(&UIBattleAreaSlideView::Show).Forget();
}

Task<> PlayLastWaveStart() { return WithoutControls(Play(&WarningView::PlayWarning)); }
Task<> Boss(int enemyId, std::function<void()> onCutIn) {
  // Starts as false. It is shared, because the callback is copied into the view and all copies
  // must see the same flag; so onCutIn runs once, whether the view or the line after the animation
  // comes first.
  const auto isShown = std::make_shared<bool>();
  const auto show = [=] {
    if (!std::exchange(*isShown, true)) onCutIn();
  };
  co_await WithoutControls(Play(&WarningView::PlayBossWarning, enemyId, std::function<void()>(show)));
  show();  // in case the animation is missing or has failed
  const auto boss = MasterDataManager::Get<MasterData::Enemies>().ListByKey(enemyId);
  Call(&BossStatusView::SetStatus, boss->Name, MasterConst::Attribute(boss->Attribute));
  // With 0, no track is started here, and PlayBossAppear has already stopped the previous one.
  if (boss->BgmCueId > 0) PlayMusic(MasterBgmCueId(boss->BgmCueId));
}
Task<> BossGauge(Ref<Object> boss, bool isMarked) {
  // Computes the position anew at each call, 3.2 above the boss, so that the icon can follow it.
  // Gives the zero vector when the reference is empty.
  const std::function<Vec3()> place = [boss] { return boss ? boss->WorldPosition() + Vec3(0, 3.2f) : Vec3(); };
  if (isMarked) Call(&BossStatusView::FollowBossIcon, place);
  return Play(&BossStatusView::RiseUpGaugeAsync);
}
void HideBossMark() { Call(&BossStatusView::DeactiveBossIcon); }

void ShowGoSign() {
  Call(&BattleOverlayAnimationView::ShowGoSign);
  Events::Execute<IActionLogMessageHandler>([](auto& log) { log.PopMessage(Text("BATTLE_ACTION_LOG_NEXT_WAVE")); });
}
void HideGoSign() { Play(&BattleOverlayAnimationView::HideGoSign).Forget(); }

Task<> LeaveField() { co_await Show(FadeManager::Instance()->FadeOut()); }
Task<> EnterField() { co_await Show(FadeManager::Instance()->FadeIn()); }

void DropReward(int spawnId, int wave, Vec3 position) { Call(&DropRewardPresenter::OnDropReward, spawnId, wave, position); }
void ChangeSideBand(int teamId) { Play(&BattleUIOutAreaView::ChangeSideBand, teamId).Forget(); }

Task<> FinisherStart() {
  // Holds the living members only, and stays empty if there is no battle manager.
  std::vector<MasterCharacterId> party;
  if (const auto battle = Events::GetReference<BattleManager>())
    for (auto& member : battle->Members())
      if (member->model->IsAlive()) party.push_back(member->model->CharacterParameter.ID);
  // Not awaited: the task completes when the button's effect and the images are done, even if the
  // bars are still moving.
  ShowBlackBand().Forget();
  co_await AllOf(Play(&BattleUITribeFinishView::ShowButtonFireAsync), Play(&BattleUITribeFinishView::LoadImageAsync, party));
}
Task<> FinisherCutIn() { return Play(&BattleUITribeFinishView::ShowCutinAsync); }
Task<> FinisherHit() { return Play(&BattleUITribeFinishView::ShowTribeHit); }
// Must follow each FinisherStart(), or the bars stay and the controls remain hidden.
void FinisherEnd() { HideBlackBand(); }

void ShowTutorialStep(TutorialState step, bool isShown) {
  isShown ? Call(&BattleTutorialView::ShowWindow, step) : Call(&BattleTutorialView::HideWindow);
}
Task<> CompleteTutorialStep(bool playsSuccess) { return Play(&BattleTutorialView::CompleteState, playsSuccess); }

void LastBlow() { Call(&UIBattleAreaSlideView::HideLower); }

// Darkens the battlefield and hides the controls before the victory animation.
Task<> Clear(bool isTutorial) {
  if (const auto blocks = Events::GetReference<UIBattleAreaSlideView>()) {
    // Fades the overlay from 0 to 0.5 in 0.5 seconds. The controls start to leave after 0.2
    // seconds, and the remaining 0.3 are awaited below. As the final alpha isn't 0, the overlay
    // stays active behind the victory text.
    const Tween veil = blocks->Fade(0, 0.5f, 0.5f);
    co_await Delay(0.2f);
    blocks->Hide().Forget();
    co_await veil.End();
  }
  if (const auto battle = Events::GetReference<BattleManager>())
    Call(&BattleOverlayAnimationView::PlaceVictoryText, battle->Controlled()->object->WorldPosition());
  PlaySE(SEType::SeAny02);
  co_await Play(&BattleOverlayAnimationView::PlayGameClear, isTutorial);
  if (!isTutorial) co_return;
  PlaySE(SEType::SeCmEvtPos);
  co_await Delay(0.5f);
}

// Lowers the music during the jingle.
static Task<> WaitFailedJingle() {
  // Down to 0.3 within 0.3 seconds, and after 5.5 seconds back to 1 within half a second.
  SetMusicVolume(0.3f, 0.3f);
  PlaySE(SEType::JgBattleRetire);
  co_await Delay(5.5f);
  SetMusicVolume(1, 0.5f);
}
Task<> GameOver() {
  // Runs beside the animation, so GameOver completes with the animation, whether or not the volume
  // has been restored.
  WaitFailedJingle().Forget();
  co_await Play(&BattleOverlayAnimationView::PlayGameOver);
}
void HideGameOver() {
  Call(&BattleOverlayAnimationView::HideGameOver);
  Call(&UIBattleTimePresenter::ResetTime);
}

// Null if the sound isn't initialized.
static Ref<BGMPlayer> Music() { return SoundManager::Instance()->IsInitialized() ? SoundManager::Instance()->BGM : nullptr; }
// While the sound isn't initialized, the request is dropped and not repeated later.
void PlayMusic(MasterBgmCueId music) {
  if (auto player = Music()) player->Play(music);
}
void StopMusic(float seconds) {
  if (auto player = Music()) player->Stop(seconds);
}
void SetMusicVolume(float volume, float seconds) {
  if (auto player = Music()) player->ChangeVolumeScale(volume, seconds);
}

}  // namespace Velnor::Battle::Presentation
