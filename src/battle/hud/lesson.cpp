/*
 * Shows the steps of the battle tutorial. ShowLesson puts up the text and the pointer of a step;
 * CompleteLesson takes both away and then plays the success animation. Both must get the same
 * state, since it selects the pointer.
 */
#include "battle/hud/lesson.h"

#include "common/text_manager.h"
#include "media/sound_manager.h"

namespace Velnor::Battle::UI {

void BattleTutorialView::SetActivePointer(TutorialState lesson, bool isActive) {
  // States without a control to point at give null, and the call then changes nothing.
  const Ref<Object> pointer = lesson == TutorialState::State3   ? skillPointer
                              : lesson == TutorialState::State4 ? spSkillPointer
                              : lesson == TutorialState::State5 ? changePointer
                              : lesson == TutorialState::State7 ? finisherPointer
                                                                : nullptr;
  if (pointer) pointer->SetActive(isActive);
}

void BattleTutorialView::ShowLesson(TutorialState lesson) {
  // The text keys are one higher than the enum values: value 2 reads BATTLE_TUTORIAL_3.
  text->text = Text("BATTLE_TUTORIAL_" + std::to_string(static_cast<int>(lesson) + 1));
  strip->object->SetActive(true);
  SetActivePointer(lesson, true);
}

Task<> BattleTutorialView::CompleteLesson(TutorialState lesson) {
  SetActivePointer(lesson, false);
  strip->object->SetActive(false);
  PlaySE(SEType::SeCmEvtPos);
  success->object->SetActive(true);
  co_await success->Play("tutorial_success");
  success->object->SetActive(false);
}

}  // namespace Velnor::Battle::UI
