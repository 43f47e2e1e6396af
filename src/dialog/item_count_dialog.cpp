/*
 * Lets the player choose an amount between zero and a limit, and shows the level and stock that
 * follow from it. Button steps change selectCount; its subscribers, ShowCount among them, redraw
 * the numbers and the buttons. The new level comes from outside through SetParameters, which also
 * replaces the limit and the count.
 */
#include "dialog/item_count_dialog.h"

#include "common/text_manager.h"
#include "engine/core/frame.h"
#include "media/sound_manager.h"

namespace Velnor {

// A tap is one step. Who keeps on pressing takes ten a second.
static Stream<> Steps(const Ref<VelnorButton>& button) {
  constexpr float longPress = 0.5f, repeatSpan = 0.1f;
  // At 0.52 seconds this yields 5, and at 0.6 it yields 6. Repeated values within one span are
  // dropped, so the speed doesn't depend on the frame rate. The zeros before the long press don't
  // count as steps.
  const Stream<> held = button->OnPress().Select([](float seconds) { return seconds > longPress ? FloorToInt(seconds / repeatSpan) : 0; })
                            .DistinctUntilChanged().Where([](int span) { return span > 0; }).WithoutValue();
  return Merge(button->OnShortClick(longPress), held);
}

void ItemCountDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  const std::pair<Ref<VelnorButton>, int> steps[] = {{reduce10Button, -10}, {reduceButton, -1}, {addButton, 1}, {add10Button, 10}};
  for (auto& [button, by] : steps)
    Steps(button).Subscribe([this, by = by] {
      const int next = *selectCount + by;
      // With 95 chosen and a limit of 99, +10 gives 99. The outer max keeps a count that is
      // already above the limit from falling when the player presses plus.
      selectCount.Set(by < 0 ? std::max(0, next) : std::max(*selectCount, std::min(limitCount, next)));
    }).AddTo(*this);
  resetButton->OnClick().Subscribe([this] {
    PlaySE(*selectCount ? SEType::SeOk : SEType::SeNg);
    selectCount.Set(0);
  }).AddTo(*this);
  selectCount.Subscribe([this](int) { ShowCount(); }).AddTo(*this);
}

void ItemCountDialogView::ShowCount() {
  const int count = *selectCount;
  const auto allow = [](const Ref<VelnorButton>& button, bool isPossible) {
    button->SetInteractable(isPossible);
    button->SetGrayout(!isPossible);
  };
  for (auto& button : {addButton, add10Button}) allow(button, count < limitCount);
  for (auto& button : {reduceButton, reduce10Button}) allow(button, count > 0);
  resetButton->SetGrayout(!count);
  selectCountText->text = TextManager::Format("COMMON_SET_COMMA", count);
  itemCountBeforeText->text = TextManager::Format("COMMON_SET_COMMA", itemCount);
  itemCountAfterText->text = TextManager::Format("COMMON_SET_COMMA", itemCount - count);
}

void ItemCountDialogView::SetParameters(const ItemCountDialogParameter& parameter) {
  const auto show = [&](const Ref<CharacterDataSender>& sender, int level, int exp, int next) {
    sender->Show({.Level = Amount{level, parameter.MaxLevel}, .OffsetExp = Amount{std::min(exp, next), next}});
  };
  show(before, parameter.BeforeLevel, parameter.BeforeExp, parameter.BeforeNextExp);
  show(after, parameter.AfterLevel, parameter.AfterExp, parameter.AfterNextExp);
  beforeRateGauge->SetActive(parameter.BeforeLevel == parameter.AfterLevel);

  const auto& item = *parameter.Target;
  rewardIconView->Refresh({.Category = AppConst::Category::Item, .ReferenceId = item.ItemId.Value});
  itemNameText->text = item.Name;
  itemDescText->text = item.Desc;
  // Limit and stock come before selectCount, because ShowCount reads them when the count changes.
  limitCount = parameter.LimitCount;
  itemCount = item.ItemCount;
  selectCount.Set(parameter.NeedCount);
  // Needed even if the count stays the same, since the limit or the stock may differ.
  ShowCount();
}

}  // namespace Velnor
