#include "unit/unit_list_view.h"

#include "common/text_manager.h"
#include "core/header.h"
#include "ui/back_key.h"
#include "ui/overlay_text.h"

namespace Velnor {

void UnitListView::OnStart() {
  ViewBase::OnStart();
  lockMultiButton->OnClick().Subscribe([this] { Toggle(MultiEdit::Lock); }).AddTo(*this);
  favoriteMultiButton->OnClick().Subscribe([this] { Toggle(MultiEdit::Favorite); }).AddTo(*this);
  sellMultiButton->OnClick().Subscribe([this] { Toggle(MultiEdit::Sell); }).AddTo(*this);
  cancelButton->OnClick().Subscribe([this] { EndEdit(); }).AddTo(*this);
}

void UnitListView::Toggle(MultiEdit next) {
  if (*Mode == next) return finish.Send();
  if (*Mode == MultiEdit::Lock) return OverLayText::Show(Text(words->lockRuns));
  if (*Mode == MultiEdit::Favorite) return OverLayText::Show(Text(words->favoriteRuns));
  SetMultiEditMode(next);
}

void UnitListView::SetMultiEditMode(MultiEdit next) {
  const bool isEditing = next != usual, sells = next == MultiEdit::Sell;
  for (auto& [button, its] : {std::pair(lockMultiButton, MultiEdit::Lock), {favoriteMultiButton, MultiEdit::Favorite},
                              {sellMultiButton, MultiEdit::Sell}}) {
    const bool isOff = isEditing && next != its;
    button->SetGrayout(isOff);
    button->object->Find("icon")->Get<Image>()->tint = isOff ? Color(0.4f, 0.4f, 0.45f) : Color();
    button->object->Find("lit")->SetActive(next == its);
  }
  Events::Execute<IHeader>([=](IHeader& header) { header.SetActiveButtonsBackAndHome(!isEditing); });
  backKey = isEditing ? AndroidBackKeyManager::AddAction([this] { finish.Send(); }) : Subscription();
  multiButtons->SetActive(!sells);
  sellBar->SetActive(sells);
  cancelButton->object->SetActive(isEditing);
  inventoryObj->SetActive(next == MultiEdit::None);
  informationMessage->object->SetActive(next != MultiEdit::None);
  if (next != MultiEdit::None) informationMessage->text = Text(sells ? words->sell : next == MultiEdit::Lock ? words->lock : words->favorite);
  Mode.Set(next);
}

void UnitListView::Mark(UnitMarks& marks, bool isChosen) const {
  if (*Mode == MultiEdit::Lock) marks.isLocked ^= isChosen;
  if (*Mode == MultiEdit::Favorite) marks.isFavorite ^= isChosen;
  if (*Mode != MultiEdit::Sell) marks.state = SelectableState::NotSelected;
}

void UnitListView::SetInventoryNum(int count, int limit) {
  inventoryText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", count, limit);
}

void UnitListView::SetSelected(int count, int gold) {
  selectedCountText->text = TextManager::Format(words->count, count);
  sellMoneyText->Set(gold);
  sellExecuteButton->SetGrayout(count == 0);
}

}  // namespace Velnor
