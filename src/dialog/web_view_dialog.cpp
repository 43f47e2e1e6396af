#include "dialog/web_view_dialog.h"

#include "common/utility.h"
#include "framework/network/api.h"

namespace Velnor::WebViewDialog {

Task<> Show(std::string title, std::string path) {
  return ShowFullUrl(std::move(title), UrlUtility::Combine(Network::Api::AssetBundleHostname, path));
}

// The device's browser shows it, beside the game.
Task<> ShowFullUrl(std::string, std::string url) {
  Utility::OpenURL(url);
  co_return;
}

}  // namespace Velnor::WebViewDialog
