/*
 * Switches the controls of the inventory screen between the edit modes. Taps go through Toggle,
 * which changes the mode, refuses with a message or sends `finish`. Nothing is saved here: the
 * listener of OnFinish sends the requests and then calls EndEdit, which returns to the usual mode.
 */
#include "unit/unit_list_view.h"

#include "common/text_manager.h"
#include "core/header.h"
#include "ui/back_key.h"
#include "ui/overlay_text.h"

namespace Velnor {

void UnitListView::OnStart() {
  ViewBase::OnStart();
  lockMultiButton->OnClick().Subscribe([this] { Toggle(MultiEditMode::Lock); }).AddTo(*this);
  favoriteMultiButton->OnClick().Subscribe([this] { Toggle(MultiEditMode::Favorite); }).AddTo(*this);
  sellMultiButton->OnClick().Subscribe([this] { Toggle(MultiEditMode::Sell); }).AddTo(*this);
  cancelButton->OnClick().Subscribe([this] { EndEdit(); }).AddTo(*this);
}

// A second tap on the button of the current mode finishes that mode. The lock and favorite modes
// have to be ended before another one can start.
void UnitListView::Toggle(MultiEditMode next) {
  if (*Mode == next) return finish.Send();
  if (*Mode == MultiEditMode::Lock) return OverLayText::Show(Text(words->lockRuns));
  if (*Mode == MultiEditMode::Favorite) return OverLayText::Show(Text(words->favoriteRuns));
  SetMultiEditMode(next);
}

void UnitListView::SetMultiEditMode(MultiEditMode next) {
  // On a sale screen `usual` is Sell, so selling doesn't count as editing there: the header
  // buttons stay active and there is no cancel button.
  const bool isEditing = next != usual, sells = next == MultiEditMode::Sell;
  for (auto& [button, its] : {std::pair(lockMultiButton, MultiEditMode::Lock), {favoriteMultiButton, MultiEditMode::Favorite},
                              {sellMultiButton, MultiEditMode::Sell}}) {
    const bool isOff = isEditing && next != its;
    button->SetGrayout(isOff);
    button->object->Find("icon")->Get<Image>()->tint = isOff ? Color(0.4f, 0.4f, 0.45f) : Color();
    button->object->Find("lit")->SetActive(next == its);
  }
  Events::Execute<IHeader>([=](IHeader& header) { header.SetActiveButtonsBackAndHome(!isEditing); });
  // The back key finishes an edit just like a second tap on its button. Outside an edit, the empty
  // subscription replaces the action.
  backKey = isEditing ? AndroidBackKeyManager::AddAction([this] { finish.Send(); }) : Subscription();
  multiButtons->SetActive(!sells);
  sellBar->SetActive(sells);
  cancelButton->object->SetActive(isEditing);
  inventoryObj->SetActive(next == MultiEditMode::None);
  informationMessage->object->SetActive(next != MultiEditMode::None);
  if (next != MultiEditMode::None)
    informationMessage->text = Text(sells ? words->sell : next == MultiEditMode::Lock ? words->lock : words->favorite);
  // Comes last, so that whoever reacts to the new mode finds the controls already switched.
  Mode.Set(next);
}

void UnitListView::Mark(UnitMarks& marks, bool isChosen) const {
  // The flag is flipped, not set: a locked unit that is selected appears unlocked, and an
  // unselected one keeps its flag.
  if (*Mode == MultiEditMode::Lock) marks.isLocked ^= isChosen;
  if (*Mode == MultiEditMode::Favorite) marks.isFavorite ^= isChosen;
  if (*Mode != MultiEditMode::Sell) marks.state = SelectableState::NotSelected;
}

void UnitListView::SetInventoryNum(int count, int limit) {
  inventoryText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", count, limit);
}

void UnitListView::SetSelectedCount(int count) {
  selectedCountText->text = TextManager::Format(words->count, count);
  sellExecuteButton->SetGrayout(count == 0);
}

}  // namespace Velnor
