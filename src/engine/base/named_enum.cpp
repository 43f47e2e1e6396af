/*
 * Turns the source text of an enum's member list into name and value pairs, numbered as the
 * compiler does it, and searches them in either direction. A value after `=` is read as a decimal
 * literal, so other initializers don't suit this table.
 */
#include "engine/base/named_enum.h"

#include <charconv>
#include <map>

namespace Engine {

EnumTable::EnumTable(const char* text) {
  std::string_view rest = text;
  int next = 0;
  while (!rest.empty()) {
    const auto end = std::min(rest.find(','), rest.size());
    std::string_view member = rest.substr(0, end);
    // The last member has no comma after it; without the limit, `end + 1` would pass the end of
    // the text.
    rest.remove_prefix(std::min(end + 1, rest.size()));
    member.remove_prefix(std::min(member.find_first_not_of(' '), member.size()));
    if (member.empty()) continue;
    const auto name = member.substr(0, member.find_first_of(" ="));
    if (const auto equals = member.find('='); equals != std::string_view::npos) {
      const auto digits = member.substr(member.find_first_not_of(' ', equals + 1));
      std::from_chars(digits.data(), digits.data() + digits.size(), next);
    }
    // An explicit value also moves the count on: "A, B = 5, C" gives 0, 5 and 6.
    members.emplace_back(name, next++);
  }
}

const std::string& EnumTable::NameOf(int value) const {
  for (auto& [name, number] : members)
    if (number == value) return name;
  // Map nodes never move, so references returned earlier stay valid as it grows.
  static std::map<int, std::string> unknown;
  return unknown.try_emplace(value, std::to_string(value)).first->second;
}

const int* EnumTable::Find(std::string_view wanted) const {
  for (auto& [name, number] : members)
    if (name == wanted) return &number;
  return nullptr;
}

}  // namespace Engine
