/*
 * Shows the price of an upgrade and carries it out when the execute button is tapped.
 * SetExecuteGold() and SetRefusal() prepare the footer. Execute() then shows the stored refusal,
 * or awaits Grow() and returns to the previous screen if that gives true.
 */
#include "unit/growth_presenter.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "core/header_history.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/vip_effect_dialog.h"
#include "ui/overlay_text.h"

namespace Velnor {

bool ShowPrice(Label& label, int gold, SceneName screen) {
  const bool isRich = gold <= *Model::GetDataStore<Model::UserDataStore>().Gold;
  const bool isLowered = gold > 0 && VipEffectDialog::HasEffect(screen);
  label.text = TextManager::Format("COMMON_SET_COMMA", gold);
  // Missing gold takes precedence over the color for a lowered price.
  label.color = GetColor(!isRich ? ColorType::NumNotEnough : isLowered ? ColorType::Positive : ColorType::CommonWhiteText);
  return isRich;
}

bool GrowthFootPresenter::SetExecuteGold(int gold) { return ShowPrice(*executeGoldText, gold, screen); }

Task<bool> GrowthFootPresenter::NotifyMaximumReached(std::string title, std::string message, std::string previousScreen) {
  co_await CommonDialog::ShowNoticeDialog(Text(title), TextManager::Format(message, previousScreen), "", Size::Small);
  co_return true;
}

void GrowthFootPresenter::SetRefusal(const char* message) {
  // Only the pointer is kept, so the text must stay valid until the next call, as a literal does.
  refusal = message;
  executeButton->SetGrayout(refusal != nullptr);
}

Task<> GrowthFootPresenter::Execute() {
  if (refusal) {
    OverLayText::Show(Text(refusal));
    co_return;
  }
  auto block = HeaderHistory::Instance()->GetBlockHandler();
  if (!co_await Grow()) co_return;
  // Held throughout Grow() and released before back() runs, not after it at the end of the scope.
  block.Dispose();
  if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
}

}  // namespace Velnor
