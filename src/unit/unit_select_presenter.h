/*
 * Lets the player pick one unit from a grid and hands it to OpenNextScreen, or shows why it can't
 * be picked. Initialize connects the grid, then Enter chooses the task from the scene arguments
 * and takes the message, refusals, ranking and list name from it. Derived classes supply the next
 * screen and may add marks.
 */
#pragma once
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "dialog/list_bar.h"
#include "ui/overlay_text.h"
#include "unit/unit_task.h"

namespace Velnor {

// Screen to select a character or still before the screen that upgrades or equips it.
template <class Unit>
class UnitSelectPresenter : public ScreenPresenter {
 public:
  using Data = typename Unit::Data;

  Ref<typename Unit::Grid> grid;
  Ref<SortFilterButtonsView> sortFilterView;
  Ref<Label> messageText;
  LAYOUT_FIELDS(ScreenPresenter, grid, sortFilterView, messageText)

 protected:
  // Called on a tap, and only for a unit to which no refusal of the list applies.
  virtual void OpenNextScreen(const Data& unit) = 0;
  virtual void Mark(const Data&, typename Unit::Grid::Marks&) {}

  void Initialize() override {
    grid->OnClick().Subscribe([this](auto& unit) {
      if (const auto* refusal = list.FindRefusal(*unit)) OverLayText::Show(Text(refusal->UnselectableMessage));
      else OpenNextScreen(*unit);
    }).AddTo(*this);
    grid->OnLongPress().Subscribe([](auto& unit) { Unit::Look(unit->Id).Forget(); }).AddTo(*this);
    grid->decorate = [this](const Data& unit, typename Unit::Grid::Marks& marks) { Mark(unit, marks); };
    grid->Bind(list);
  }
  Task<> Enter() override {
    const auto arguments = GameManager::GetArguments<SelectArguments>();
    // Only the address is kept, so the task has to outlive this screen. Without arguments the
    // usual task applies.
    task = &Unit::TaskFor(arguments ? arguments->next : Unit::usualTask);
    messageText->text = Text(task->Message);
    list.refusals = task->SelectableChecks;
    list.rank = [this](auto& unit) { return RankBy(task->SelectableChecks, unit); };
    // Subscribed after the refusals and the rank are set, so that the units arrive with both in
    // place.
    Store().All().Subscribe([this](auto& all) { list.SetUnits(all); }).AddTo(*this);
    sortFilterView->Bind(list, task->ListName);
    co_return;
  }
  Task<> Exit(SceneName) override {
    Store().ClearNewIds();  // visible cards keep their badges until they are refreshed
    co_return;
  }

  static typename Unit::Store& Store() { return Model::GetDataStore<typename Unit::Store>(); }

  // Null until Enter has chosen it.
  const typename Unit::Choice* task = nullptr;

 private:
  DataListSelectableModel<Data> list{this, Unit::Kind()};
};

}  // namespace Velnor
