/*
 * Small helpers for random draws, the device's language, web addresses, text checks and time
 * measurement. OpenURL depends on UrlUtility: Complete turns a path into a full address with the
 * server's base address, using Combine, and only then is the scheme checked. The stopwatches share
 * one map of start times by title, where Start adds an entry and Stop removes it.
 */
#include "common/utility.h"

#include <map>

#include "engine/base/browser.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "framework/network/api.h"

namespace Velnor {

// With a rate of 30, the draws 0 to 29 succeed. A rate of 0 never does.
bool Utility::Draw(int rate) { return Engine::Random::Range(0, 100) < rate; }

const char* Utility::GetLanguage() {
  const char* language = std::getenv("LANG");
  // LANG usually looks like "ja_JP.UTF-8", so only its start is compared. If it isn't set, the
  // result is "en".
  return language && std::string_view(language).starts_with("ja") ? "ja" : "en";
}

void Utility::OpenURL(const std::string& url) {
  const std::string whole = UrlUtility::Complete(url);
  // Other schemes, such as file:, are not passed to the system.
  if (whole.starts_with("https://") || whole.starts_with("http://")) return Engine::openInBrowser(whole);
  Engine::LogError("Not a web address: " + url);
}

bool Utility::IsWritable(char32_t character) {
  // Both ends of each range are refused. The last one reaches 0x10FFFF, so characters beyond
  // 0xFFFF, which include most emoji, are refused too.
  static constexpr char32_t refused[][2] = {{0, ' '},         {'\\', '\\'},     {0x7F, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},
                                            {0x61C, 0x61C},   {0x115F, 0x1160}, {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180F},
                                            {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F}, {0x3000, 0x3000}, {0x3164, 0x3164},
                                            {0xD800, 0xF8FF}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0x10FFFF}};
  return std::ranges::none_of(refused, [&](auto& range) { return character >= range[0] && character <= range[1]; });
}

std::string UrlUtility::Combine(std::string_view url, std::string_view path) {
  // Strips slashes from both ends of `url`: "/host//" and "page.html" give "host/page.html".
  const size_t start = std::min(url.find_first_not_of('/'), url.size()), end = url.find_last_not_of('/') + 1;
  return std::string(url.substr(start, end - start)).append("/").append(path);
}

std::string UrlUtility::Complete(const std::string& url) {
  return url.starts_with("/") ? Combine(Orsik::Network::Api::Profile().BaseUri, url.substr(1)) : url;
}

std::string UrlUtility::Escape(std::string_view value) {
  std::string escaped;
  // Works on bytes, so one character can become several codes: "あ" gives "%E3%81%82" in UTF-8.
  // `unsigned` keeps bytes from 0x80 up from being negative.
  for (const unsigned char one : value) {
    char digits[4];
    std::snprintf(digits, sizeof digits, "%%%02X", one);
    // "/" and "&" are escaped as well, so this is for single values, not for whole addresses.
    const bool isPlain = (one < 0x80 && std::isalnum(one)) || std::string_view("-._~").find(one) != std::string_view::npos;
    escaped += isPlain ? std::string(1, static_cast<char>(one)) : digits;
  }
  return escaped;
}

static std::map<std::string, double> stopwatches;  // start times in seconds

void StopwatchUtility::Start(const std::string& title) {
  // A second Start doesn't restart the measurement: the first start time stays.
  if (stopwatches.contains(title)) return Engine::LogInfo("Stopwatchアラート。既にkeyで使用されています：" + title);
  Engine::LogInfo("<color=orange>StartStopwatch：" + title + "</color>");
  stopwatches[title] = Engine::RealTime();
}

void StopwatchUtility::Stop(const std::string& title) {
  // Taking the entry out frees the title for another Start.
  const auto watch = stopwatches.extract(title);
  if (!watch) return Engine::LogInfo("Stopwatchアラート。keyが存在しません：" + title);
  const auto time = Engine::TimeSpan::FromSeconds(Engine::RealTime() - watch.mapped());
  Engine::LogInfo(Engine::Format("<color=orange>EndStopwatch：{0} / {1}時間 {2}分 {3}秒 {4}ミリ秒</color>", title, time.Hours(),
                                 time.Minutes(), time.Seconds(), time.Milliseconds()));
}

}  // namespace Velnor
