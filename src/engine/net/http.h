#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/core/task.h"

namespace Engine {

// Progress of a request. Can be read, and aborted, while the request runs.
struct HttpProgress {
  std::atomic<int64_t> received = 0, length = 0;  // in bytes; the length is 0 while it is unknown
  std::atomic<bool> isAborted = false;
};

struct HttpRequest {
  std::string method, url;
  std::map<std::string, std::string> headers{};
  std::string body{};
  float timeout = 10;  // seconds, including time in the queue; 0: no total limit, for downloads; a stalled transfer still fails
  std::size_t maxBytes = 256 << 20;  // maximum size of the response body; if it is larger, the request fails
  std::shared_ptr<HttpProgress> progress = std::make_shared<HttpProgress>();  // a repeated request needs a new one
};

struct HttpReply {
  int status = 0;                                // 0 if no complete response has arrived
  std::map<std::string, std::string> headers{};  // by lower-case name
  std::string body{};
  std::string error{};  // error message, also for a status of 400 or more; else empty
};

// Sends a request. Certificates are checked, redirects aren't followed, and unencrypted requests are allowed only to this machine.
// Errors are returned in the reply, not thrown. Destroying the task aborts the request.
Task<HttpReply> Exchange(HttpRequest request);
inline std::atomic<bool> cancelAllRequests = false;  // aborts all requests, at shutdown

// Performs a request, on a worker thread. Tests replace it with their own server.
extern std::function<HttpReply(const HttpRequest&)> performExchange;

bool IsAllowedUrl(const std::string& url);   // true for https, and for this machine
std::string PathOf(const std::string& url);  // still percent-encoded; throws FormatError if the URL is invalid

}  // namespace Engine
