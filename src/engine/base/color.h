#pragma once
#include <optional>
#include <string_view>

#include "engine/base/math.h"

namespace Engine {

// Parses #RGB, #RGBA, #RRGGBB, #RRGGBBAA, or a name such as "red".
std::optional<Color> ReadColor(std::string_view text);

}  // namespace Engine
