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

// What every call comes down to, so that its types are compiled as little as possible: text out, text in.
struct Call {
  std::string path, json;
  std::shared_ptr<void> (*read)(std::string_view payload);  // the reply's data, if it has any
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

// The one way to the game server.
struct Api {
  // Null while there is no session.
  static inline String SessionId, TemporaryCommonKey;
  // What the server checks before it answers.
  static inline std::string MasterDataVersionHash, ClientVersion, AssetBundleVersionHash;
  static inline std::string AssetBundleHostname;  // where everything that is downloaded lies: assets, media, web pages
  static ServerProfile& Profile() { return FrameworkSettings::Object().CurrentProfile; }

  // `path` follows the profile's address, or is an address itself.
  static Engine::Task<Reply> Send(Call call);
  template <class Response, class Request = ApiModel>
  static Call Prepare(std::string path, const Request& request = {}) {
    Call call{std::move(path), {}, [](std::string_view) { return std::shared_ptr<void>(); }};
    if constexpr (WireRecord<Request>) call.json = ToJson(request);
    if constexpr (WireRecord<Response>)
      call.read = [](std::string_view payload) -> std::shared_ptr<void> {
        return std::make_shared<Response>(*FromJson<Response>(payload));  // null is no answer
      };
    return call;
  }
  template <class Response, class Request = ApiModel>
  static Engine::Task<ApiResponse<Response>> Post(std::string path, Request request = {}) {
    const Reply reply = co_await Send(Prepare<Response>(std::move(path), request));
    co_return reply.As<Response>();
  }

  // Leaves the reply in the file, whole, or fails and leaves the file as it was.
  static Engine::Task<> Download(std::string path, std::filesystem::path file);
};

}  // namespace Orsik::Network
