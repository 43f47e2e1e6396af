#pragma once
#include "engine/core/clock.h"
#include "scenario/adv_resources.h"
#include "scenario/adv_views.h"

namespace Velnor {

// Plays a story scene on top of the current screen. Only one instance can exist at a time.
class AdvManager : public VorbexBase {
 public:
  using ScenarioCategory = AdvCommonData::ScenarioCategory;
  static constexpr const char* Prefab = "Prefabs/Adv/Adv";

  // Complete sequence: fades out and plays the scene, or shows an error if it can't be loaded. The screen stays covered until the result is
  // disposed, so that the caller can first send requests or change the screen.
  static Task<Subscription> Play(ScenarioCategory category, int id);
  static Task<Subscription> Play(AdvCommonData commonData);

  // The steps of that sequence, for callers that run them one by one.
  static Ref<AdvManager> CreateInstance();
  Task<bool> LoadAsyncResources(ScenarioCategory category, int id);
  Task<bool> LoadAsyncResources(AdvCommonData commonData);
  Task<> Play();  // completes when the scene has ended or the player skips it
  void ReleaseInstance() { object->DetachAndDestroy(); }

  LAYOUT_OF(VorbexBase, AdvManager, advResources, backgroundView, characterController, effectView, messageWindow, menuView,
            screenInput, stillPhotoView, waitInputIcon, canvasGroup, canvasGroupUI);

 private:
  Task<bool> Load(std::optional<AdvCommonData> commonData, std::string failure);
  void SetupView();
  Task<> Run();
  Task<> UncoverStuckScreen();
  void OnClickScreen();
  void ShowUI() { SetVisibleUI(true); }
  void HideUI() { SetVisibleUI(false); }
  void SetVisibleUI(bool isVisible);
  Task<> ShowPlotDialog();
  void RestoreBgm();

  // Command handlers. The script continues when the task completes.
  Task<> PlayCommand(const ScriptCommand& command);
  Task<> PlayControlAction(const ScriptCommandControl& command);
  Task<> PlayMessageAction(const ScriptCommandMessage& command);
  Task<> PlayImageAction(const ScriptCommandImage& command);
  Task<> PlaySoundAction(const ScriptCommandSound& command);
  Task<> PlayScreenEffectAction(const ScriptCommandScreenEffect& command);
  Task<> PlayMenuAction(const ScriptCommandMenu& command);
  Task<> Say(ScriptCommandMessage command);
  Task<> ChangeStill(const ScriptCommandImage& command);
  void PlaceCharacter(const ScriptCommandImage& command);

  Ref<AdvResources> advResources;
  Ref<AdvBackgroundView> backgroundView;
  Ref<AdvCharacterController> characterController;
  Ref<AdvEffectView> effectView;
  Ref<AdvMessageWindow> messageWindow;
  Ref<AdvMenuView> menuView;
  Ref<AdvScreenInput> screenInput;
  Ref<AdvStillPhotoView> stillPhotoView;
  Ref<Object> waitInputIcon;
  Ref<CanvasGroup> canvasGroup, canvasGroupUI;

  static inline auto& instance = *new Ref<AdvManager>;
  std::string beforeBgmName;  // music of the screen below, played again afterwards
  bool isFinish = false, isPause = false, isVisibleUI = true;
  Subject<> tap{this};  // taps that advance the script
};

}  // namespace Velnor
