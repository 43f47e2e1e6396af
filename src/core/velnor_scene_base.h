#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "framework/scene_base.h"
#include "media/sound_define.h"

enum class SceneName : int;

namespace Velnor {

// A part of screens that enters and leaves with them: the header, the battle's controls.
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
  virtual Task<> OnStartAsync() { co_return; }  // once its preloads are in
  virtual Task<> CoEntranceDirection();
  virtual Task<> CoExitDirection();
  Ref<CanvasGroup> wholeCanvasGroup;

 private:
  Task<> Begin();
};

// The root of a screen. One that is loaded beside another screen stays hidden until GameManager changes to it.
class VelnorSceneBase : public SceneBase {
 public:
  Task<> Enter(SceneName prevSceneName);  // when that fails, a notice, and then the title
  Task<> Exit(SceneName nextSceneName);
  virtual void Hide();
  // Runs what leads on from a screen where nothing else does. When that fails: a notice, and then the title.
  static Task<> LeadOn(Task<> way);
  bool IsEntered() const { return hasEntered; }  // and not left yet
  bool IsSeen() const { return hasEntered && (!wholeCanvasGroup || wholeCanvasGroup->object->IsActive()); }  // and shows itself

  void OnCreate() override;
  void OnStart() override;
  LAYOUT_FIELDS(SceneBase, wholeCanvasGroup, initializeBGM, header, OptionalScenes, PreloadSounds)

 protected:
  virtual void OnAwake() {}
  // Once its preloads and the game's own load are in; it enters when its presenters are ready, too.
  virtual Task<> OnStartAsync() { co_return; }
  virtual Task<> CoEntranceDirection(SceneName prevSceneName);
  virtual Task<> CoExitDirection(SceneName nextSceneName);
  bool HasLedElsewhere() const;  // the entrance itself, which then uncovers nothing
  static void LeadBack();        // though the player himself can't go back as long as the screen is covered
  Ref<CanvasGroup> wholeCanvasGroup;
  bool isPreloaded = false;
  std::string header;  // the key of its title; none: the screen speaks to the header itself, or has none
  std::vector<std::string> OptionalScenes;  // loaded beside it only when it is the screen itself: two screens may name each other
  std::vector<SEType> PreloadSounds;        // one of each cue sheet that it plays from, but for the common one

 private:
  Task<> Begin();
  Task<> EnterAll(SceneName prevSceneName);
  BGMType initializeBGM = BGMType::None;
  bool hasEntered = false, hasLeft = false;
  std::exception_ptr startFailure;
  std::vector<Ref<VelnorSubSceneBase>> subScenes;
};

}  // namespace Velnor
