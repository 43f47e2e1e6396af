#pragma once
#include <functional>
#include <string>

namespace Engine {

// Shows a page outside the game. Whoever runs the game without a player puts its own here.
extern std::function<void(const std::string& url)> openInBrowser;

}  // namespace Engine
