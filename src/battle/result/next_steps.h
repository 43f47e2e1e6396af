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

bool BelongsToEvent(const QuestOrigin& quest);  // its own quests, and the advents that it brings

// After a result: once more, with other people, or on. All kinds of quests share the panel; each has a presenter of its own, which knows
// when it can be played again, and where the way on leads.
class BattleResultPortalPresenterBase : public PresenterBase {
 public:
  Ref<BattleResultPortalView> view;
  Ref<BattleResultPortalModel> model;
  LAYOUT_FIELDS(PresenterBase, view, model);

  virtual AppConst::QuestType QuestType() const = 0;
  void SetArguments(ResultArgumentsPointer won);
  void SetControlType(ControlType type) { control = type; }
  void SetActiveView(bool isActive) { view->object->SetActive(isActive); }
  bool CanRepeat() const;            // the player can pay for another round, and it is offered
  virtual Task<bool> RetryBattle();  // false: it has not begun, and the player knows why

 protected:
  struct Way {
    const char* text;
    std::function<void()> Go;
  };
  virtual bool IsPlayable() const;
  virtual Way WayOn(bool isPlayable) const = 0;
  virtual bool HasEvent() const { return false; }  // that one can go on with when the quest itself is over
  const QuestOrigin& Origin() const { return arguments->Battle->Origin; }
  ResultArgumentsPointer arguments;

  void Initialize() override;

 private:
  Task<> Retry();
  void ShowWays(bool isPlayable);
  int CostActionPoint() const;
  Way way;
  Subscriptions bindings;
  ControlType control{};
};

}  // namespace Velnor::Battle
