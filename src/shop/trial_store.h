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

// The store of this device, where crystals are bought for money. It is one to try with: it says so, and takes none.
namespace PortalGamePlatformStore {
// Its receipt; none: the player has changed his mind.
Orsik::Task<std::optional<std::string>> Purchase(std::string productId, std::string name, int price);
const std::vector<std::string>& RestoreTransactions();  // the receipts of what was never finished, also from before this run
void FinishTransaction(std::string transactionId);      // it has been delivered
}  // namespace PortalGamePlatformStore

}  // namespace Brimwold::IAP
