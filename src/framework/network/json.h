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

// Lists a record's members in the order in which they are written: that is all it takes to send and receive it.
//
//   struct CommonItem {
//     int32_t CategoryId{}, ReferenceId{}, ItemCount{};
//     WIRE(CategoryId, ReferenceId, ItemCount)  // {"category_id":1,"reference_id":5,"item_count":3}
//   };
#define WIRE(...)                                       \
  static constexpr const char* wireNames = #__VA_ARGS__; \
  auto EachMember(const auto& take) { return take(__VA_ARGS__); }

// The same for a record that has all of another one's members, too.
#define WIRE_OF(base, ...)                                                                                  \
  static inline const std::string wireNames = std::string(base::wireNames) + ", " #__VA_ARGS__;             \
  auto EachMember(const auto& take) {                                                                       \
    return base::EachMember([&](auto&... first) { return take(first..., __VA_ARGS__); });                   \
  }

// The same for a record whose keys are not the snake case of its members' names.
#define WIRE_KEYS(keys, ...)                    \
  static constexpr const char* wireKeys = keys; \
  auto EachMember(const auto& take) { return take(__VA_ARGS__); }

namespace Orsik::Network {

// Text that is no JSON, or holds a value of another kind than its record asks. Never quotes the text: it may hold secrets.
struct JsonParseError : std::runtime_error { using std::runtime_error::runtime_error; };

// What a log may tell of a failed read. A wrong date is quoted for whoever reads it, and may be anything.
std::string WithoutQuote(const std::exception& failure);

// Text or a list, which may be null on the wire. A null one reads as an empty one.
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

// A record, which may be null on the wire. Using a null one is an error.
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
  operator List<R>() const { return value ? List<R>{*value} : List<R>(); }  // for whoever takes any number of them
  R& operator*() {
    if (!value) throw Engine::InvalidOperation("a record that the server sends is missing");
    return *value;
  }

 private:
  std::optional<R> value;
};

// What a reply doesn't bring, null or absent, stays as it is.
void TakeOver(auto& known, const auto& brought) {
  if (!brought.IsNull()) known = brought;
}

class JsonReader;
class JsonWriter;

// How a member's type is read and written.
struct WireMember {
  const void* place;
  void (*read)(JsonReader&, void*);
  void (*write)(JsonWriter&, const void*);
};
// All of a record's members, with their keys.
struct WireMembers {
  struct Member {
    std::size_t offset;
    void (*read)(JsonReader&, void*);
    void (*write)(JsonWriter&, const void*);
    std::string key;  // with a comma, quotes and a colon
  };
  std::vector<Member> all;
  WireMembers(const void* record, std::initializer_list<WireMember> members, std::string_view names, bool areKeys);
};
template <class R>
const WireMembers& MembersOf();
template <class R>
concept WireRecord = requires(R record) { record.EachMember([](auto&...) {}); };

// Reads what the writer writes, and keys in any order, without those that the record lacks. The first error ends it.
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
      if constexpr (WireRecord<T>) {  // a null among records is left out: nobody could use it
        if (!TakeNull()) ReadMembers(&list.emplace_back(), MembersOf<T>());
      } else {
        Read(list.emplace_back());
      }
    }
  }
  void ReadEnd();  // nothing may follow

 private:
  void ReadMembers(void* record, const WireMembers& members);
  std::string_view ReadText();  // valid until the next one is read
  std::string_view ReadKey();   // as it stands between the quotes
  void SkipValue();
  char Peek();  // the next token's first character, 0 at the end
  bool Take(char token);
  bool TakeNull();
  bool TakeWord(std::string_view word);
  void Open(char bracket);
  bool Next(char closing, bool& isFirst);  // whether another element follows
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
  char* Room(std::size_t length);  // for what is written next
  void Put(std::string_view part);

  struct Free {
    void operator()(char* bytes) const { std::free(bytes); }
  };
  std::unique_ptr<char, Free> buffer;  // grows in place, which no string does
  std::size_t size = 0, written = 0;
};

std::string ToJson(const auto& value) {
  JsonWriter writer;
  writer.Write(value);
  return writer.Text();
}

// Null only for the text "null".
template <class R>
Record<R> FromJson(std::string_view text) {
  JsonReader reader(text);
  Record<R> record;
  reader.Read(record);
  reader.ReadEnd();
  return record;
}

// One for each type, not for each member: every file that calls the server compiles them.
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
