#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "engine/core/stream.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "ui/num_image.h"

namespace Velnor::Battle::UI {

// A short line at the foot of the screen, for two seconds.
class PopupView : public ViewBase {
 public:
  Ref<Object> popupObject;
  Ref<Label> text;
  LAYOUT_OF(ViewBase, PopupView, popupObject, text);
  void ShowMessage(const std::string& message);

 private:
  Task<> timer;
};

// The moments of a fight that fill the screen: its start, the way on, the end.
class BattleOverlayAnimationView : public ViewBase {
 public:
  Ref<Timeline> startAnimation, nextWave, gameClearAnimation, gameOverAnimation;
  Ref<NumImage> waveCurrentNumImage, waveMaxNumImage;
  std::vector<Ref<CanvasGroup>> thumbBlocks;  // skills and bench
  LAYOUT_OF(ViewBase, BattleOverlayAnimationView, startAnimation, nextWave, gameClearAnimation, gameOverAnimation,
            waveCurrentNumImage, waveMaxNumImage, thumbBlocks);

  void Initialize() { nextWave->object->SetActive(false); }
  void SetWave(int currentWave, int maxWave);
  Task<> PlayBattleStart();
  Stream<> GameStartObservable() const { return gameStartSubject; }
  void ShowGoSign();
  Task<> HideGoSign();
  void StandBeside(Vec3 winner);  // the word does, wherever the street lets the camera stop
  Task<> PlayGameClear(bool isTutorial);
  Task<> PlayGameOver();
  void HideGameOver() { gameOverAnimation->object->SetActive(false); }
  void SetActiveInputBlocker(bool isActive) {
    for (auto& block : thumbBlocks) block->isInteractable = !isActive;
  }

 private:
  Subject<> gameStartSubject{this};
};

// How many hits in a row.
class ComboView : public ViewBase {
 public:
  Ref<Object> root;
  Ref<NumImage> count;
  LAYOUT_OF(ViewBase, ComboView, root, count);
  void SetCombo(int hits);

 private:
  Tween pop;
};

// What is left of the limit.
class UIBattleTimeView : public ViewBase {
 public:
  Ref<BattleNumImage> minuteNumImage, secondNumImage;
  LAYOUT_OF(ViewBase, UIBattleTimeView, minuteNumImage, secondNumImage);
  void UpdateTimeText(float timeNum);
  void SetUnLimit();
};

// Runs the clock down, on the battle's own time.
class UIBattleTimePresenter : public PresenterBase {
 public:
  Ref<UIBattleTimeView> view;
  LAYOUT_OF(PresenterBase, UIBattleTimePresenter, view);

  void SetLimitTime(float limitTime);                        // 0 or less: there is none
  void SetLimitOverCallback(std::function<void()> gameFailed);  // and starts it
  void ResetTime();                                          // the whole limit again
  const Observable<float>& LimitTime() const { return limitTime; }
  void OnFrame() override;

 private:
  bool IsUnLimit() const { return baseLimitTime <= 0; }
  Observable<float> limitTime{this};
  float baseLimitTime = 0, endTime = 0;
  bool isCountDown = false;
  std::function<void()> gameFailed;
};

// The four last things that have happened.
class ActionLogPresenter : public PresenterBase, public IActionLogMessageHandler {
 public:
  Ref<Object> contentPrefab;
  LAYOUT_OF(PresenterBase, ActionLogPresenter, contentPrefab);
  void PopMessage(const std::string& text) override;

 protected:
  void Initialize() override;

 private:
  Task<> ShowLine(Ref<Object> line);
  std::vector<Ref<Object>> lines;  // the oldest first
};

}  // namespace Velnor::Battle::UI
