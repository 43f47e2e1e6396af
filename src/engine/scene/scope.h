#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/config_node.h"
#include "engine/core/object.h"

namespace Engine {

// The object names that a layout or piece can refer to: first its own, then those of the enclosing scopes.
struct Scope {
  std::shared_ptr<const Scope> outer;
  std::unordered_map<std::string, Ref<Object>> names;  // null: ambiguous, since several objects have this name

  // Resolves "panel", or "panel/title": the descendant "title" of "panel".
  Ref<Object> Find(const std::string& path) const {
    const auto slash = path.find('/');
    const auto found = names.find(path.substr(0, slash));
    if (found == names.end()) return outer ? outer->Find(path) : Ref<Object>();
    if (slash == std::string::npos || !found->second) return found->second;
    return found->second->Find(path.substr(slash + 1));
  }
};

// Layout line from which an object was built, and the names that its fields can refer to. Used to copy the object.
struct LayoutSource {
  std::shared_ptr<const ConfigNode> line;
  std::shared_ptr<const Scope> scope;
};

// Names of all images in a layout, except those below active=later.
std::vector<std::string> ImagesIn(const ConfigNode& file);
// Builds the objects of a layout below `root`, which must be inactive.
void BuildLayout(std::shared_ptr<const ConfigNode> file, Object& root);

}  // namespace Engine
