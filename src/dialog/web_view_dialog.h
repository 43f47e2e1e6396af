#pragma once
#include "common/velnor.h"

// Pages of the web: news, terms, help.
namespace Velnor::WebViewDialog {

Task<> Show(std::string title, std::string path);         // one of the game's own, below the address that the server names
Task<> ShowFullUrl(std::string title, std::string url);

}  // namespace Velnor::WebViewDialog
