/*
 * Shows the text window and button pointer of one tutorial step at a time, and an animation when a
 * step succeeds. currentState decides which pointer is switched on or off.
 */
#include "battle/hud/tutorial_view.h"

#include "common/text_manager.h"
#include "media/sound_manager.h"

namespace Velnor::Battle::UI {

// Pointer to the button that the current tutorial step is about, if any.
Ref<Object> BattleTutorialView::Pointer() const {
  switch (currentState) {
    case TutorialState::State3: return skillPointer;
    case TutorialState::State4: return spSkillPointer;
    case TutorialState::State5: return changePointer;
    case TutorialState::State7: return finisherPointer;
    default: return {};
  }
}

void BattleTutorialView::ShowWindow(TutorialState step) {
  // Has to come before currentState changes, since it finds the old pointer through it; otherwise
  // that pointer would stay visible.
  HideWindow();
  currentState = step;
  // State1 has the value 0 but the texts count from 1, so State3 reads BATTLE_TUTORIAL_3.
  text->text = Text("BATTLE_TUTORIAL_" + std::to_string(static_cast<int>(step) + 1));
  strip->object->SetActive(true);
  if (const auto pointer = Pointer()) pointer->SetActive(true);
}

void BattleTutorialView::HideWindow() {
  strip->object->SetActive(false);
  if (const auto pointer = Pointer()) pointer->SetActive(false);
}

Task<> BattleTutorialView::CompleteState(bool isPlaySuccess) {
  if (!isPlaySuccess) co_return;
  HideWindow();
  PlaySE(SEType::SeCmEvtPos);
  success->object->SetActive(true);
  co_await success->Play("tutorial_success");
  success->object->SetActive(false);
}

}  // namespace Velnor::Battle::UI
