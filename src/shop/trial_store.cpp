#include "shop/trial_store.h"

#include "common/storage_key.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "dialog/common_dialog.h"
#include "engine/base/cipher.h"
#include "framework/files/save_utility.h"
#include "net/trial_receipt.h"

namespace Brimwold::IAP {

using namespace Velnor;

// Google Play wraps the signed JSON in another one.
struct GooglePlayReceipt {
  Network::String json, signature;
  WIRE_KEYS("json,signature", json, signature)
};

Receipt Receipt::FromJson(const std::string& json) {
  Receipt receipt = *Network::FromJson<Receipt>(json);
  if (receipt.Store != Utility::GetStoreName()) return receipt;
  const auto signedText = *Network::FromJson<GooglePlayReceipt>(receipt.Payload);
  receipt.Payload = signedText.json;
  receipt.Signature = signedText.signature;
  return receipt;
}

static std::vector<std::string>& Receipts() {
  using All = std::vector<std::string>;
  static auto& receipts = *new All(SaveUtility::TryRecover<All>(StorageKey::TrialStoreOrdersKey, [](auto& saved) {
    for (auto& one : saved) Receipt::FromJson(one);  // throws if it is damaged
    return true;
  }).value_or(All()));
  return receipts;
}
// Saves twice, so that the backup, which is the previous version of the file, also contains the latest purchase.
static bool Save() {
  const auto write = [] { return SaveUtility::Save(StorageKey::TrialStoreOrdersKey, Receipts()); };
  return write() && (write(), true);
}

void HookingListener::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) const {
  switch (reason) {
    case PurchaseFailureReason::UserCancelled: return listener.OnPurchaseCanceled(productId);
    case PurchaseFailureReason::ExistingPurchasePending: return listener.OnRestorePurchase(productId);
    default: listener.OnFatalPurchase(productId, reason);
  }
}

static bool IsPending(const std::string& productId) {
  return std::ranges::any_of(Receipts(), [&](auto& receipt) {
    return Network::FromJson<Server::TrialReceipt>(Receipt::FromJson(receipt).Payload)->ProductId == productId;
  });
}

Task<PortalGamePlatformStore::Sale> PortalGamePlatformStore::Purchase(std::string productId, std::string name, int price) {
  using enum PurchaseFailureReason;
  if (IsPending(productId)) co_return Sale{"", ExistingPurchasePending};
  const std::string cost = TextManager::Format("PURCHASE_HISTORY_FORMAT_UNIT", TextManager::Format("COMMON_SET_COMMA", price));
  const bool isAgreed = co_await CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(
      Text("TRIAL_STORE_TITLE"), TextManager::Format("TRIAL_STORE_MESSAGE", name, cost),
      {.PositiveText = Text("TRIAL_STORE_BUY")}));
  if (!isAgreed) co_return Sale{"", UserCancelled};
  const std::string orderId = Engine::NewGuid(), bought = Network::ToJson(Server::TrialReceipt{orderId, productId});
  const GooglePlayReceipt signedText{bought, Server::TrialReceipt::Sign(bought)};
  Receipts().push_back(Network::ToJson(Receipt{.Store = Utility::GetStoreName(), .TransactionID = orderId,
                                               .Payload = Network::ToJson(signedText)}));
  if (!Save()) {  // without a saved receipt the purchase couldn't be delivered after a restart
    Receipts().pop_back();
    co_await CommonDialog::ShowErrorDialog(Text("DIALOG_NO_ROOM_TITLE"), Text("DIALOG_NO_ROOM_MESSAGE"));
    co_return Sale{"", UserCancelled};  // the player has been shown the reason
  }
  co_return Sale{Receipts().back()};
}

const std::vector<std::string>& PortalGamePlatformStore::RestoreTransactions() { return Receipts(); }

void PortalGamePlatformStore::FinishTransaction(std::string transactionId) {
  std::erase_if(Receipts(), [&](auto& receipt) { return Receipt::FromJson(receipt).TransactionID == transactionId; });
  Save();  // if this fails, the next login sends the receipt again, and the server recognizes it
}

}  // namespace Brimwold::IAP
