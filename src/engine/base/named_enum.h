#pragma once
#include <algorithm>
#include <concepts>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// The members of an enumeration with their names, in order.
class EnumTable {
 public:
  explicit EnumTable(const char* members);  // as they stand in the source: "A, B = 5, C"
  const std::string& NameOf(int value) const;   // a number without a member gives its digits
  const int* Find(std::string_view name) const;
  const std::vector<std::pair<std::string, int>>& Members() const { return members; }

 private:
  std::vector<std::pair<std::string, int>> members;
};

// An enumeration whose members layouts, logs and tests can name.
#define NAMED_ENUM(type, ...)                           \
  enum class type : int { __VA_ARGS__ };                \
  inline const ::Engine::EnumTable& TableOf(type) {     \
    static const ::Engine::EnumTable table(#__VA_ARGS__); \
    return table;                                       \
  }

template <class T>
concept NamedEnum = requires(T value) { { TableOf(value) } -> std::same_as<const EnumTable&>; };

template <NamedEnum T>
const std::string& NameOf(T value) { return TableOf(value).NameOf(static_cast<int>(value)); }
template <NamedEnum T>
bool IsDefined(T value) {
  return std::ranges::any_of(TableOf(value).Members(), [=](auto& member) { return member.second == static_cast<int>(value); });
}

}  // namespace Engine
