#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/config_node.h"
#include "engine/base/math.h"
#include "engine/base/named_enum.h"
#include "engine/core/object.h"

namespace Engine {

struct Scope;

// The fields that a layout file sets on one component. Component::SetFields() reads them; a field that it doesn't read is an error.
class Layout {
 public:
  Layout(std::vector<std::pair<std::string, std::string>> fields, const Scope& scope) : fields(std::move(fields)), scope(scope) {}

  template <class... T>
  void Set(const char* names, T&... targets) {
    (SetNext(names, targets), ...);
  }
  void CheckAllTaken() const;

  bool Read(const std::string& text, bool& target);
  bool Read(const std::string& text, int& target);
  bool Read(const std::string& text, float& target);
  bool Read(const std::string& text, std::string& target);
  bool Read(const std::string& text, Vec2& target);
  bool Read(const std::string& text, Vec3& target);
  bool Read(const std::string& text, Rect& target);  // left, bottom, width, height
  bool Read(const std::string& text, Color& target);
  bool Read(const std::string& text, Ref<Object>& target);
  template <class T>
  bool Read(const std::string& text, Ref<T>& target) {
    Ref<Object> object;
    if (!Read(text, object)) return false;
    target = object->Get<T>();
    return bool(target);
  }
  template <class T>
  bool Read(const std::string& text, std::vector<T>& target) {
    target.clear();
    for (auto& one : SplitNames(text))
      if (!Read(one, target.emplace_back())) return false;
    return true;
  }
  template <NamedEnum T>
  bool Read(const std::string& text, T& target) {
    const int* value = TableOf(target).Find(text);
    if (value) target = static_cast<T>(*value);
    return value;
  }
  template <class T>
    requires requires(const std::string& text, T& target) { { FromText(text, target) } -> std::same_as<bool>; }
  bool Read(const std::string& text, T& target) { return FromText(text, target); }

 private:
  const std::string* Take(const char*& names);  // advances to the next name and takes its value; null if the layout doesn't set it
  [[noreturn]] void Fail() const;
  void SetNext(const char*& names, auto& target) {
    if (const auto* text = Take(names); text && !Read(*text, target)) Fail();
  }

  std::vector<std::pair<std::string, std::string>> fields;
  const Scope& scope;
  std::pair<std::string, std::string> taken;
};

template <class T>
ComponentType TypeOf() {
  return {nullptr, []() -> Component* { return new T; }, stepsOf<T>};
}
// Makes a component type available to layouts. Names are unique: a duplicate aborts the program at startup.
bool RegisterComponent(const char* name, ComponentType (*type)());
const ComponentType* FindComponent(const std::string& name);

// Registers a component and the fields that layouts can set. Used inside the class:  LAYOUT(TitleView, startButton, titleLabel)
#define LAYOUT(type, ...)        \
  LAYOUT_FIELDS(Component, __VA_ARGS__) \
  static inline const bool isKnown = ::Engine::RegisterComponent(#type, &::Engine::TypeOf<type>)

// The same for a class that inherits fields from another component:  LAYOUT_OF(DialogView, TitleDialogView, closeButton)
#define LAYOUT_OF(base, type, ...) \
  LAYOUT_FIELDS(base, __VA_ARGS__) \
  static inline const bool isKnown = ::Engine::RegisterComponent(#type, &::Engine::TypeOf<type>)

// The same for a base class that isn't registered, since layouts use only its derived classes.
#define LAYOUT_FIELDS(base, ...)                        \
  void SetFields(::Engine::Layout& layout) override {   \
    base::SetFields(layout);                            \
    layout.Set(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }

}  // namespace Engine
