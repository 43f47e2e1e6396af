/*
 * Runs the HUD parts that lie over the battle: messages, start and end animations, combo counter,
 * countdown and action log. Most of them show an object, wait and hide it again. The countdown
 * instead compares a fixed end time with the battle's clock in each frame and reports once when
 * time is up.
 */
#include "battle/hud/overlays.h"

#include "battle/hud/hud.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"

namespace Velnor::Battle::UI {

// ---------------------------------------------------------------- message

void PopupView::ShowMessage(const std::string& message) {
  popupObject->SetActive(true);
  text->text = message;
  // The lambda gets the view as a parameter instead of capturing it: the lambda object is gone
  // after this statement, while parameters live on in the coroutine.
  timer = [](Ref<PopupView> self) -> Task<> {
    co_await self->Delay(2);
    self->popupObject->SetActive(false);
  }(this);
}

// ---------------------------------------------------------------- full-screen animations

void BattleOverlayAnimationView::SetWave(int currentWave, int maxWave) {
  waveCurrentNumImage->SetNum(currentWave);
  waveMaxNumImage->SetNum(maxWave);
}

Task<> BattleOverlayAnimationView::PlayBattleStart() {
  startAnimation->object->SetActive(true);
  co_await startAnimation->Play("battle_start");
  startAnimation->object->SetActive(false);
  // Sent only after the animation has ended and is hidden.
  gameStartSubject.Send();
}

void BattleOverlayAnimationView::ShowGoSign() {
  nextWave->object->SetActive(true);
  // Not awaited, since the sign stays until HideGoSign.
  nextWave->Play("go_loop").Forget();
}
Task<> BattleOverlayAnimationView::HideGoSign() {
  // Lets callers hide the sign without knowing whether it is shown.
  if (!nextWave->object->IsActive()) co_return;
  co_await nextWave->Play("go_end");
  nextWave->object->SetActive(false);
}

void BattleOverlayAnimationView::PlaceVictoryText(Vec3 winner) {
  constexpr float beside = 400;
  Object& word = *gameClearAnimation->object;
  const float place = GetViewportPosition(*word.Parent(), winner).x;
  // Puts the text on the side towards the middle, so that it doesn't cover the winner: -200 gives
  // 200, and 300 gives -100.
  word.transform.position.x = place + (place < 0 ? beside : -beside);
}
Task<> BattleOverlayAnimationView::PlayGameClear(bool isTutorial) {
  gameClearAnimation->object->SetActive(true);
  gameClearAnimation->Play("battle_clear").Forget();
  // Waits for a fixed time instead of the animation's end; the text stays visible afterwards.
  co_await Delay(isTutorial ? 0.7f : 1.2f);
}
Task<> BattleOverlayAnimationView::PlayGameOver() {
  gameOverAnimation->object->SetActive(true);
  gameOverAnimation->Play("battle_over").Forget();
  co_await Delay(3);
}

void ComboView::SetCombo(int hits) {
  // A single hit isn't a combo yet; the counter appears from the second one.
  root->SetActive(hits > 1);
  if (hits < 2) return;
  count->SetNum(hits);
  // Hits can follow faster than the animation ends, and two of them would compete for the same
  // scale.
  pop.Kill();
  pop = Sequence(this).Append(Scale(count->object, 1.25f, 0.05f)).Append(Scale(count->object, 1, 0.08f));
}

// ---------------------------------------------------------------- countdown

void UIBattleTimeView::UpdateTimeText(float timeNum) {
  // 125 seconds are shown as 2 and 5.
  const int seconds = ToInt(timeNum);
  minuteNumImage->SetNumFill(seconds / 60);
  secondNumImage->SetNumFill(seconds % 60);
}
void UIBattleTimeView::SetUnLimit() {
  minuteNumImage->SetEmpty();
  secondNumImage->SetEmpty();
}

static float BattleTime() {
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  return provider ? provider->CurrentTime() : 0;
}

void UIBattleTimePresenter::SetLimitTime(float limit) {
  baseLimitTime = limit;
  // Stored as a point on the battle's clock, so the remaining time needs no adding up of frames.
  endTime = BattleTime() + limit;
  limitTime.Set(std::max(0.0f, limit));
  if (IsUnLimit()) view->SetUnLimit();
  else view->UpdateTimeText(limit);
}
void UIBattleTimePresenter::SetLimitOverCallback(std::function<void()> callback) {
  gameFailed = std::move(callback);
  // Setting a limit alone doesn't start the countdown; this or ResetTime does.
  isCountDown = true;
}
// Starts again with the full limit of the last SetLimitTime and keeps the callback.
void UIBattleTimePresenter::ResetTime() {
  endTime = BattleTime() + baseLimitTime;
  isCountDown = true;
}

void UIBattleTimePresenter::OnFrame() {
  PresenterBase::OnFrame();
  if (!isCountDown || IsUnLimit()) return;
  const float left = endTime - BattleTime();
  // Observers and the display never see a negative time, but the check below needs the unclamped
  // value.
  limitTime.Set(std::max(0.0f, left));
  view->UpdateTimeText(*limitTime);
  if (left >= 0) return;
  // Cleared before the callback, so that it runs only once and may itself restart the countdown
  // with ResetTime.
  isCountDown = false;
  if (gameFailed) gameFailed();
}

// ---------------------------------------------------------------- action log

static constexpr std::size_t maxLines = 4;

void ActionLogPresenter::Initialize() {
  contentPrefab->SetActive(false);
}

void ActionLogPresenter::PopMessage(const std::string& text) {
  // Makes room first: a fifth message removes the oldest of four at once, even if its time isn't
  // over.
  if (lines.size() >= maxLines) {
    lines.front()->DetachAndDestroy();
    lines.erase(lines.begin());
  }
  const Ref<Object> line = &Copy(*contentPrefab, contentPrefab->Parent());
  line->GetInChildren<Label>()->text = text;
  line->SetActive(true);
  lines.push_back(line);
  ShowLine(line).Forget();
}

Task<> ActionLogPresenter::ShowLine(Ref<Object> line) {
  co_await Delay(3);
  if (!line) co_return;  // already replaced by a newer one
  co_await MovePivot(line, {2, line->transform.pivot.y}, 0.4f);
  // Leaves the list before it is destroyed, so that PopMessage counts and removes only lines that
  // still exist.
  std::erase(lines, line);
  line->Destroy();
}

}  // namespace Velnor::Battle::UI
