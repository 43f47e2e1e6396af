#pragma once
#include "common/velnor.h"

// Crystals for money. This device has no store, so there is nothing to buy, and nothing paid for that has not been delivered.
namespace Velnor::InAppPurchaseManager {

bool IsInitialized();
Task<bool> Initialize();  // learns from the server what it sells; whether that worked

}  // namespace Velnor::InAppPurchaseManager
