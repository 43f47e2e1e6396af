/*
 * Drives screens and the sub-scenes they share through loading, entrance and exit. OnCreate()
 * hides the canvas and lists the scenes to preload; OnStart() launches Begin(), which waits for
 * them, runs OnStartAsync() and then enters, or stays hidden if another scene is active. Enter()
 * brings in the sub-scenes together with the screen, and Exit() takes them out the same way.
 * hasEntered and hasLeft link these coroutines: a screen can be left while one of them is
 * suspended, so the flags are checked again after waits.
 */
#include "core/velnor_scene_base.h"

#include <algorithm>

#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/header_history.h"
#include "dialog/common_dialog.h"
#include "engine/draw/deferred_images.h"
#include "engine/scene/scenes.h"
#include "media/sound_manager.h"
#include "ui/ui_direction.h"

namespace Velnor {

static void Show(const Ref<CanvasGroup>& whole, bool isShown) {
  if (whole) whole->object->SetActive(isShown);
}

// ---------------------------------------------------------------- screens

void VelnorSceneBase::OnCreate() {
  SceneBase::OnCreate();
  if (!GameManager::IsInitialized()) GameManager::Instance()->Initialize();
  Show(wholeCanvasGroup, false);  // until Enter(), so that its animations start then
  // Runs before the lists are read, so a subclass can still set header, OptionalScenes or
  // PreloadScenes in it.
  OnAwake();
  const auto need = [this](const std::string& scene) {
    if (!std::ranges::count(PreloadScenes, scene)) PreloadScenes.push_back(scene);
  };
  if (!header.empty()) need("Header");
  // Without an active scene, this one counts as the current one.
  if (const auto active = ActiveScene(); !active || active.Get() == this) std::ranges::for_each(OptionalScenes, need);
  for (auto& scene : GameManager::Instance()->GetRequirePreloadScenes())
    if (!Scenes::Find(scene)) need(scene);
}

void VelnorSceneBase::OnStart() {
  SceneBase::OnStart();
  Begin().Forget();
}

// Loads the data that ships with the game, until it succeeds. The notice has literal texts, since the text table may be missing.
static Task<> LoadGame() {
  CommonDialogParameter notice{.Title = "起動エラー", .Message = "ゲームのデータを読み込めませんでした。", .IsSystemDialog = true};
  notice.SetNeutralButton("もう一度試す", SEType::SeOk);
  for (;;) {
    try {
      co_return co_await GameManager::Instance()->LoadAsync();
    } catch (const std::exception&) {
      LogException(std::current_exception());
    }
    // Opened after the handler, since C++ allows no co_await inside a catch block.
    const auto dialog = co_await CustomDialog<CommonDialogView>::Open(notice);
    co_await dialog->OnClickNeutralButton().First();
    co_await dialog->Close();
  }
}

Task<> VelnorSceneBase::Begin() {
  co_await WaitUntil([this] { return IsLoaded(); });
  const auto active = ActiveScene();
  isPreloaded = active && active.Get() != this;
  // A preloaded screen waits for the load instead of starting a second one.
  if (isPreloaded) co_await GameManager::IsLoaded().First();
  else co_await LoadGame();
  try {
    co_await OnStartAsync();
    co_await AwaitInitialized();
  } catch (const std::exception&) {
    // Kept for Enter(), which rethrows it: a preloaded screen that is never opened shows no error.
    startFailure = std::current_exception();
  }
  // hasEntered alone isn't enough, because Exit() clears it again.
  if (hasEntered || hasLeft) co_return;  // already entered by GameManager, or OnStartAsync() has changed the screen
  if (isPreloaded) Hide();
  else co_await Enter(GameManager::GetPreviousSceneName());
}

static Task<> GiveUp() {
  // If even the dialog fails, the change to the title screen must still happen.
  try {
    co_await CommonDialog::ShowErrorDialog(Text("UNKNOWN_API_RESULT_CODE_TITLE"), Text("SCREEN_FAILED"));
  } catch (const std::exception&) {
    LogException(std::current_exception());
  }
  GameManager::ChangeScene(::SceneName::Title);
}

Task<> VelnorSceneBase::RunOrReturnToTitle(Task<> navigation) {
  const ::SceneName screen = GameManager::GetCurrentSceneName();
  try {
    co_return co_await std::move(navigation);
  } catch (const std::exception&) {
    LogException(std::current_exception());
  }
  // A navigation that failed after the screen had changed leaves the new screen alone.
  if (GameManager::GetCurrentSceneName() == screen) co_await GiveUp();
}

Task<> VelnorSceneBase::Enter(SceneName prevSceneName) {
  // Set before the first wait, so that Begin(), if still running, doesn't enter a second time.
  hasEntered = true;
  try {
    if (startFailure) std::rethrow_exception(startFailure);
    co_return co_await EnterAll(prevSceneName);
  } catch (const std::exception&) {
    if (!hasEntered) throw;  // already left: nothing to recover
    LogException(std::current_exception());
  }
  co_await GiveUp();
}

Task<> VelnorSceneBase::EnterAll(SceneName prevSceneName) {
  std::vector<Task<>> loads;  // while the screen is covered
  for (const SEType effect : PreloadSounds) loads.push_back(SoundManager::Instance()->SE->PreLoad(effect));
  if (wholeCanvasGroup) loads.push_back(LoadDeferredImages(wholeCanvasGroup->object));
  co_await AllOf(std::move(loads));
  if (!hasEntered) co_return;  // already left: GetArguments() would return those of the next screen
  if (!header.empty()) Events::Execute<IHeader>([this](IHeader& bar) { bar.Show(Text(header)); });
  if (initializeBGM != BGMType::None) SoundManager::Instance()->BGM->Play(initializeBGM, 0.25f);
  // Rebuilt at each entrance; the cast drops names whose scene isn't found or isn't a sub-scene.
  subScenes.clear();
  for (auto& name : PreloadScenes)
    if (auto* sub = dynamic_cast<VelnorSubSceneBase*>(GetSceneBaseByName(name).Get())) subScenes.push_back(sub);
  std::vector<Task<>> entrances;
  for (auto& sub : subScenes) entrances.push_back(sub->Enter());
  entrances.push_back(CoEntranceDirection(prevSceneName));
  co_await AllOf(std::move(entrances));
}

// True after Exit() has begun, or while a requested change is still waiting.
bool VelnorSceneBase::HasOpenedAnotherScreen() const { return !hasEntered || GameManager::IsScreenWaiting(); }

void VelnorSceneBase::ReturnToPreviousScreen() {
  // An empty result means there is no step back to take, so Home is opened.
  const auto back = HeaderHistory::Instance()->TakeNewest();
  back ? back() : GameManager::ChangeScene(::SceneName::Home);
}

Task<> VelnorSceneBase::Exit(SceneName nextSceneName) {
  // Changed before any wait, so an entrance that is still running sees that the screen was left.
  hasEntered = false;
  hasLeft = true;
  std::vector<Task<>> exits;
  for (auto& sub : subScenes)
    if (sub) exits.push_back(sub->Exit());
  exits.push_back(CoExitDirection(nextSceneName));
  co_await AllOf(std::move(exits));
}

Task<> VelnorSceneBase::CoEntranceDirection(SceneName) {
  Show(wholeCanvasGroup, true);
  co_await FadeManager::Instance()->FadeIn();
}
Task<> VelnorSceneBase::CoExitDirection(SceneName next) {
  if (wholeCanvasGroup && !wholeCanvasGroup->object->IsActive()) co_return;  // never shown
  // The canvas goes off only after the fade-out has finished.
  co_await FadeManager::Instance()->FadeOut(next, GameManager::GetPreviousSceneName());
  Show(wholeCanvasGroup, false);
}

void VelnorSceneBase::Hide() {
  Show(wholeCanvasGroup, false);
  for (auto& sub : subScenes)
    if (sub) sub->Hide();
}

// ---------------------------------------------------------------- shared parts of screens

void VelnorSubSceneBase::OnCreate() {
  SceneBase::OnCreate();
  OnAwake();
}

void VelnorSubSceneBase::OnStart() {
  SceneBase::OnStart();
  Begin().Forget();
}

// Never enters by itself, unlike a screen: EnterAll() of the screen that lists it does that.
Task<> VelnorSubSceneBase::Begin() {
  co_await WaitUntil([this] { return IsLoaded(); });
  co_await OnStartAsync();
}

Task<> VelnorSubSceneBase::CoEntranceDirection() {
  if (!wholeCanvasGroup) co_return;
  Show(wholeCanvasGroup, true);
  co_await UIDirection::EnterScreenByFade(wholeCanvasGroup, true);
}
Task<> VelnorSubSceneBase::CoExitDirection() {
  if (!wholeCanvasGroup) co_return;
  co_await UIDirection::EnterScreenByFade(wholeCanvasGroup, false);
  Show(wholeCanvasGroup, false);
}
void VelnorSubSceneBase::Hide() { Show(wholeCanvasGroup, false); }

}  // namespace Velnor
