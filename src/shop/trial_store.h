#pragma once
#include "common/velnor.h"

// The store of this device, where crystals are bought for money. It is one to try with: it says so, and takes none.
namespace Velnor::TrialStore {

struct Purchase {
  std::string OrderId, ProductId;
  auto SavedFields() { return std::tie(OrderId, ProductId); }
};

Task<std::optional<Purchase>> Buy(std::string productId, std::string name, int price);  // none: the player has changed his mind
const std::vector<Purchase>& Unfinished();  // what was bought and has not been delivered yet, also before this run
void Finish(Purchase purchase);

}  // namespace Velnor::TrialStore
