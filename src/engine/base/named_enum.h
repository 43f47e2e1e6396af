#pragma once
#include <algorithm>
#include <concepts>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Names and values of an enum's members, in order of declaration.
class EnumTable {
 public:
  explicit EnumTable(const char* members);  // source text of the members: "A, B = 5, C"
  const std::string& NameOf(int value) const;   // a value without a member: its digits
  const int* Find(std::string_view name) const;
  const std::vector<std::pair<std::string, int>>& Members() const { return members; }

 private:
  std::vector<std::pair<std::string, int>> members;
};

// Declares an enum class whose members can be converted from and to their names, for layouts, logs and tests.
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
