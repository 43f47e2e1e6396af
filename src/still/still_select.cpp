/*
 * Holds the table of actions that start with choosing a still, and the selection screen for them.
 * An action's next scene is its key: TaskFor finds the entry by it, and the presenter uses it
 * again to decide how to continue.
 */
#include "still/still_select.h"

#include "character/character_select.h"
#include "common/scene_name.h"
#include "core/game_manager.h"
#include "still/still_draw_effect.h"
#include "still/still_unit.h"
#include "unit/unit_select_presenter.h"

namespace Velnor {

const std::vector<StillTask>& StillTasks() {
  static const std::vector<StillTask> tasks{
      {SceneName::StillReinforce, "STILL_SELECT_DESCRIPTION_REINFORCE", "StillSelectReinforce",
       {StillSelectableCheckLevelMax}},
      {SceneName::StillDrawEffectWindow, "STILL_SELECT_DESCRIPTION_DRAW_EFFECT", "StillSelectEffect",
       {StillSelectableCheckDrawEffect}}};
  return tasks;
}
const StillTask& StillUnit::TaskFor(SceneName next) {
  const auto found = std::ranges::find(StillTasks(), next, &StillTask::NextScene);
  // A scene without an entry throws, so a new action must be added to StillTasks before a screen
  // asks for it.
  if (found == StillTasks().end()) throw InvalidOperation("スチル選択画面経由で遷移できる場面ではない。");
  return *found;
}

class StillSelectPresenter : public UnitSelectPresenter<StillUnit> {
 public:
  LAYOUT_OF(UnitSelectPresenter, StillSelectPresenter);

 protected:
  void Mark(const StillData& still, StillIconData& marks) override { marks.IsNew = std::ranges::count(*Store().NewStillIds, still.Id); }
  void OpenNextScreen(const StillData& still) override {
    // Drawing an effect opens a window; the other action changes the scene and passes the still's
    // id on as its argument.
    if (task->NextScene == SceneName::StillDrawEffectWindow) StillDrawEffectWindowScene::ShowWindow(still.Id).Forget();
    else GameManager::ChangeScene(task->NextScene, StillArguments{still.Id});
  }
};

class StillSelectScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StillSelectScene);
};

}  // namespace Velnor
