#pragma once
#include "framework/network/api.h"

namespace Server {

using Orsik::Network::ApiModel;
using Orsik::Network::ApiResponse;

// Marks a transaction: a call that spends or grants something. If the player gives up on one without a response, the game returns to the
// title, and the next login loads the actual state. Not needed for calls that are resent automatically, such as battle results and crystal
// purchases.
inline constexpr bool transaction = true;

// Endpoint of the server's API: path, request type and response type. Prices in a request are those that the player was shown: if the
// server calculates another one, it refuses the request.
//   auto response = co_await Account::AccountLoginPost(request);
template <class Request, class Response>
struct Endpoint {
  const char* path;
  bool isTransaction = false;
  const char* failure = nullptr;  // log text if the call fails
  Engine::Task<ApiResponse<Response>> operator()(Request request = {}) const {
    return Orsik::Network::Api::Post<Response>(path, std::move(request));
  }
  Orsik::Network::Call With(const Request& request) const { return Orsik::Network::Api::Prepare<Response>(path, request); }
};

// Endpoint that responds with a file.
struct Download {
  const char* path;
  Engine::Task<> operator()(std::filesystem::path file) const { return Orsik::Network::Api::Download(path, std::move(file)); }
};

}  // namespace Server
