/*
 * Turns a call into a signed POST request and its response into a Reply. Api::Send() takes a
 * message from MakeMessage(), awaits the exchange and hands the result to Resolve(), which
 * decrypts and parses it; exceptions on the way become replies with ResultCode -1. Messages that
 * end so wait in `unanswered` for a repetition of their call, and the counter `messages` orders
 * their creation and failure. Api::Download() shares MakeRequest() but throws on failure.
 */
#include "framework/network/api.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/core/thread_pool.h"
#include "engine/net/http.h"
#include "framework/network/signing.h"

namespace Orsik::Network {
namespace {

using Engine::HttpReply;
using Engine::HttpRequest;

// Message to the server. If no response arrives, it is kept: the server may have executed it, and recognizes identical bytes. So when the
// same call is made again, this message is sent again, and the server executes it only once.
struct Message {
  std::string path, json;
  String session;
  HttpRequest request;
  int64_t madeAt, failedAt{};  // values of `messages` when it was created, and when it failed
};
std::vector<Message> unanswered;
int64_t messages = 0;  // number created so far

// Serves both directions: MakeRequest() encrypts with this key and Resolve() decrypts with it.
const std::string& BodyKey() {
  return Api::TemporaryCommonKey.IsNull() ? Api::Profile().CryptoCommonKey : Api::TemporaryCommonKey;
}

HttpRequest MakeRequest(const std::string& path, std::string json) {
  const ServerProfile& profile = Api::Profile();
  HttpRequest request{
      .method = "POST", .url = path.find("://") == path.npos ? profile.BaseUri + path : path, .body = std::move(json)};
  // Must precede the headers, because the request hash covers the body as it is sent.
  if (profile.RequestEncryption) request.body = ToJson(CryptRequest{EncryptBody(request.body, BodyKey())});
  if (profile.TimeoutSeconds) request.timeout = static_cast<float>(profile.TimeoutSeconds);
  request.headers = {
      {"Content-Type", "application/json"},
      {"X-APPS-SESSIONID", Api::SessionId},
      {"X-APPS-MASTERDATA-VERSIONHASH", Api::MasterDataVersionHash},
      {"X-APPS-REQUESTHASH", Sign(Engine::PathOf(request.url), request.body, Api::SessionId, profile.HashSecret)},
      {"X-APPS-ASSETBUNDLE-VERSIONHASH", Api::AssetBundleVersionHash},
      {"X-APPS-CLIENT-VERSION", Api::ClientVersion},
      {"X-APPS-PLATFORM-ID", OrsikFramework::PlatformId},
  };
  // Values not known yet, such as the session ID without a session, are left out instead of being
  // sent empty.
  std::erase_if(request.headers, [](const auto& header) { return header.second.empty(); });
  return request;
}

// Returns the unanswered message of the same call, or else a new one.
Message MakeMessage(const Call& call) {
  // Compares the JSON before encryption. Session and server must match too, because the kept
  // request was signed with that session and addressed to that server.
  const auto isSame = [&](const Message& one) {
    return one.path == call.path && one.json == call.json && one.session == Api::SessionId &&
           one.request.url.starts_with(Api::Profile().BaseUri);
  };
  const auto known = std::ranges::find_if(unanswered, isSame);
  if (known == unanswered.end()) return {call.path, call.json, Api::SessionId, MakeRequest(call.path, call.json), ++messages};
  // Taken out of the list while it is under way; Send() puts it back if it fails again.
  Message message = std::move(*known);
  unanswered.erase(known);
  message.request.progress = std::make_shared<Engine::HttpProgress>();
  return message;
}

ApiResponse<> Failed(ApiErrorType type, const std::string& message, int status = 0) {
  // Send() recognizes failures without a usable response by this -1.
  return {-1, ErrorObject{type, status, message, {}}, Engine::DateTime::Now()};
}

// Converts the current exception to a failed response.
ApiResponse<> ResolveException() {
  // Works only inside a catch block: rethrowing without a current exception would terminate the
  // program. The general handler has to stay last, as handlers are tried in order.
  try {
    throw;
  } catch (const JsonParseError& failure) {
    return Failed(ApiErrorType::JsonParseError, failure.what());
  } catch (const Engine::CipherError& failure) {
    return Failed(ApiErrorType::CryptoError, failure.what());
  } catch (const std::exception& failure) {
    return Failed(ApiErrorType::ClientError, failure.what());
  }
}

Reply Resolve(const std::string& url, const HttpReply& reply, const Call& call) {
  if (!reply.error.empty()) {
    Engine::LogError(Engine::Format("Network Error : {0}, ResponseCode : {1}", url, reply.status) + "\n" + reply.error);
    return {Failed(ApiErrorType::NetworkError, reply.error, reply.status), {}};
  }
  try {
    Engine::LogInfo("Recv " + url);
    const auto envelope = FromJson<ResponseFormat>(reply.body);
    // Declared outside the block below because `payload` may point into it until call.read() is
    // done.
    std::string decrypted;
    std::string_view payload = reply.body;
    if (Api::Profile().RequestEncryption && !envelope->Crypt.IsNull()) {
      payload = decrypted = DecryptBody(envelope->Crypt, BodyKey());
      Engine::LogInfo("Decrypt " + url);
    }
    Reply response{{envelope->ResultCode, {}, envelope->Time}, {}};
    if (response.ResultCode) {
      Engine::LogWarning(Engine::Format("通信に失敗しました : {0}, ResultCode : {1}", url, response.ResultCode));
      response.Error = FromJson<ErrorResponseFormat>(payload)->Error;
      // The server may report an error code without details; callers still get an Error, with the
      // HTTP status.
      if (!response.Error) response.Error = ErrorObject{.ResponseCode = reply.status};
      response.Error->ErrorType = ApiErrorType::ServerError;
    }
    response.Data = call.read(payload);  // a failed call may carry data too
    return response;
  } catch (const std::exception& failure) {
    // An exception from any step above replaces the whole reply, even one with ResultCode 0, so
    // Send() keeps the message.
    Engine::LogError("Response Parse Error " + url + "\n" + WithoutQuote(failure));
    return {ResolveException(), {}};
  }
}

}  // namespace

Engine::Task<Reply> Api::Send(Call call) {
  std::optional<Message> message;
  try {
    message = MakeMessage(call);
  } catch (const std::exception& failure) {
    Engine::LogError("Request Parse Error " + call.path + "\n" + failure.what());
    // Nothing has been sent, so there is nothing to keep for a repetition.
    co_return Reply{ResolveException(), {}};
  }
  // The request is passed without a move, since it may have to be stored for sending again.
  const Reply reply = Resolve(message->request.url, co_await Engine::Exchange(message->request), call);
  if (reply.ResultCode == -1) {
    message->failedAt = messages;
    unanswered.push_back(std::move(*message));
  } else if (!reply.ResultCode) {  // a later call has succeeded: from now on, repeating an older failed one is a new request
    // If message 1 fails while the counter is 1, the success of message 2 drops it (1 < 2). Had
    // message 2 been created before that failure, failedAt would be 2 and message 1 would stay.
    // Error codes of the server neither store nor drop anything.
    std::erase_if(unanswered, [&](const Message& one) { return one.failedAt < message->madeAt; });
  }
  co_return reply;
}

Engine::Task<> Api::Download(std::string path, std::filesystem::path file) {
  HttpRequest request = MakeRequest(path, {});
  // Has to follow MakeRequest(), which may have set the profile's timeout.
  request.timeout = 0;
  HttpReply reply = co_await Engine::Exchange(std::move(request));
  // JSON instead of a file means that the server answered with a message, whatever the status. The
  // search also accepts a type followed by a charset.
  const bool isJson = reply.headers["content-type"].find("application/json") != std::string::npos;
  if (reply.error.empty() && (isJson || reply.status / 100 != 2))
    reply.error =
        "expected a file, but the server responded " + (isJson ? "in JSON" : "with the status " + std::to_string(reply.status));
  if (!reply.error.empty()) throw Engine::ContentError(path + ": " + reply.error);
  // Reached only after all checks, so a refused response doesn't touch the file. The bytes are
  // moved to the worker, which spares a copy.
  co_await Engine::OnWorker([file, bytes = std::move(reply.body)] { Engine::WriteFile(file, bytes); });
}

}  // namespace Orsik::Network
