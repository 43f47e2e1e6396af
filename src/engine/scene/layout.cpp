/*
 * Turns the text fields of a layout into values of components. Types are registered by name, and
 * FindComponent() resolves them on demand. For each name that a component lists, Take() removes
 * the field and a Read() overload parses it; CheckAllTaken() then reports what is left over. Text
 * that doesn't parse ends in Fail(), which names the field taken last.
 */
#include "engine/scene/layout.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <unordered_map>

#include "engine/base/color.h"
#include "engine/scene/scope.h"

namespace Engine {

// Created by the first call, since registrations run during static initialization, in no fixed
// order across source files.
static auto& Known() {
  static auto& known = *new std::unordered_map<std::string, ComponentType (*)()>;
  return known;
}

bool RegisterComponent(const char* name, ComponentType (*type)()) {
  if (Known().emplace(name, type).second) return true;
  std::fprintf(stderr, "two components are called %s\n", name);
  std::abort();
}

const ComponentType* FindComponent(const std::string& name) {
  static auto& types = *new std::unordered_map<std::string, ComponentType>;
  const auto known = Known().find(name);
  if (known == Known().end()) return nullptr;
  const auto [type, isNew] = types.try_emplace(name);
  if (isNew) {
    type->second = known->second();
    // Points into the map's own key, which stays in place when the map grows.
    type->second.name = type->first.c_str();
  }
  return &type->second;
}

const std::string* Layout::Take(const char*& names) {
  while (*names == ' ' || *names == ',') ++names;
  const char* begin = names;
  while (*names && *names != ',' && *names != ' ') ++names;
  const std::string_view name(begin, names - begin);
  const auto found = std::ranges::find(fields, name, &std::pair<std::string, std::string>::first);
  if (found == fields.end()) return nullptr;
  taken = std::move(*found);
  // A field that was given twice leaves its second entry behind, for CheckAllTaken() to report.
  fields.erase(found);
  return &taken.second;
}

void Layout::Fail() const { throw ContentError(taken.first + ": \"" + taken.second + "\" does not fit"); }

void Layout::CheckAllTaken() const {
  if (!fields.empty()) throw ContentError("there is no field \"" + fields.front().first + "\"");
}

bool Layout::Read(const std::string& text, bool& target) {
  target = text == "true";
  return target || text == "false";
}
bool Layout::Read(const std::string& text, int& target) {
  const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), target);
  // The whole text must be used: "12px" reads 12 but leaves "px", so it fails.
  return failure == std::errc() && end == text.data() + text.size();
}
bool Layout::Read(const std::string& text, float& target) { return ReadNumbers(text, &target, 1); }
bool Layout::Read(const std::string& text, std::string& target) {
  target = text;
  return true;
}
bool Layout::Read(const std::string& text, Vec2& target) { return ReadNumbers(text, &target.x, 2); }
bool Layout::Read(const std::string& text, Vec3& target) { return ReadNumbers(text, &target.x, 3); }
bool Layout::Read(const std::string& text, Rect& target) { return ReadNumbers(text, &target.x, 4); }
bool Layout::Read(const std::string& text, Color& target) {
  const auto color = ReadColor(text);
  target = color.value_or(target);
  return color.has_value();
}
bool Layout::Read(const std::string& text, Ref<Object>& target) {
  target = scope.Find(text);
  return bool(target);
}

}  // namespace Engine
