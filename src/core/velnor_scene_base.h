#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "framework/scene_base.h"
#include "media/sound_define.h"

enum class SceneName : int;

namespace Velnor {

// Root of a scene that several screens contain, such as the header or the battle controls. It enters and exits with them.
class VelnorSubSceneBase : public SceneBase {
 public:
  Task<> Enter() { return CoEntranceDirection(); }
  Task<> Exit() { return CoExitDirection(); }
  virtual void Hide();

  void OnCreate() override;
  void OnStart() override;
  LAYOUT_FIELDS(SceneBase, wholeCanvasGroup)

 protected:
  virtual void OnAwake() {}
  virtual Task<> OnStartAsync() { co_return; }  // after its PreloadScenes are loaded
  virtual Task<> CoEntranceDirection();
  virtual Task<> CoExitDirection();
  Ref<CanvasGroup> wholeCanvasGroup;

 private:
  Task<> Begin();
};

// Root of a screen. If it was loaded in advance, beside another screen, it stays hidden until GameManager changes to it.
class VelnorSceneBase : public SceneBase {
 public:
  Task<> Enter(SceneName prevSceneName);  // on failure: shows an error, then returns to the title screen
  Task<> Exit(SceneName nextSceneName);
  virtual void Hide();
  // Runs an automatic change of the screen, which the player couldn't repeat. On failure, shows an error and returns to the title screen.
  static Task<> RunOrReturnToTitle(Task<> navigation);
  bool IsEntered() const { return hasEntered; }  // between Enter() and Exit()
  bool IsSeen() const { return hasEntered && (!wholeCanvasGroup || wholeCanvasGroup->object->IsActive()); }  // entered and visible

  void OnCreate() override;
  void OnStart() override;
  LAYOUT_FIELDS(SceneBase, wholeCanvasGroup, initializeBGM, header, OptionalScenes, PreloadSounds)

 protected:
  virtual void OnAwake() {}
  // Called after its PreloadScenes and the game's common data are loaded, and before it is entered.
  virtual Task<> OnStartAsync() { co_return; }
  virtual Task<> CoEntranceDirection(SceneName prevSceneName);
  virtual Task<> CoExitDirection(SceneName nextSceneName);
  bool HasOpenedAnotherScreen() const;   // the entrance has requested another screen, so this one stays covered
  static void ReturnToPreviousScreen();  // even while back buttons are blocked
  Ref<CanvasGroup> wholeCanvasGroup;
  bool isPreloaded = false;
  std::string header;  // text key of the title in the header bar; empty: the screen sets up the header itself, or has none
  std::vector<std::string> OptionalScenes;  // preloaded only by the current screen, so that two screens can list each other
  std::vector<SEType> PreloadSounds;        // one effect of each cue sheet that it uses, except the common one

 private:
  Task<> Begin();
  Task<> EnterAll(SceneName prevSceneName);
  BGMType initializeBGM = BGMType::None;
  bool hasEntered = false, hasLeft = false;
  std::exception_ptr startFailure;
  std::vector<Ref<VelnorSubSceneBase>> subScenes;
};

}  // namespace Velnor
