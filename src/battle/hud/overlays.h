#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "engine/core/stream.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "ui/num_image.h"

namespace Velnor::Battle::UI {

// Message at the bottom of the screen, shown for two seconds.
class PopupView : public ViewBase {
 public:
  Ref<Object> popupObject;
  Ref<Label> text;
  LAYOUT_OF(ViewBase, PopupView, popupObject, text);
  void ShowMessage(const std::string& message);

 private:
  Task<> timer;
};

// Full-screen animations: start, way to the next wave, victory, defeat.
class BattleOverlayAnimationView : public ViewBase {
 public:
  Ref<Timeline> startAnimation, nextWave, gameClearAnimation, gameOverAnimation;
  Ref<NumImage> waveCurrentNumImage, waveMaxNumImage;
  std::vector<Ref<CanvasGroup>> inputBlocks;  // skill buttons and reserve; SetActiveInputBlocker() disables them
  LAYOUT_OF(ViewBase, BattleOverlayAnimationView, startAnimation, nextWave, gameClearAnimation, gameOverAnimation,
            waveCurrentNumImage, waveMaxNumImage, inputBlocks);

  void Initialize() { nextWave->object->SetActive(false); }
  void SetWave(int currentWave, int maxWave);
  Task<> PlayBattleStart();
  Stream<> GameStartObservable() const { return gameStartSubject; }
  void ShowGoSign();
  Task<> HideGoSign();
  void PlaceVictoryText(Vec3 winner);  // next to the winner's position on the battlefield
  Task<> PlayGameClear(bool isTutorial);
  Task<> PlayGameOver();
  void HideGameOver() { gameOverAnimation->object->SetActive(false); }
  void SetActiveInputBlocker(bool isActive) {
    for (auto& block : inputBlocks) block->isInteractable = !isActive;
  }

 private:
  Subject<> gameStartSubject{this};
};

// Combo counter.
class ComboView : public ViewBase {
 public:
  Ref<Object> root;
  Ref<NumImage> count;
  LAYOUT_OF(ViewBase, ComboView, root, count);
  void SetCombo(int hits);

 private:
  Tween pop;
};

// Display of the remaining time.
class UIBattleTimeView : public ViewBase {
 public:
  Ref<BattleNumImage> minuteNumImage, secondNumImage;
  LAYOUT_OF(ViewBase, UIBattleTimeView, minuteNumImage, secondNumImage);
  void UpdateTimeText(float timeNum);
  void SetUnLimit();
};

// Countdown of the time limit, in battle time.
class UIBattleTimePresenter : public PresenterBase {
 public:
  Ref<UIBattleTimeView> view;
  LAYOUT_OF(PresenterBase, UIBattleTimePresenter, view);

  void SetLimitTime(float limitTime);                        // 0 or less: no limit
  void SetLimitOverCallback(std::function<void()> gameFailed);  // also starts the countdown
  void ResetTime();                                          // restarts with the full limit
  const Observable<float>& LimitTime() const { return limitTime; }
  void OnFrame() override;

 private:
  bool IsUnLimit() const { return baseLimitTime <= 0; }
  Observable<float> limitTime{this};
  float baseLimitTime = 0, endTime = 0;
  bool isCountDown = false;
  std::function<void()> gameFailed;
};

// Log of the last four actions.
class ActionLogPresenter : public PresenterBase, public IActionLogMessageHandler {
 public:
  Ref<Object> contentPrefab;
  LAYOUT_OF(PresenterBase, ActionLogPresenter, contentPrefab);
  void PopMessage(const std::string& text) override;

 protected:
  void Initialize() override;

 private:
  Task<> ShowLine(Ref<Object> line);
  std::vector<Ref<Object>> lines;  // oldest first
};

}  // namespace Velnor::Battle::UI
