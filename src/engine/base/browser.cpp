/*
 * Hands the URL to SDL, which returns zero on success; a failure is only logged.
 */
#include "engine/base/browser.h"

#include <SDL_misc.h>

#include "engine/base/log.h"

namespace Engine {

std::function<void(const std::string&)> openInBrowser = [](const std::string& url) {
  if (SDL_OpenURL(url.c_str()) != 0) LogError("No browser can be opened for " + url);
};

}  // namespace Engine
