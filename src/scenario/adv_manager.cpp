/*
 * Runs a story scene on top of the current screen. PlayCovered fades out, creates the instance,
 * loads its resources, plays it and hands back a handle that keeps the screen covered. During
 * playback Run steps through the commands until the script ends or isFinish is set, while isPause
 * and isVisibleUI hold back the next command. CreateInstance stops the music of the screen below,
 * and RestoreBgm starts it again after playback or a failed load.
 */
#include "scenario/adv_manager.h"

#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/loading_manager.h"
#include "dialog/questions.h"
#include "media/sound_manager.h"

namespace Velnor {

// ---------------------------------------------------------------- complete sequence

// Fades in when disposed, unless the game is changing to another screen, which fades in by itself.
static Subscription Cover() {
  return Subscription([] {
    if (!GameManager::IsChangingScene()) FadeManager::Instance()->FadeIn().Forget();
  });
}

template <class... Scene>
static Task<Subscription> PlayCovered(Scene... scene) {
  const auto block = HeaderHistory::Instance()->GetBlockHandler();
  co_await FadeManager::Instance()->FadeOut();
  // Created before the instance, so that the screen is uncovered again if CreateInstance throws.
  Subscription cover = Cover();
  const auto stage = AdvManager::CreateInstance();
  // Releases the instance on every way out, including exceptions; otherwise the next
  // CreateInstance would find it still registered.
  const Subscription release([stage] {
    if (stage) stage->ReleaseInstance();
  });
  if (co_await stage->LoadAsyncResources(scene...)) co_await stage->Play();
  // Playback or the error dialog may have left the screen visible, but the caller is promised a
  // covered one.
  co_await FadeManager::Instance()->FadeOut();
  co_return cover;
}
Task<Subscription> AdvManager::Play(ScenarioCategory category, int id) { return PlayCovered(category, id); }
Task<Subscription> AdvManager::Play(AdvCommonData commonData) { return PlayCovered(commonData); }

Ref<AdvManager> AdvManager::CreateInstance() {
  const auto bgm = SoundManager::Instance()->BGM;
  // Read before Stop, while the name still belongs to the music being played.
  const std::string before = bgm->PlayingBgmName;
  bgm->Stop(1);
  if (instance) throw InvalidOperation("すでにADVインスタンスが作成されています");
  const auto stage = Instantiate(Prefab, &Scenes::Active());
  if (!stage) throw InvalidOperation(Format("[ {0} ]をResourcesからロードできませんでした", Prefab));
  instance = stage->Get<AdvManager>();
  instance->beforeBgmName = before;
  return instance;
}

Task<bool> AdvManager::LoadAsyncResources(ScenarioCategory category, int id) {
  const char* name = category == ScenarioCategory::Story ? "Story" : "Event";
  // An unknown id gives no data; Load then takes the same path as for a script that can't be
  // loaded.
  const auto commonData = AdvCommonData::Create(category, id);
  if (!commonData) LogError(Format("指定されたIDのADVシナリオを見つけられませんでした: カテゴリ = {0} , Id = {1}", name, id));
  return Load(commonData, TextManager::Format("ADV_LOAD_ERROR_ID", name, id));
}
Task<bool> AdvManager::LoadAsyncResources(AdvCommonData commonData) {
  return Load(commonData, TextManager::Format("ADV_LOAD_ERROR_NAME", commonData.Name));
}

Task<bool> AdvManager::Load(std::optional<AdvCommonData> commonData, std::string failure) {
  auto waiting = LoadingManager::CreateConnectingNoMessageTypeView();  // loading indicator, appears only after a while
  const bool isLoaded = commonData && co_await advResources->Initialize(*commonData);
  waiting.Dispose();
  if (isLoaded) {
    SetupView();
    co_return true;
  }
  // PlayCovered has faded the screen out by now, and the dialog has to be seen.
  FadeManager::Instance()->ShowScreen();
  RestoreBgm();
  co_await CommonDialog::ShowErrorDialog(Text("ADV_LOAD_ERROR_TITLE"), failure);
  co_return false;
}

void AdvManager::RestoreBgm() {
  if (!beforeBgmName.empty()) SoundManager::Instance()->BGM->Play(beforeBgmName, 0.25f, true, true);
}

Task<> AdvManager::Play() {
  const auto block = HeaderHistory::Instance()->GetBlockHandler();
  // The first task to complete ends the scene. Run does so at the end of the script; the wait for
  // isFinish reacts to a skip even while a command is still in progress. UncoverStuckScreen loops
  // without end and only watches alongside.
  co_await FirstOf(Run(), UncoverStuckScreen(), WaitUntil([this] { return isFinish; }));
  const auto sound = SoundManager::Instance();
  sound->BGM->Stop(0.25f);
  sound->SE->Stop();
  sound->SE->StopFade(0.25f);
  // Matches the fades of 0.25 seconds, so that the volume scales are reset and the old music
  // returns only after them.
  co_await Delay(0.25f);
  sound->BGM->ResetVolumeScale();
  sound->SE->ResetVolumeScale();
  RestoreBgm();
  sound->UnloadUnused();
}

// ---------------------------------------------------------------- playback

void AdvManager::SetupView() {
  // Load gets here only on success, so the controls aren't connected before there is a script to
  // act on.
  menuView->OnClickSkipButton().Subscribe([this] { ShowPlotDialog().Forget(); }).AddTo(*this);
  menuView->OnClickHideButton().Subscribe([this] { HideUI(); }).AddTo(*this);
  screenInput->OnClick.Subscribe([this] { OnClickScreen(); }).AddTo(*this);
  Punch(waitInputIcon, {0, 15}, 1, 1).SetEase(Ease::InOutQuad).SetLoops(0);
  canvasGroup->object->SetActive(true);
}

// Executes one command per frame, so that an endless loop in a script can't freeze the game. Commands that fail are skipped.
Task<> AdvManager::Run() {
  for (; !isFinish && advResources->GetCurrentCommand(); co_await NextFrame()) {
    co_await WaitUntil([this] { return !isPause && isVisibleUI; });
    try {
      co_await PlayCommand(*advResources->GetCurrentCommand());
    } catch (const std::exception& failure) {
      LogError(advResources->GetCurrentCommand()->where + ": " + failure.what());
    }
    // Stands outside the try block so that a failed command is stepped over too; otherwise it
    // would be repeated forever.
    advResources->NextStepCommand();
  }
}

// Fades in when a script leaves the screen covered for 3 seconds, since the player could neither read nor skip.
Task<> AdvManager::UncoverStuckScreen() {
  const auto cover = FadeManager::Instance();
  for (;;) {
    co_await WaitUntil([cover] { return cover->Alpha() == 1; });
    // FirstOf gives the position of the task that finished first: 1 is the delay, so the cover has
    // stayed for the full time. With 0 the script has uncovered the screen itself, and the watch
    // starts over.
    if (co_await FirstOf(WaitUntil([cover] { return cover->Alpha() < 1; }), Delay(3)) == 1) co_await cover->FadeIn();
  }
}

void AdvManager::SetVisibleUI(bool isVisible) {
  isVisibleUI = isVisible;
  canvasGroupUI->alpha = isVisible ? 1 : 0;
  // Alpha alone would leave invisible buttons that still react.
  canvasGroupUI->takesPointers = isVisible;
}

void AdvManager::OnClickScreen() {
  // While the interface is hidden, a tap only brings it back and doesn't advance the script.
  if (isVisibleUI) return tap.Send();
  PlaySE(SEType::SeDialogOpen);
  ShowUI();
}

Task<> AdvManager::ShowPlotDialog() {
  isPause = true;
  canvasGroup->isInteractable = false;
  // After a skip the pause and the blocked input stay in force, so no further command starts while
  // Play winds up.
  if (co_await ShowAdvPlot(advResources->GetScenarioTitle(), advResources->GetPlotText())) isFinish = true;
  else isPause = false, canvasGroup->isInteractable = true;
}

}  // namespace Velnor
