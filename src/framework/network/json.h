#pragma once
#include <cstdlib>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/base/error.h"

// Makes a record serializable as JSON. Lists its members in the order in which they are written:
//
//   struct CommonItem {
//     int32_t CategoryId{}, ReferenceId{}, ItemCount{};
//     WIRE(CategoryId, ReferenceId, ItemCount)  // {"category_id":1,"reference_id":5,"item_count":3}
//   };
#define WIRE(...)                                       \
  static constexpr const char* wireNames = #__VA_ARGS__; \
  auto EachMember(const auto& take) { return take(__VA_ARGS__); }

// The same for a record that also has all members of `base`; those come first.
#define WIRE_OF(base, ...)                                                                                  \
  static inline const std::string wireNames = std::string(base::wireNames) + ", " #__VA_ARGS__;             \
  auto EachMember(const auto& take) {                                                                       \
    return base::EachMember([&](auto&... first) { return take(first..., __VA_ARGS__); });                   \
  }

// The same for a record whose keys aren't the snake_case names of its members.
#define WIRE_KEYS(keys, ...)                    \
  static constexpr const char* wireKeys = keys; \
  auto EachMember(const auto& take) { return take(__VA_ARGS__); }

namespace Orsik::Network {

// Invalid JSON, or a value of another type than expected. The message never quotes the text, which may contain secrets.
struct JsonParseError : std::runtime_error { using std::runtime_error::runtime_error; };

// Returns the message of a parse error without the text that a date error quotes, since that may contain secrets.
std::string WithoutQuote(const std::exception& failure);

// String or list that may be null on the wire. Null reads as empty.
template <class Base>
class Nullable : public Base {
 public:
  using Base::Base;
  Nullable() : isNull(true) {}
  Nullable(Base value) : Base(std::move(value)) {}
  bool IsNull() const { return isNull && this->empty(); }

 private:
  bool isNull = false;
};
using String = Nullable<std::string>;
template <class T>
using List = Nullable<std::vector<T>>;

// Record that may be null on the wire. Accessing a null one throws.
template <class R>
class Record {
 public:
  Record() = default;
  Record(R value) : value(std::move(value)) {}
  explicit operator bool() const { return value.has_value(); }
  bool IsNull() const { return !value; }
  const R* operator->() const { return &**this; }
  R* operator->() { return &**this; }
  const R& operator*() const { return const_cast<Record&>(*this).operator*(); }
  operator List<R>() const { return value ? List<R>{*value} : List<R>(); }  // for functions that take a list
  R& operator*() {
    if (!value) throw Engine::InvalidOperation("a record that the server sends is missing");
    return *value;
  }

 private:
  std::optional<R> value;
};

// Updates `known`, unless the new value is null or missing in the response.
void TakeOver(auto& known, const auto& received) {
  if (!received.IsNull()) known = received;
}

class JsonReader;
class JsonWriter;

// Address of a record's member, and the functions for its type.
struct WireMember {
  const void* place;
  void (*read)(JsonReader&, void*);
  void (*write)(JsonWriter&, const void*);
};
// Offsets and keys of all members of a record type.
struct WireMembers {
  struct Member {
    std::size_t offset;
    void (*read)(JsonReader&, void*);
    void (*write)(JsonWriter&, const void*);
    std::string key;  // as written: with comma, quotes and colon
  };
  std::vector<Member> all;
  // `names`: the members' names, from which the keys are derived; if `areKeys`, the keys themselves.
  WireMembers(const void* record, std::initializer_list<WireMember> members, std::string_view names, bool areKeys);
};
template <class R>
const WireMembers& MembersOf();
template <class R>
concept WireRecord = requires(R record) { record.EachMember([](auto&...) {}); };

// JSON parser. Accepts keys in any order, and skips those that the record lacks. Throws at the first error.
class JsonReader {
 public:
  explicit JsonReader(std::string_view text) : start(text.data()), at(start), end(start + text.size()) {}

  void Read(int32_t& value);
  void Read(int64_t& value);
  void Read(bool& value);
  void Read(String& value);
  void Read(Engine::DateTime& value);
  template <class T>
  void Read(std::optional<T>& value) {
    if (TakeNull()) value.reset();
    else Read(value.emplace());
  }
  template <class R>
  void Read(Record<R>& value) {
    value = {};
    if (TakeNull()) return;
    value = R();
    ReadMembers(&*value, MembersOf<R>());
  }
  template <class T>
  void Read(List<T>& list) {
    list = {};
    if (TakeNull()) return;
    list = std::vector<T>();
    Open('[');
    for (bool isFirst = true; Next(']', isFirst);) {
      if constexpr (WireRecord<T>) {  // null records are skipped, since callers couldn't use them
        if (!TakeNull()) ReadMembers(&list.emplace_back(), MembersOf<T>());
      } else {
        Read(list.emplace_back());
      }
    }
  }
  void ReadEnd();  // throws if anything follows

 private:
  void ReadMembers(void* record, const WireMembers& members);
  std::string_view ReadText();  // valid until the next call
  std::string_view ReadKey();   // as written, without decoding escapes
  void SkipValue();
  char Peek();  // skips white space and returns the next character, 0 at the end
  bool Take(char token);
  bool TakeNull();
  bool TakeWord(std::string_view word);
  void Open(char bracket);
  bool Next(char closing, bool& isFirst);  // returns whether another element follows
  template <class Int>
  void ReadInt(Int& value);
  [[noreturn]] void Fail(const std::string& expected);

  const char *start, *at, *end;
  std::string decoded;
};

class JsonWriter {
 public:
  std::string Text() const { return {buffer.get(), written}; }

  void Write(int32_t value) { Write(int64_t{value}); }
  void Write(int64_t value);
  void Write(bool value) { Put(value ? "true" : "false"); }
  void Write(const String& value);
  void Write(const Engine::DateTime& value);
  template <class T>
  void Write(const std::optional<T>& value) {
    if (value) Write(*value);
    else Put("null");
  }
  template <class R>
  void Write(const Record<R>& value) {
    if (value) Write(*value);
    else Put("null");
  }
  template <class T>
  void Write(const List<T>& list) {
    if (list.IsNull()) return Put("null");
    Put("[");
    for (const T& element : list) {
      if (&element != list.data()) Put(",");
      Write(element);
    }
    Put("]");
  }
  template <WireRecord R>
  void Write(const R& record) {
    WriteMembers(&record, MembersOf<R>());
  }

 private:
  void WriteMembers(const void* record, const WireMembers& members);
  char* Reserve(std::size_t length);  // returns a pointer to at least `length` free bytes
  void Put(std::string_view part);

  struct Free {
    void operator()(char* bytes) const { std::free(bytes); }
  };
  std::unique_ptr<char, Free> buffer;  // grows by realloc(), usually without copying, unlike std::string
  std::size_t size = 0, written = 0;
};

std::string ToJson(const auto& value) {
  JsonWriter writer;
  writer.Write(value);
  return writer.Text();
}

// Returns null only for the text "null".
template <class R>
Record<R> FromJson(std::string_view text) {
  JsonReader reader(text);
  Record<R> record;
  reader.Read(record);
  reader.ReadEnd();
  return record;
}

// Instantiated for each type, not for each member, since every file that calls the server compiles them.
template <class T>
void ReadMember(JsonReader& reader, void* value) { reader.Read(*static_cast<T*>(value)); }
template <class T>
void WriteMember(JsonWriter& writer, const void* value) { writer.Write(*static_cast<const T*>(value)); }

template <class R>
const WireMembers& MembersOf() {
  static const WireMembers members = [] {
    R sample;
    return sample.EachMember([&]<class... T>(T&... member) {
      const std::initializer_list<WireMember> all = {{&member, ReadMember<T>, WriteMember<T>}...};
      if constexpr (requires { R::wireKeys; }) return WireMembers(&sample, all, R::wireKeys, true);
      else return WireMembers(&sample, all, R::wireNames, false);
    });
  }();
  return members;
}

}  // namespace Orsik::Network
