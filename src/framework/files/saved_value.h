#pragma once
#include <cstring>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/base/error.h"
#include "engine/base/type_name.h"

namespace Orsik {

// Binary serializer of saved values. A record lists its saved fields, always in the same order:
//   auto SavedFields() { return std::tie(UserId, Nickname); }
// Append new fields at the end: in data saved by older versions they are missing, and keep their defaults.
class SavedValue {
 public:
  template <class T>
  static std::string Write(T value) {
    SavedValue saved;
    saved.bytes = Engine::TypeName(typeid(T)) + '\0';
    saved(value);
    return saved.bytes;
  }

  // Returns nothing if a value of another type was saved.
  template <class T>
  static std::optional<T> Read(std::string_view bytes) {
    const std::string type = Engine::TypeName(typeid(T)) + '\0';
    if (!bytes.starts_with(type)) return {};
    SavedValue saved;
    saved.isReading = true;
    saved.rest = bytes.substr(type.size());
    T value{};
    saved(value);
    if (!saved.rest.empty()) throw Engine::ContentError("A saved value is longer than expected.");
    return value;
  }

 private:
  template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T>
  void operator()(T& number) {
    if (!isReading) {
      bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    } else {
      if (rest.size() < sizeof number) throw Engine::ContentError("A saved value ends too early.");
      std::memcpy(&number, rest.data(), sizeof number);
      rest.remove_prefix(sizeof number);
    }
  }
  void operator()(bool& flag) {
    char byte = flag;
    (*this)(byte);
    flag = byte != 0;
  }
  void operator()(Engine::DateTime& time) {
    (*this)(time.ticks);
    (*this)(time.kind);
  }
  void operator()(std::string& text) { List(text); }
  template <class T>
  void operator()(std::vector<T>& list) { List(list); }

  template <class Key, class T>
  void operator()(std::map<Key, T>& map) {
    std::vector<std::pair<Key, T>> entries(map.begin(), map.end());
    (*this)(entries);
    map = {entries.begin(), entries.end()};
  }
  template <class First, class Second>
  void operator()(std::pair<First, Second>& pair) {
    (*this)(pair.first);
    (*this)(pair.second);
  }
  template <class T>
    requires requires(T& record) { record.SavedFields(); }
  void operator()(T& record) {
    const auto next = [this](auto& field) {
      if (!isReading || !rest.empty()) (*this)(field);
    };
    std::apply([&](auto&... fields) { (next(fields), ...); }, record.SavedFields());
  }

  void List(auto& list) {
    auto count = static_cast<uint32_t>(list.size());
    (*this)(count);
    for (uint32_t i = 0; i < count; ++i) {
      if (isReading && rest.empty()) throw Engine::ContentError("A saved list ends too early.");  // a damaged count may be huge
      if (isReading) list.push_back({});
      (*this)(list[i]);
    }
  }

  bool isReading = false;
  std::string bytes;
  std::string_view rest;
};

}  // namespace Orsik
