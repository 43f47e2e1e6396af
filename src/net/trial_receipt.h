#pragma once
#include "engine/base/settings.h"
#include "framework/network/json.h"
#include "framework/network/signing.h"

namespace Server {

// Receipt of the trial store for a purchase. The signature with the store's key prevents forgeries.
struct TrialReceipt {
  Orsik::Network::String OrderId, ProductId;
  WIRE(OrderId, ProductId)

  static std::string Sign(const std::string& receipt) {
    return Orsik::Network::Sign("/trial_store/receipt", receipt, "", Engine::Settings::Get("trial_store_key"));
  }
};

}  // namespace Server
