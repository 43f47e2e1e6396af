#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/core/task.h"

namespace Engine {

// How far a request has come, for whoever shows it.
struct HttpProgress {
  std::atomic<int64_t> received = 0, length = 0;  // in bytes; the length is 0 while it is unknown
  std::atomic<bool> isAborted = false;
};

struct HttpRequest {
  std::string method, url;
  std::map<std::string, std::string> headers{};
  std::string body{};
  float timeout = 10;  // seconds from the call on, for all of it; 0: a download, as long as something comes
  std::size_t mostBytes = 256 << 20;  // a reply that goes on is cut off, and an error
  std::shared_ptr<HttpProgress> progress = std::make_shared<HttpProgress>();
};

struct HttpReply {
  int status = 0;                                // 0 when no whole reply has come
  std::map<std::string, std::string> headers{};  // by lower-case name
  std::string body{};
  std::string error{};  // what went wrong, a status of 400 and more included; else empty
};

// Certificates are checked, redirects are not followed, and unencrypted requests reach only this machine.
// Whatever happens is an answer, never an exception. Who drops the task ends the exchange.
Task<HttpReply> Exchange(HttpRequest request);
inline std::atomic<bool> endsExchanges = false;  // all of them, as when the program ends

// What happens on a worker meanwhile. Tests put a server of their own here.
extern std::function<HttpReply(const HttpRequest&)> performExchange;

bool MayReach(const std::string& url);       // https, or this machine
std::string PathOf(const std::string& url);  // as it is sent, without host and query; a FormatError when it is no address

}  // namespace Engine
