#pragma once
#include "engine/base/date_time.h"
#include "shop/trial_store.h"

// Crystals for money: bought in the store, credited by the server, and only then finished in the store. Whatever breaks in between, the
// next login goes on from there.
namespace Velnor::InAppPurchaseManager {

bool IsInitialized();
Task<bool> Initialize();  // learns from the server what it sells; whether that worked

inline const std::vector<std::string>& PendingProducts() {  // their receipts
  return Brimwold::IAP::PortalGamePlatformStore::RestoreTransactions();
}
Task<bool> InitiatePurchase(std::string productId);  // one at a time; whether its crystals have arrived
// The server's answer. The caller treats `customResultCodes` himself; of all other refusals the player is told.
Task<int> ConfirmPendingPurchase(std::string receipt, std::vector<int> customResultCodes = {});
bool IsDelivered(int resultCode);  // now, or before
Task<bool> RequestSetBirthday(DateTime birthday);
Task<bool> RequestGetUserShops();  // fills the store of shops

}  // namespace Velnor::InAppPurchaseManager
