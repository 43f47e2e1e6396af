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

bool Draw(int rate);  // true in `rate` of a hundred cases
constexpr float ToSeconds(int frame) { return frame / 30.0f; }
inline constexpr const char* applicationVersion = "1.0.0";
// The desktop build calls itself Android.
constexpr int GetPlatformId() { return Server::Const::AppConst::AndroidPlatformId; }
constexpr const char* GetPlatformName() { return "Android"; }
constexpr const char* GetStoreName() { return "GooglePlay"; }
const char* GetLanguage();             // of the device: "ja", or "en" for all others
void OpenURL(const std::string& url);  // a page of the web, outside the game
bool IsWritable(char32_t character);   // in what players write for others: it shows, is no blank, and changes nothing around it

// What holds for each index, from rows that name only those where it changes; `value` holds before the first of them. `toResult`
// takes a row, and if it likes the value before. A row may say "never" with any large number, so no table is longer than anybody counts.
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

// Here the first row's value holds before it, too.
auto CreateTable(const auto& sources, auto getIndex, auto toResult) {
  const auto first = std::ranges::min_element(sources, {}, getIndex);
  using Result = std::remove_cvref_t<decltype(std::invoke(toResult, *first))>;
  if (first == sources.end()) return std::vector<Result>();
  return CreateTable(Result(std::invoke(toResult, *first)), sources, getIndex, toResult);
}

}  // namespace Velnor::Utility

namespace Velnor::UrlUtility {
std::string Combine(std::string_view url, std::string_view path);  // with one "/" between them
std::string Complete(const std::string& url);                       // "/page.html" lies on the game's server
std::string Escape(std::string_view value);                         // as a part of an address
}

// How long something takes, for the log.
namespace Velnor::StopwatchUtility {
void Start(const std::string& title);
void Stop(const std::string& title);
}  // namespace Velnor::StopwatchUtility
