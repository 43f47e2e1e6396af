#include "item/item_count_dialog.h"

#include "common/text_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

void ItemCountDialogView::OnStart() {
  DialogView::OnStart();
  SetSteps(addButton, 1);
  SetSteps(add10Button, 10);
  SetSteps(reduceButton, -1);
  SetSteps(reduce10Button, -10);
  resetButton->OnClick().Subscribe([this] { Set(0); }).AddTo(*this);
  slider->Value().Skip(1).Subscribe([this](float part) { Set(ToInt(std::nearbyint(part * static_cast<float>(shown.LimitCount)))); }).AddTo(*this);
}

// One for a tap; one after the other while it is held.
void ItemCountDialogView::SetSteps(const Ref<VelnorButton>& button, int step) {
  const auto repeats = button->OnPress().Select([](float held) { return held > 0.5f ? ToInt(held * 10) : 0; }).DistinctUntilChanged();
  Merge(button->OnShortClick(), repeats.Where([](int number) { return number > 0; }).WithoutValue())
      .Subscribe([=, this] { Set(count + step); })
      .AddTo(*this);
}

void ItemCountDialogView::SetParameters(const ItemCountDialogParameter& parameter) {
  shown = parameter;
  count = -1;
  itemNameText->text = shown.Target.Name;
  picture = IconLoader::Load(PictureKind::ItemIcon, shown.Target.Image, *icon);
  Set(shown.Count);
}

void ItemCountDialogView::Set(int next) {
  next = std::clamp(next, 0, shown.LimitCount);
  if (std::exchange(count, next) == next) return;
  slider->Set(shown.LimitCount > 0 ? static_cast<float>(count) / static_cast<float>(shown.LimitCount) : 0);
  selectCountText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", count, shown.Target.ItemCount);
  const auto enable = [](bool isOn, auto&... buttons) { ((buttons->SetGrayout(!isOn), buttons->SetInteractable(isOn)), ...); };
  enable(count < shown.LimitCount, addButton, add10Button);
  enable(count > 0, reduceButton, reduce10Button);
  resetButton->SetGrayout(count == 0);
  resetButton->ClickSound()->seType = count == 0 ? SEType::SeNg : SEType::SeOk;
  outcome->text = shown.Change(count);
}

}  // namespace Velnor
