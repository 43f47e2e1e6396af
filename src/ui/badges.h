/*
 * Small views that switch badge objects on and off. The simple badges toggle their own object, the
 * quest badge picks one of three children by state, and the number badge also writes its text and
 * decides by the value whether it is visible.
 */
#pragma once
#include "common/constants/quests.h"
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

// Badges for new content, quest progress and counts.
namespace Velnor {

using namespace Orsik;

class ExclamationBadgeView : public ViewBase {
 public:
  void Show(bool isShown = true) { object->SetActive(isShown); }
  void Hide() { Show(false); }
  LAYOUT_OF(ViewBase, ExclamationBadgeView);
};

// Behaves like its base; the separate type only lets code tell the two apart.
class NewBadgeView : public ExclamationBadgeView {
 public:
  LAYOUT_OF(ExclamationBadgeView, NewBadgeView);
};

// Progress of a quest: new, cleared or complete.
class QuestItemBadgeView : public ViewBase {
 public:
  void Show(Server::Const::AppConst::EpisodeState state) {
    using State = Server::Const::AppConst::EpisodeState;
    // Hide counts as new, just like Unlocked, and doesn't make the badge disappear.
    newObject->SetActive(state == State::Hide || state == State::Unlocked);
    clearObject->SetActive(state == State::Cleared);
    completeObject->SetActive(state == State::Complete);
  }
  void Hide() { object->SetActive(false); }
  LAYOUT_OF(ViewBase, QuestItemBadgeView, newObject, clearObject, completeObject);

 private:
  Ref<Object> newObject, clearObject, completeObject;
};

class NumberBadgeView : public ViewBase {
 public:
  void Show(int number) {
    numberText->text = std::to_string(number);
    // Zero and negative numbers hide the badge, so callers can pass a count without checking it
    // first.
    object->SetActive(number > 0);
  }
  void Hide() { object->SetActive(false); }
  LAYOUT_OF(ViewBase, NumberBadgeView, numberText);

 private:
  Ref<Label> numberText;
};

}  // namespace Velnor
