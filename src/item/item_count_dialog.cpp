/*
 * Lets the player choose a count from 0 to LimitCount by buttons or slider. They all go through
 * Set, which limits the value and then refreshes texts, buttons and the preview from Change.
 * SetParameters fills the fixed parts and the state before the upgrade first.
 */
#include "item/item_count_dialog.h"

#include "common/text_manager.h"
#include "ui/icon_loader.h"
#include "ui/repeat_button.h"

namespace Velnor {

void ItemCountDialogView::OnStart() {
  CustomDialogViewBase::OnStart();
  for (const auto& [button, step] : {std::pair(addButton, 1), {add10Button, 10}, {reduceButton, -1}, {reduce10Button, -10}})
    CreateRepeatButtonObservable(button).Subscribe([this, step] { Set(count + step); }).AddTo(*this);
  resetButton->OnClick().Subscribe([this] { Set(0); }).AddTo(*this);
  // Turns the position into a whole count: with a limit of 30, 0.34 gives 10.2 and thus 10.
  slider->Value().Skip(1).Subscribe([this](float part) {
    Set(ToInt(std::nearbyint(part * static_cast<float>(shown.LimitCount))));
  }).AddTo(*this);
}

void ItemCountDialogView::SetParameters(const ItemCountDialogParameter& parameter) {
  shown = parameter;
  // No valid count, so the Set below refreshes the view even if the initial count is 0.
  count = -1;
  itemNameText->text = shown.Target.Name;
  itemDescText->text = shown.Target.Desc;
  itemCountBeforeText->text = TextManager::Format("COMMON_SET_COMMA", shown.Target.ItemCount);
  imageLoad = IconLoader::LoadItemIcon(shown.Target.Image, *icon);
  const Facts now = shown.Change(0);
  levelBefore = now.Level->Now;
  before->Show(now);
  Set(shown.Count);
}

void ItemCountDialogView::Set(int next) {
  next = std::clamp(next, 0, shown.LimitCount);
  // An unchanged count ends here, which also stops a loop if moving the slider reports its new
  // position back.
  if (std::exchange(count, next) == next) return;
  slider->Set(shown.LimitCount > 0 ? static_cast<float>(count) / static_cast<float>(shown.LimitCount) : 0);
  selectCountText->text = TextManager::Format("COMMON_SET_COMMA", count);
  itemCountAfterText->text = TextManager::Format("COMMON_SET_COMMA", shown.Target.ItemCount - count);
  const auto enable = [](bool isOn, auto&... buttons) { ((buttons->SetGrayout(!isOn), buttons->SetInteractable(isOn)), ...); };
  enable(count < shown.LimitCount, addButton, add10Button);
  enable(count > 0, reduceButton, reduce10Button);
  resetButton->SetGrayout(count == 0);
  const Facts then = shown.Change(count);
  after->Show(then);
  afterRateGauge->SetActive(then.OffsetExp.has_value());
  beforeRateGauge->SetActive(then.OffsetExp && then.Level->Now == levelBefore);  // the gauges are only comparable within one level
}

}  // namespace Velnor
