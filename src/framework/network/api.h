#pragma once
#include <filesystem>
#include <functional>

#include "engine/core/task.h"
#include "framework/network/envelope.h"
#include "framework/orsik_framework.h"

namespace Orsik::Network {

struct ApiModel {};  // request or response without data

// Result of an API call. Failures are returned in it, never thrown.
template <class T = void>
struct ApiResponse;
template <>
struct ApiResponse<void> {
  int32_t ResultCode{};       // 0: success; -1: client or network error; otherwise an error code of the server
  Record<ErrorObject> Error;  // set if and only if the call failed
  Engine::DateTime Time;      // server time; unset if it sent none
};
template <class T>
struct ApiResponse : ApiResponse<> {
  Record<T> Data;
};

// Type-erased call, which keeps the code compiled for each pair of records small.
struct Call {
  std::string path, json;
  std::shared_ptr<void> (*read)(std::string_view payload);  // parses the response data; returns null if the call has none
};
struct Reply : ApiResponse<> {
  std::shared_ptr<void> Data;
  template <class T>
  ApiResponse<T> As() const {
    ApiResponse<T> response{*this, {}};
    if (Data) response.Data = std::move(*static_cast<T*>(Data.get()));
    return response;
  }
};

// Client of the game server's API.
struct Api {
  // Of the current session; null without one. TemporaryCommonKey encrypts the messages instead of the profile's CryptoCommonKey.
  static inline String SessionId, TemporaryCommonKey;
  // Versions sent with every request, for the server to check.
  static inline std::string MasterDataVersionHash, ClientVersion, AssetBundleVersionHash;
  static inline std::string AssetBundleHostname;  // host of all downloads: assets, media, web pages
  static ServerProfile& Profile() { return FrameworkSettings::Object().CurrentProfile; }

  // `path` is relative to the server's address, or a complete URL.
  static Engine::Task<Reply> Send(Call call);
  template <class Response, class Request = ApiModel>
  static Call Prepare(std::string path, const Request& request = {}) {
    Call call{std::move(path), {}, [](std::string_view) { return std::shared_ptr<void>(); }};
    if constexpr (WireRecord<Request>) call.json = ToJson(request);
    if constexpr (WireRecord<Response>)
      call.read = [](std::string_view payload) -> std::shared_ptr<void> {
        return std::make_shared<Response>(*FromJson<Response>(payload));  // throws if the payload is null
      };
    return call;
  }
  template <class Response, class Request = ApiModel>
  static Engine::Task<ApiResponse<Response>> Post(std::string path, Request request = {}) {
    const Reply reply = co_await Send(Prepare<Response>(std::move(path), request));
    co_return reply.As<Response>();
  }

  // Writes the response to `file`. On failure it throws, and an existing file stays unchanged.
  static Engine::Task<> Download(std::string path, std::filesystem::path file);
};

}  // namespace Orsik::Network
