#pragma once
#include <functional>
#include <string>

namespace Engine {

// Opens a URL in the system's browser. Replaced in scripted runs.
extern std::function<void(const std::string& url)> openInBrowser;

}  // namespace Engine
