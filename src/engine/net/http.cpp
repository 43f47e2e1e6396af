/*
 * Sends HTTP requests with curl on worker threads. Exchange() queues a request and awaits the
 * reply; the worker calls `performExchange`, by default Perform(), which blocks while curl passes
 * body, headers and progress to the Take functions. These share one Transfer on the worker's
 * stack, in which the reply grows. HttpProgress connects both sides: the worker writes byte counts
 * to it and reads the flag that ends the transfer. Failures of a transfer, thrown or not, end up
 * in the reply's `error`.
 */
#include "engine/net/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>

#include "engine/core/thread_pool.h"

namespace Engine {
namespace {

constexpr std::size_t maxHeaderBytes = 1 << 20;  // protects against malicious servers
constexpr long maxSilence = 60;                  // seconds, while connecting or without data

template <auto free>
struct Freed {
  void operator()(auto* one) const { free(one); }
};
using Url = std::unique_ptr<CURLU, Freed<curl_url_cleanup>>;

Url Parse(const std::string& text) {
  Url url(curl_url());
  if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), 0)) throw FormatError("Invalid URL: " + text);
  return url;
}
std::string Part(const Url& url, CURLUPart part) {
  char* text = nullptr;
  if (curl_url_get(url.get(), part, &text, 0)) return {};
  const std::unique_ptr<char, Freed<curl_free>> owner(text);
  return text;
}

bool IsLocal(const Url& url) {
  const std::string host = Part(url, CURLUPART_HOST);
  return host == "127.0.0.1" || host == "[::1]" || host == "localhost";
}
bool IsEncrypted(const Url& url) { return Part(url, CURLUPART_SCHEME) == "https"; }

struct Transfer {
  HttpReply reply;
  HttpProgress& progress;
  const std::size_t maxBytes;
  std::size_t headerBytes = 0;
};

std::size_t TakeBody(char* bytes, std::size_t, std::size_t count, Transfer* transfer) {
  std::string& body = transfer->reply.body;
  // curl takes a result other than `count` as a write error. With a limit of 10 and 8 bytes
  // stored, a block of 3 is refused whole, since 8 + 3 > 10; exactly 10 bytes still pass.
  if (body.size() + count > transfer->maxBytes) return 0;  // ends the transfer
  body.append(bytes, count);
  transfer->progress.received = static_cast<int64_t>(body.size());
  return count;
}

std::size_t TakeHeader(const char* bytes, std::size_t, std::size_t count, Transfer* transfer) {
  if ((transfer->headerBytes += count) > maxHeaderBytes) return 0;  // trailers after the body count too
  const std::string_view line(bytes, count);
  const std::size_t colon = line.find(':');
  if (colon == line.npos) return count;
  std::string name(line.substr(0, colon));
  std::ranges::transform(name, name.begin(), [](char one) { return one >= 'A' && one <= 'Z' ? one - 'A' + 'a' : one; });
  // For "A: b\r\n" the colon is at 1, and `from` and `to` are both 3, which gives "b". For
  // "A:\r\n" `from` is 2, at the \r, but `to` stops at the colon, so the value is empty. A
  // repeated header keeps its last value.
  const std::size_t from = line.find_first_not_of(" \t", colon + 1), to = line.find_last_not_of(" \t\r\n");
  transfer->reply.headers[name] = from <= to ? line.substr(from, to - from + 1) : "";
  return count;
}

int TakeProgress(Transfer* transfer, curl_off_t length, curl_off_t, curl_off_t, curl_off_t) {
  transfer->progress.length = length;
  // curl also calls this while no data arrives, so an abort works on a silent connection too.
  return transfer->progress.isAborted || cancelAllRequests;  // true ends the transfer
}

HttpReply Perform(const HttpRequest& request) {
  static const CURLcode prepared = curl_global_init(CURL_GLOBAL_DEFAULT);
  thread_local const std::unique_ptr<CURL, Freed<curl_easy_cleanup>> owner(curl_easy_init());  // one per thread, reuses its connections
  CURL* const curl = owner.get();
  if (prepared || !curl) return {.error = "The network library can't start."};

  const Url url = Parse(request.url);
  if (!IsLocal(url) && !IsEncrypted(url)) return {.error = "Unencrypted requests are allowed only to this machine."};

  // An empty "Expect:" removes the header with which curl would wait for the server's consent
  // before sending larger bodies. It also gives the list its first node, so `headers` stays the
  // start of the list while others are appended.
  std::unique_ptr<curl_slist, Freed<curl_slist_free_all>> headers(curl_slist_append(nullptr, "Expect:"));
  for (auto& [name, value] : request.headers) curl_slist_append(headers.get(), (name + ": " + value).c_str());

  Transfer transfer{{}, *request.progress, request.maxBytes};
  char error[CURL_ERROR_SIZE] = "";
  // The handle outlives this call. The reset clears options that still point to locals of the
  // previous call, but keeps open connections.
  curl_easy_reset(curl);
  curl_easy_setopt(curl, CURLOPT_CURLU, url.get());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  // Overrides proxy settings from the environment, since a proxy would look for the local address
  // on its own machine.
  if (IsLocal(url)) curl_easy_setopt(curl, CURLOPT_PROXY, "");
  if (request.method != "GET") {
    // The size is explicit, since a body may contain zero bytes. curl doesn't copy the body, so
    // `request` must live until the transfer ends. The custom method then replaces the POST that
    // these options imply.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
    curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, error);
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
  curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, maxSilence);
  curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, maxSilence);
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
  curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
  curl_easy_setopt(curl, CURLOPT_HEADERDATA, &transfer);
  curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, TakeProgress);
  curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &transfer);
  const CURLcode failure = curl_easy_perform(curl);
  if (failure) return {.error = *error ? error : curl_easy_strerror(failure)};

  long status = 0;
  curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
  transfer.reply.status = static_cast<int>(status);
  if (status >= 400) transfer.reply.error = "The server responded with status " + std::to_string(status) + ".";
  return std::move(transfer.reply);
}

}  // namespace

std::function<HttpReply(const HttpRequest&)> performExchange = Perform;

Task<HttpReply> Exchange(HttpRequest request) {
  struct Abort {  // stops the transfer if the task is destroyed
    std::shared_ptr<HttpProgress> progress;
    // Also runs after normal completion, so a second request with the same HttpProgress would be
    // aborted.
    ~Abort() { progress->isAborted = true; }
  } abort{request.progress};
  using Time = std::chrono::steady_clock;
  const bool isDownload = !request.timeout;  // has its own threads, so that it doesn't delay API calls
  co_return co_await OnWorker(
      [request = std::move(request), start = Time::now()]() mutable -> HttpReply {
        if (request.timeout) {
          // Time in the queue counts: after 4 of 10 seconds there, curl gets 6. A rest of exactly
          // 0 must not reach curl, for which it means no limit.
          request.timeout -= std::chrono::duration<float>(Time::now() - start).count();
          if (request.timeout <= 0) return {.error = "The request timed out before it was sent."};
        }
        try {
          return performExchange(request);
        } catch (const std::exception& failure) {
          return {.error = failure.what()};
        }
      },
      isDownload ? downloadWorkers : requestWorkers);
}

bool IsAllowedUrl(const std::string& url) {
  try {
    const Url parsed = Parse(url);
    return IsLocal(parsed) || IsEncrypted(parsed);
  } catch (const FormatError&) {
    return false;
  }
}
std::string PathOf(const std::string& url) { return Part(Parse(url), CURLUPART_PATH); }

}  // namespace Engine
