#pragma once
#include "framework/network/api.h"

namespace Server {

using Orsik::Network::ApiModel;
using Orsik::Network::ApiResponse;

// Marks a call that costs or brings something. Whoever gives it up without an answer learns at the next login what has become of it.
// Calls that are made again by themselves, for a battle that was won or crystals that were bought, need no mark.
inline constexpr bool trade = true;

// One call of the server: where it goes, what it sends and what comes back.
//   auto response = co_await Account::AccountLoginPost(request);
template <class Request, class Response>
struct Endpoint {
  const char* path;
  bool isTrade = false;
  const char* failure = nullptr;  // what the log says when it has failed
  Engine::Task<ApiResponse<Response>> operator()(Request request = {}) const {
    return Orsik::Network::Api::Post<Response>(path, std::move(request));
  }
  Orsik::Network::Call With(const Request& request) const { return Orsik::Network::Api::Prepare<Response>(path, request); }
};

// A call that is answered by a file.
struct Download {
  const char* path;
  Engine::Task<> operator()(std::filesystem::path file) const { return Orsik::Network::Api::Download(path, std::move(file)); }
};

}  // namespace Server
