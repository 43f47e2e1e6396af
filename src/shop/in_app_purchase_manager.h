#pragma once
#include "engine/base/date_time.h"
#include "shop/trial_store.h"

// Purchases for money: paid in the store, credited by the server, then finished in the store. Interrupted ones continue at the next login.
namespace Velnor::InAppPurchaseManager {

bool IsInitialized();
Task<bool> Initialize();  // loads the product list from the server

inline const std::vector<std::string>& PendingProducts() {  // receipts of unfinished purchases
  return Brimwold::IAP::PortalGamePlatformStore::RestoreTransactions();
}
Task<bool> InitiatePurchase(std::string productId);  // only one at a time; true: the crystals have been credited
// Returns the server's result code. Errors are shown to the player, except `customResultCodes`, which the caller handles.
Task<int> ConfirmPendingPurchase(std::string receipt, std::vector<int> customResultCodes = {});
bool IsDelivered(int resultCode);  // credited now or earlier
Task<bool> RequestSetBirthday(DateTime birthday);
Task<bool> RequestGetUserShops();  // updates ShopDataStore

}  // namespace Velnor::InAppPurchaseManager
