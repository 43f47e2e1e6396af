/*
 * Restores stamina with an item or by payment and then reports the gain. The public function asks
 * for the way and passes control to one of two helpers, which both ask for confirmation before
 * they send a request through the model. They return true only if the player agreed and the
 * request succeeded. The reported numbers come from the user store, so the request must have
 * updated it before it returns.
 */
#include "quest/recover_stamina.h"

#include "common/constants/items.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/item_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/reward_dialogs.h"
#include "dialog/stamina_dialogs.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Item::ItemData;

static Task<bool> ShowItemListDialog(Ref<QuestModelBase> model) {
  // Both lists are filled in step, so the index chosen in the dialog fits either of them.
  std::vector<std::shared_ptr<ItemData>> items;
  std::vector<ItemListData> rows;
  for (auto& [id, item] : *GetDataStore<Model::Item::ItemDataStore>().Items) {
    const bool recovers = item->Category == AppConst::ItemCategory::ActionPointRecovery ||
                          item->Category == AppConst::ItemCategory::ActionPointRecoveryRate;
    // Entries with a count of 0 can remain in the store and must not be offered.
    if (!recovers || !item->ItemCount) continue;
    items.push_back(item);
    rows.push_back({.Item = {AppConst::Category::Item, id.Value, item->ItemCount}, .ButtonText = Text("STAMINA_USE")});
  }
  const auto chosen = co_await RewardDialogs::ShowItemList(Text("RECOVER_STAMINA_CONFIRM_TITLE"), rows, Text("STAMINA_NO_ITEM"));
  if (!chosen) co_return false;
  const int before = *GetDataStore<Model::UserDataStore>().ActionPoint;
  // The expected stamina is passed without being capped; the limit goes to the dialog as a
  // separate value.
  const bool isSure = co_await ConfirmUseItem({.Item = rows[*chosen].Item,
                                               .BeforeActionPoint = before,
                                               .AfterActionPoint = before + ActionPointsOf(*items[*chosen], 1),
                                               .LimitActionPoint = Constants::GetInt("MAX_ACTION_POINT")});
  co_return isSure && co_await model->RequestUseItem(items[*chosen]->Id, 1);
}

static Task<bool> ShowUseCrystalDialog(Ref<QuestModelBase> model) {
  const auto& user = GetDataStore<Model::UserDataStore>();
  // The right side runs only after a yes, so no request is sent for a declined purchase.
  co_return co_await ConfirmPurchase(RecoverStaminaCurrencyDialogParamater{
                Constants::GetInt("ACTION_POINT_RECOVERY_PRICE"), *user.MaxActionPoint, *user.ActionPoint}) &&
      co_await model->RequestRecoverActionPoint();
}

Task<bool> ShowRecoverStaminaConfirmDialog(Ref<QuestModelBase> model) {
  const auto way = co_await AskHowToRecoverStamina();
  if (way == RecoverStaminaConfirmDialogClickType::Close) co_return false;
  const int before = *GetDataStore<Model::UserDataStore>().ActionPoint;
  // Cancelling and a failed request both end here, without a result notice.
  if (!co_await (way == RecoverStaminaConfirmDialogClickType::UseItem ? ShowItemListDialog(model) : ShowUseCrystalDialog(model)))
    co_return false;
  // Read again instead of using the preview: 30 before and 80 now are reported as a gain of 50.
  const int after = *GetDataStore<Model::UserDataStore>().ActionPoint;
  co_await CommonDialog::ShowNoticeDialog(Text("ITEM_USE_RESULT_DIALOG_TITLE"),
                                          TextManager::Format("STAMINA_ITEM_USE_RESULT", before, after, after - before), "", Size::Small);
  co_return true;
}

}  // namespace Velnor
