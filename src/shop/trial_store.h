#pragma once
#include "common/velnor.h"
#include "framework/network/json.h"

// How the account service reaches the store of a device.
namespace Brimwold::IAP {

// What a store says was bought.
struct Receipt {
  Orsik::Network::String Store, TransactionID, Payload, Signature;
  WIRE_KEYS("Store,TransactionID,Payload,Signature", Store, TransactionID, Payload, Signature)
  static Receipt FromJson(const std::string& json);
};

// Why nothing was sold.
NAMED_ENUM(PurchaseFailureReason, None, UserCancelled, ExistingPurchasePending, Unknown)

// Whoever sells something hears of each kind of failure by itself.
struct IStoreListener {
  virtual void OnPurchaseCanceled(const std::string& productId) = 0;
  virtual void OnRestorePurchase(const std::string& productId) = 0;  // an earlier purchase of it has yet to be delivered
  virtual void OnFatalPurchase(const std::string& productId, PurchaseFailureReason reason) = 0;

 protected:
  ~IStoreListener() = default;
};
struct HookingListener {
  IStoreListener& listener;
  void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) const;
};

// The store of this device, where crystals are bought for money. It is one to try with: it says so, and takes none.
namespace PortalGamePlatformStore {
struct Sale {
  std::string receipt;
  PurchaseFailureReason failure{};
};
Orsik::Task<Sale> Purchase(std::string productId, std::string name, int price);
const std::vector<std::string>& RestoreTransactions();  // the receipts of what was never finished, also from before this run
void FinishTransaction(std::string transactionId);      // it has been delivered
}  // namespace PortalGamePlatformStore

}  // namespace Brimwold::IAP
