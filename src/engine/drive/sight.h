#pragma once
#include <string>
#include <vector>

namespace Engine {

class Object;
std::string PathOf(const Object& object);  // "Home/all/menu/close"

// What a player can't see or read on the screen as it is now, a line each: a text that is larger than its box, a picture or a text that
// stands wholly outside. What lies in a scroll area, or comes and goes by a clip or a tween, may be outside.
std::vector<std::string> FindOutOfSight();

}  // namespace Engine
