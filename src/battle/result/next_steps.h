#pragma once
#include "battle/result/result.h"
#include "common/constants/quests.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle {

class BattleResultPortalView : public ViewBase {
 public:
  Ref<VelnorButton> deckEditButton, retryButton, wayButton, eventSelectButton;
  Ref<Label> costText;
  LAYOUT_OF(ViewBase, BattleResultPortalView, deckEditButton, retryButton, wayButton, eventSelectButton, costText);
};

class BattleResultPortalModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, BattleResultPortalModel);
};

bool BelongsToEvent(const QuestOrigin& quest);  // event quests, and advent quests that are part of an event

// Buttons after a result: repeat the quest, edit the deck, or continue to another screen. The view is shared; each quest type has its own
// presenter, which knows whether the quest can be repeated, and what the next screen is.
class BattleResultPortalPresenterBase : public PresenterBase {
 public:
  Ref<BattleResultPortalView> view;
  Ref<BattleResultPortalModel> model;
  LAYOUT_FIELDS(PresenterBase, view, model);

  virtual AppConst::QuestType QuestType() const = 0;
  void SetArguments(ResultArgumentsPointer won);
  void SetControlType(ControlType type) { control = type; }
  void SetActiveView(bool isActive) { view->object->SetActive(isActive); }
  bool CanRepeat() const;            // enough stamina, and the quest is still available
  virtual Task<bool> RetryBattle();  // false: no battle has been started; errors have been shown

 protected:
  struct Destination {
    const char* text;  // key
    std::function<void()> Go;
  };
  virtual bool IsPlayable() const;
  virtual Destination NextDestination(bool isPlayable) const = 0;
  virtual bool HasEvent() const { return false; }  // true: offers the event list when the quest is no longer available
  const QuestOrigin& Origin() const { return arguments->Battle->Origin; }
  ResultArgumentsPointer arguments;

  void Initialize() override;

 private:
  Task<> Retry();
  void UpdateButtons(bool isPlayable);
  int CostActionPoint() const;
  Destination destination;
  Subscriptions bindings;
  ControlType control{};
};

}  // namespace Velnor::Battle
