#pragma once
#include <filesystem>
#include <functional>

#include "engine/core/task.h"
#include "framework/network/envelope.h"
#include "framework/orsik_framework.h"

namespace Orsik::Network {

struct ApiModel {};  // what a call sends or brings that carries nothing

// How a call ended. A failure is an answer too, never an exception.
template <class T = void>
struct ApiResponse;
template <>
struct ApiResponse<void> {
  int32_t ResultCode{};       // 0: success, -1: a failure on our side or on the way, else the server's code
  Record<ErrorObject> Error;  // there exactly when the call failed
  Engine::DateTime Time;      // the server's; unset when it sent none
};
template <class T>
struct ApiResponse : ApiResponse<> {
  Record<T> Data;
};

// The one way to the game server.
struct Api {
  // Null while there is no session.
  static inline String SessionId, TemporaryCommonKey;
  // What the server checks before it answers.
  static inline std::string MasterDataVersionHash, ClientVersion, AssetBundleVersionHash;
  static inline std::string AssetBundleHostname;  // where everything that is downloaded lies: assets, media, web pages
  static ServerProfile& Profile() { return FrameworkSettings::Object().CurrentProfile; }

  // `path` follows the profile's address, or is an address itself.
  template <class Response, class Request = ApiModel>
  static Engine::Task<ApiResponse<Response>> Post(std::string path, Request request = {}) {
    std::string json;
    if constexpr (WireRecord<Request>) json = ToJson(request);
    const auto data = std::make_shared<Record<Response>>();
    ApiResponse<> response = co_await Send(std::move(path), std::move(json), [data](std::string_view payload) {
      if constexpr (WireRecord<Response>) *data = *FromJson<Response>(payload);  // null is no answer
    });
    co_return ApiResponse<Response>{std::move(response), std::move(*data)};
  }

  // Leaves the reply in the file, whole, or fails and leaves the file as it was.
  static Engine::Task<> Download(std::string path, std::filesystem::path file);

 private:
  static Engine::Task<ApiResponse<>> Send(std::string path, std::string json, std::function<void(std::string_view)> read);
};

}  // namespace Orsik::Network
