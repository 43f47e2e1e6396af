#pragma once
#include <algorithm>
#include <concepts>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "common/constants.h"

namespace Velnor::Utility {

constexpr float ByteToMB = 1.0f / (1 << 20);

bool Draw(int rate);  // random; true with a probability of `rate` percent
constexpr float ToSeconds(int frame) { return frame / 30.0f; }  // battle data counts 30 frames per second
inline constexpr const char* applicationVersion = "1.0.0";
// The desktop build identifies as Android.
constexpr int GetPlatformId() { return Server::Const::AppConst::AndroidPlatformId; }
constexpr const char* GetPlatformName() { return "Android"; }
constexpr const char* GetStoreName() { return "GooglePlay"; }
const char* GetLanguage();             // language of the device: "ja", otherwise "en"
void OpenURL(const std::string& url);  // in the system's web browser
bool IsWritable(char32_t character);   // for texts that other players see: no blanks, invisible or control characters

// Creates a table with a value for each index from rows that list only the indices where it changes; `value` applies before the first row.
// `toResult` gets the row and, if it accepts that, the previous value. The length is limited, since a row may use any large index for
// "never".
constexpr int LongestTable = 10'000;
template <class Result>
std::vector<Result> CreateTable(Result value, const auto& sources, auto getIndex, auto toResult) {
  std::multimap<int, decltype(&*sources.begin())> rows;
  for (auto& row : sources) rows.emplace(std::invoke(getIndex, row), &row);

  std::vector<Result> table;
  for (auto& [index, row] : rows) {
    while (static_cast<int>(table.size()) < std::min(index, LongestTable)) table.push_back(value);
    if constexpr (std::invocable<decltype(toResult)&, decltype(*row), Result>) value = std::invoke(toResult, *row, value);
    else value = std::invoke(toResult, *row);
    table.push_back(value);
  }
  return table;
}

// As above, but the value of the first row also applies before it.
auto CreateTable(const auto& sources, auto getIndex, auto toResult) {
  const auto first = std::ranges::min_element(sources, {}, getIndex);
  using Result = std::remove_cvref_t<decltype(std::invoke(toResult, *first))>;
  if (first == sources.end()) return std::vector<Result>();
  return CreateTable(Result(std::invoke(toResult, *first)), sources, getIndex, toResult);
}

}  // namespace Velnor::Utility

namespace Velnor::UrlUtility {
std::string Combine(std::string_view url, std::string_view path);  // with one "/" between them
std::string Complete(const std::string& url);                       // adds the server's address to a path like "/page.html"
std::string Escape(std::string_view value);                         // percent-encodes it
}

// Logs the time between Start() and Stop() with the same title.
namespace Velnor::StopwatchUtility {
void Start(const std::string& title);
void Stop(const std::string& title);
}  // namespace Velnor::StopwatchUtility
