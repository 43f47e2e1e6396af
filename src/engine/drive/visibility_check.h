#pragma once
#include <string>
#include <vector>

namespace Engine {

class Object;
std::string PathOf(const Object& object);  // "Home/all/menu/close"

// Describes each text that is larger than its box, and each image or text that is completely outside the screen. The latter is allowed in
// scroll areas and for animated or fading objects.
std::vector<std::string> FindHiddenContent();

}  // namespace Engine
