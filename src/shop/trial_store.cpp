#include "shop/trial_store.h"

#include "common/storage_key.h"
#include "common/text_manager.h"
#include "dialog/common_dialog.h"
#include "engine/base/cipher.h"
#include "framework/files/save_utility.h"

namespace Velnor::TrialStore {

static std::vector<Purchase>& Orders() {
  static auto& orders = *new std::vector(SaveUtility::LoadOrDefault<std::vector<Purchase>>(StorageKey::TrialStoreOrdersKey));
  return orders;
}

Task<std::optional<Purchase>> Buy(std::string productId, std::string name, int price) {
  const auto question = co_await CommonDialog::OpenConfirmDialog(
      Text("TRIAL_STORE_TITLE"), TextManager::Format("TRIAL_STORE_MESSAGE", name, TextManager::Format("PURCHASE_HISTORY_FORMAT_UNIT", price)),
      {.PositiveText = Text("TRIAL_STORE_BUY")});
  const Answer answer = co_await question->Answer();
  co_await question->Close();
  if (answer != Answer::Decision) co_return std::nullopt;
  Purchase purchase{NewGuid(), productId};
  Orders().push_back(purchase);
  SaveUtility::Save(StorageKey::TrialStoreOrdersKey, Orders());
  co_return purchase;
}

const std::vector<Purchase>& Unfinished() { return Orders(); }

void Finish(Purchase purchase) {
  std::erase_if(Orders(), [&](auto& order) { return order.OrderId == purchase.OrderId; });
  SaveUtility::Save(StorageKey::TrialStoreOrdersKey, Orders());
}

}  // namespace Velnor::TrialStore
