#pragma once
#include "engine/base/settings.h"
#include "framework/network/json.h"
#include "framework/network/signing.h"

namespace Server {

// What the trial store says was bought. Its key makes sure that nobody else says so.
struct TrialReceipt {
  Orsik::Network::String OrderId, ProductId;
  WIRE(OrderId, ProductId)

  static std::string Sign(const std::string& receipt) {
    return Orsik::Network::Sign("/trial_store/receipt", receipt, "", Engine::Settings::Get("trial_store_key"));
  }
};

}  // namespace Server
