#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/outline.h"
#include "engine/core/object.h"

namespace Engine {

// The names that a layout can refer to: its own, then those of the layout around it.
struct Scope {
  std::shared_ptr<const Scope> outer;
  std::unordered_map<std::string, Ref<Object>> names;  // empty: several objects have it

  // "panel", or "panel/title" for an object somewhere below it.
  Ref<Object> Find(const std::string& path) const {
    const auto slash = path.find('/');
    const auto found = names.find(path.substr(0, slash));
    if (found == names.end()) return outer ? outer->Find(path) : Ref<Object>();
    if (slash == std::string::npos || !found->second) return found->second;
    return found->second->Find(path.substr(slash + 1));
  }
};

struct LayoutSource {
  std::shared_ptr<const Outline> line;
  std::shared_ptr<const Scope> scope;
};

// Builds what a layout's lines describe. `root` gets one object for each line; it must not be shown yet.
std::vector<std::string> PicturesIn(const Outline& file);  // the names of those that it shows
void BuildLayout(std::shared_ptr<const Outline> file, Object& root);

}  // namespace Engine
