#pragma once
#include "common/text_manager.h"
#include "dialog/dialog.h"
#include "ui/grid/data_list.h"
#include "ui/option_view.h"

namespace Velnor {

// Sort orders and filters of a list, independent of the type of its rows.
struct ListChoices {
  std::vector<std::pair<std::string, std::string>> orders;  // names and icons
  std::vector<FilterGroup> filters;
  int usualOrder = 0;
  bool resetsOpenTab = false;  // the reset button resets only the open tab, instead of both
};

struct SortFilterDialogParameter {
  ListChoices choices;
  ListSettings settings;
};
class SortFilterDialogView : public VelnorDialogViewBase<SortFilterDialogParameter> {
 public:
  Stream<> OnClickExecuteButton() const { return executeButton->OnClick(); }
  Stream<> OnClickCancelButton() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  const ListSettings& Settings() const { return settings; }  // as currently selected
  LAYOUT_OF(CustomDialogViewBase, SortFilterDialogView, sortTab, filterTab, sortPanel, filterPanel, order, group, choice, executeButton,
            cancelButton, resetButton, filterAllButton, dialogRect, titleText);
  void OnStart() override;

 protected:
  void SetParameters(const SortFilterDialogParameter& parameter) override;

 private:
  void SetTab(bool isFilter);
  void Build();
  void Mark();  // highlights the selected options
  ListSettings AfterReset() const;

  Ref<OptionView> sortTab, filterTab;
  Ref<Object> sortPanel, filterPanel, dialogRect;
  Ref<OptionView> order, choice;  // templates, copied for each option
  Ref<Label> group, titleText;
  Ref<VelnorButton> executeButton, cancelButton, resetButton, filterAllButton;

  ListChoices choices;
  ListSettings settings;
  std::vector<Ref<Object>> created;  // copies of the templates
  std::vector<Ref<OptionView>> orders;
  std::vector<std::pair<Ref<OptionView>, uint32_t>> marks;  // filter options and their bits
};

// Buttons beside a list: sort order, direction, and filter indicator. The settings are saved on the device under the name that the list's
// screen passes to Bind(). The name is part of file names: renaming a list loses the settings of its players.
class SortFilterButtonsView : public ViewBase {
 public:
  Ref<VelnorButton> orderButton, directionButton;
  Ref<Image> sign;
  Ref<Object> filterMark, arrow;
  Ref<Label> directionText;
  LAYOUT_OF(ViewBase, SortFilterButtonsView, orderButton, directionButton, sign, filterMark, arrow, directionText);

  template <class Data>
  void Bind(DataListSelectableModel<Data>& list, const std::string& listName) {
    ListChoices choices{.usualOrder = list.Kind().usualOrder, .resetsOpenTab = list.Kind().resetsOpenTab};
    for (auto& order : list.Kind().orders)
      if (*order.text) choices.orders.emplace_back(Text(order.text), order.image);
    if (list.Kind().filters) choices.filters = list.Kind().filters();
    list.listAll = [this] { Change({.order = settings.order, .isAscending = settings.isAscending}); };
    Bind(std::move(choices), listName, [&list](const ListSettings& settings) {
      list.settings = settings;
      list.Refresh();
    });
  }

 private:
  void Bind(ListChoices choices, const std::string& listName, std::function<void(const ListSettings&)> apply);
  void Set(const ListSettings& settings);
  void Change(const ListSettings& settings);  // sets and saves them
  ListSettings Load() const;
  void Save() const;
  Task<> Ask();

  ListChoices choices;
  std::string name;
  std::function<void(const ListSettings&)> apply;
  ListSettings settings;
};
using CharacterSortFilteringView = SortFilterButtonsView;
using StillSortFilteringView = SortFilterButtonsView;

}  // namespace Velnor
