#include "item/item_count_dialog.h"

#include "common/text_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

void ItemCountDialogView::OnStart() {
  DialogView::OnStart();
  minusButton->OnClick().Subscribe([this] { Set(count - 1); }).AddTo(*this);
  plusButton->OnClick().Subscribe([this] { Set(count + 1); }).AddTo(*this);
  slider->Value().Skip(1).Subscribe([this](float part) { Set(ToInt(std::nearbyint(part * static_cast<float>(shown.LimitCount)))); }).AddTo(*this);
}

void ItemCountDialogView::SetParameters(const ItemCountDialogParameter& parameter) {
  shown = parameter;
  count = -1;
  itemName->text = shown.Target.Name;
  picture = IconLoader::Load(PictureKind::ItemIcon, shown.Target.Image, *icon);
  Set(shown.Count);
}

void ItemCountDialogView::Set(int next) {
  next = std::clamp(next, 0, shown.LimitCount);
  if (std::exchange(count, next) == next) return;
  slider->Set(shown.LimitCount > 0 ? static_cast<float>(count) / static_cast<float>(shown.LimitCount) : 0);
  countText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", count, shown.Target.ItemCount);
  outcome->text = shown.Change(count);
}

}  // namespace Velnor
