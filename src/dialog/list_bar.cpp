/*
 * Keeps the sort order, direction and filter of a list, lets the player change them, and stores
 * them on the device. Bind loads the saved settings and hands them to the list through apply;
 * later changes go through Change, which applies and then saves. The dialog works on its own copy
 * of the settings, which the buttons take over once the player confirms. Filters are bit masks,
 * with one mark for each option.
 */
#include "dialog/list_bar.h"

#include <set>

#include "engine/scene/template.h"
#include "framework/files/save_utility.h"
#include "ui/overlay_text.h"

namespace Velnor {

// ---------------------------------------------------------------- saved settings

// Name of the file with the settings of a list. Some lists have a suffix, which must stay the same for existing files.
static std::string FileOf(const std::string& name, const char* kind) {
  static const std::set<std::string> withSuffix{"StillList", "StillReinforce", "StillEquipEdit"};
  return name + kind + (withSuffix.contains(name) ? "Key" : "");
}

// Union of the marks of all groups. It serves both as the value for "everything selected" and as
// the mask of valid bits.
static uint32_t AllMarks(const ListChoices& choices) {
  uint32_t all = 0;
  for (auto& group : choices.filters)
    for (auto& choice : group.choices) all |= choice.mark;
  return all;
}

ListSettings SortFilterButtonsView::Load() const {
  ListSettings saved{.order = choices.usualOrder};
  // A saved order that is outside the current list of orders is ignored together with its
  // direction, so Set can use the index without checking it.
  if (const auto order = SaveUtility::TryLoad<std::pair<int, bool>>(FileOf(name, "OrderData")))
    if (order->first >= 0 && order->first < std::ssize(choices.orders)) std::tie(saved.order, saved.isAscending) = *order;
  // Drops bits that no option has now. Saved bits 1101 with the options 0111 become 0101.
  saved.filter = SaveUtility::LoadOrDefault<uint32_t>(FileOf(name, "FilterData")) & AllMarks(choices);
  return saved;
}

void SortFilterButtonsView::Save() const {
  // Lists without orders write no order file.
  if (!choices.orders.empty()) SaveUtility::SaveAsync(FileOf(name, "OrderData"), std::pair(settings.order, settings.isAscending)).Forget();
  SaveUtility::SaveAsync(FileOf(name, "FilterData"), settings.filter).Forget();
}

// ---------------------------------------------------------------- buttons

void SortFilterButtonsView::Bind(ListChoices kinds, const std::string& listName, std::function<void(const ListSettings&)> action) {
  // apply is empty until the first call. A later Bind replaces the choices and the list but must
  // not subscribe again, or one tap would flip the direction twice.
  const bool isFirst = !apply;
  choices = std::move(kinds);
  name = listName;
  apply = std::move(action);
  // Set instead of Change, as settings that were just loaded need no saving.
  Set(Load());
  if (!isFirst) return;
  orderButton->OnClick().Subscribe([this] { Ask().Forget(); }).AddTo(*this);
  directionButton->OnClick()
      .Subscribe([this] {
        ListSettings next = settings;
        next.isAscending = !next.isAscending;
        Change(next);
      })
      .AddTo(*this);
}

void SortFilterButtonsView::Set(const ListSettings& next) {
  settings = next;
  const bool isOrdered = !choices.orders.empty();
  orderButton->SetText(isOrdered ? choices.orders[settings.order].first : Text("FILTER_TITLE"));
  if (!isOrdered) sign->sprite = Sprite::Find("kit/icon_filter");
  directionButton->object->SetActive(isOrdered);
  // No filter and all filters both count as unfiltered, so the mark appears for a partial
  // selection.
  filterMark->SetActive(settings.filter && settings.filter != AllMarks(choices));
  arrow->transform.scale.y = settings.isAscending ? 1 : -1;
  directionText->text = Text(settings.isAscending ? "SORT_BUTTON_TEXT_ASCENDING" : "SORT_BUTTON_TEXT_DESCENDING");
  // Comes last, when the buttons already show the new state; the list refreshes in here.
  apply(settings);
}

void SortFilterButtonsView::Change(const ListSettings& next) {
  Set(next);
  Save();
}

Task<> SortFilterButtonsView::Ask() {
  const auto dialog = co_await CustomDialog<SortFilterDialogView>::Open({choices, settings});
  const bool isChosen =
      co_await Merge(dialog->OnClickExecuteButton().As(true), dialog->OnClickCancelButton().As(false)).First();
  // Settings are read while the dialog is still open. After a cancel, nothing is applied or saved.
  if (isChosen) Change(dialog->Settings());
  co_await dialog->Close();
}

// ---------------------------------------------------------------- dialog

void SortFilterDialogView::OnStart() {
  CustomDialogViewBase::OnStart();
  sortTab->OnClick().Subscribe([this] { SetTab(false); }).AddTo(*this);
  filterTab->OnClick().Subscribe([this] { SetTab(true); }).AddTo(*this);
  resetButton->OnClick()
      .Subscribe([this] {
        // The button still takes clicks while it is greyed out, and then explains why there is
        // nothing to reset.
        if (resetButton->IsGrayout()) return OverLayText::Show(Text("SORT_FILTER_NO_RESET_ERROR"));
        settings = AfterReset();
        Mark();
      })
      .AddTo(*this);
  filterAllButton->OnClick().Subscribe([this] {  // selects all options, or none if all are selected
    settings.filter = settings.filter == AllMarks(choices) ? 0 : AllMarks(choices);
    Mark();
  }).AddTo(*this);
}

void SortFilterDialogView::SetParameters(const SortFilterDialogParameter& parameter) {
  choices = parameter.choices;
  settings = parameter.settings;
  const bool hasOrders = choices.orders.size() > 1;  // with a single order there is nothing to sort by
  sortTab->object->SetActive(hasOrders);
  filterTab->object->SetActive(hasOrders);
  titleText->text = Text(hasOrders ? "SORT_FILTER_TITLE" : "FILTER_TITLE");
  Build();
  // Must follow Build, because SetTab ends in Mark, which goes through the options that Build
  // created. Without a choice of orders the filter panel opens directly.
  SetTab(!hasOrders);
}

void SortFilterDialogView::SetTab(bool isFilter) {
  sortTab->SetOn(!isFilter);
  filterTab->SetOn(isFilter);
  sortPanel->SetActive(!isFilter);
  filterPanel->SetActive(isFilter);
  filterAllButton->object->SetActive(isFilter);
  // What the reset button would do can depend on the open tab, so its state is worked out again
  // after the panels have switched.
  Mark();
}

// Creates the options of both panels from the templates. It can run again for new parameters, so
// it first destroys the earlier copies and forgets the references to them.
void SortFilterDialogView::Build() {
  for (auto& one : created) one->DetachAndDestroy();
  created.clear();
  orders.clear();
  marks.clear();
  const auto copy = [this](const Object& original, const std::string& text, float x, float y, float width) -> Object& {
    Object& one = Copy(original);
    one.name = text;  // for test scripts
    one.SetActive(true);
    // Callers count y downwards from the top, while the layout counts it upwards.
    one.transform.position = Vec3(x, -y);
    one.SetSize({width, original.Size().y});
    created.push_back(&one);
    return one;
  };
  for (Object* original : {order->object.Get(), choice->object.Get(), group->object.Get()}) original->SetActive(false);

  for (int i = 0; i < std::ssize(choices.orders); ++i) {
    // Five orders to a row: the option with index 7 stands at x = 412, y = 120.
    const auto option =
        copy(*order->object, choices.orders[i].first, 206.0f * (i % 5), 120.0f * (i / 5), order->object->Size().x).Get<OptionView>();
    option->Show(choices.orders[i].first, choices.orders[i].second);
    option->OnClick()
        .Subscribe([=, this] {
          settings.order = i;
          Mark();
        })
        .AddTo(*option);
    // The position in this vector equals the order's index, which Mark compares with
    // settings.order.
    orders.push_back(option);
  }
  // Each line of up to six options fills the width of the dialog.
  const bool isFull =
      choices.filters.size() > 2 && std::ranges::any_of(choices.filters, [](auto& one) { return one.choices.size() > 6; });
  float y = 0;
  for (auto& line : choices.filters) {
    copy(*group->object, line.text, 0, y, 400).Get<Label>()->text = line.text;
    // Six or more options get a pitch of 172, two get 516. Each option is 14 narrower than its
    // pitch, which leaves the gap.
    const float pitch = 1032.0f / static_cast<float>(std::min<std::size_t>(6, line.choices.size()));
    float x = 0;
    y += 30;
    for (auto& [mark, text, image] : line.choices) {
      const auto option = copy(*choice->object, text, x, y, pitch - 14).Get<OptionView>();
      option->Show(text, image);
      option->OnClick()
          .Subscribe([this, mark = mark] {
            settings.filter ^= mark;
            Mark();
          })
          .AddTo(*option);
      marks.emplace_back(option, mark);
      x += pitch;
      // Starts a new line when another option wouldn't fit. The limit is slightly above 1032, so
      // rounding can't break a line early. The last option, recognized by its address, never
      // starts one, as that would leave an empty line below the group.
      if (x + pitch < 1040 || &mark == &line.choices.back().mark) continue;
      x = 0;
      y += 70;
    }
    y += isFull ? 78 : 90;
  }
  // One group with a single line ends at y = 30 + 90 = 120, which makes the dialog 368 high. With
  // several orders the height is fixed, so it doesn't jump between the tabs.
  dialogRect->SetSize({dialogRect->Size().x, choices.orders.size() > 1 ? 608 : y + 248});  // only as high as the options need
}

void SortFilterDialogView::Mark() {
  for (int i = 0; i < std::ssize(orders); ++i) orders[i]->SetOn(i == settings.order);
  for (auto& [option, mark] : marks) option->SetOn(settings.filter & mark);
  resetButton->SetGrayout(settings == AfterReset());
  filterAllButton->SetText(Text(settings.filter == AllMarks(choices) ? "FILTER_ALL_BUTTON_TEXT_OFF" : "FILTER_ALL_BUTTON_TEXT_ON"));
}

// The settings that a reset would lead to. Mark compares them with the current ones to grey out
// the button. With resetsOpenTab, the visible panel decides which half goes back and which half is
// kept.
ListSettings SortFilterDialogView::AfterReset() const {
  if (!choices.resetsOpenTab) return {.order = choices.usualOrder};
  if (filterPanel->IsActive()) return {.order = settings.order, .isAscending = settings.isAscending};
  return {.order = choices.usualOrder, .filter = settings.filter};
}

}  // namespace Velnor
