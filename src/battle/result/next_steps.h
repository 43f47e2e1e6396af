#pragma once
#include "battle/result/result.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle {

class BattleResultPortalView : public ViewBase {
 public:
  Ref<VelnorButton> deckEditButton, retryButton, wayButton;
  Ref<Label> costText;
  LAYOUT_OF(ViewBase, BattleResultPortalView, deckEditButton, retryButton, wayButton, costText);
};

class BattleResultPortalModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, BattleResultPortalModel);
};

// After a result: once more, with other people, or on. One panel for all kinds of quests.
class BattleResultPortalPresenter : public PresenterBase {
 public:
  Ref<BattleResultPortalView> view;
  Ref<BattleResultPortalModel> model;
  LAYOUT_OF(PresenterBase, BattleResultPortalPresenter, view, model);

  void SetArguments(ResultArgumentsPointer won);
  void SetControlType(ControlType type) { control = type; }
  void SetActiveView(bool isActive) { view->object->SetActive(isActive); }
  bool CanRepeat() const;                        // the player can pay for another round, and it is offered
  Task<bool> RetryBattle(ControlType control);  // false: it has not begun, and the player knows why

 protected:
  void Initialize() override;

 private:
  Task<> Retry();
  void GoOn();
  int Cost() const;
  ResultArgumentsPointer arguments;
  void ShowWays(bool isPlayable);
  Subscription changes;
  ControlType control{};
  bool isListOfAll = false;  // nothing is left to play in the quest's own list
};

}  // namespace Velnor::Battle
