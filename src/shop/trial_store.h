#pragma once
#include "common/velnor.h"
#include "framework/network/json.h"

// Interface between the account service and the device's store.
namespace Brimwold::IAP {

// Proof of purchase from a store.
struct Receipt {
  Orsik::Network::String Store, TransactionID, Payload, Signature;
  WIRE_KEYS("Store,TransactionID,Payload,Signature", Store, TransactionID, Payload, Signature)
  static Receipt FromJson(const std::string& json);
};

// Reason why a purchase failed.
NAMED_ENUM(PurchaseFailureReason, None, UserCancelled, ExistingPurchasePending, Unknown)

// Handler for failed purchases, with a method for each kind of failure.
struct IStoreListener {
  virtual void OnPurchaseCanceled(const std::string& productId) = 0;
  virtual void OnRestorePurchase(const std::string& productId) = 0;  // an earlier purchase of it hasn't been delivered yet
  virtual void OnFatalPurchase(const std::string& productId, PurchaseFailureReason reason) = 0;

 protected:
  ~IStoreListener() = default;
};
// Calls the method of the handler that fits the reason.
struct HookingListener {
  IStoreListener& listener;
  void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) const;
};

// Stand-in for the device's store: says so in its confirmation dialog, and charges no money.
namespace PortalGamePlatformStore {
struct Sale {
  std::string receipt;
  PurchaseFailureReason failure{};
};
Orsik::Task<Sale> Purchase(std::string productId, std::string name, int price);
const std::vector<std::string>& RestoreTransactions();  // receipts of unfinished purchases, including earlier sessions
void FinishTransaction(std::string transactionId);      // call it after the delivery
}  // namespace PortalGamePlatformStore

}  // namespace Brimwold::IAP
