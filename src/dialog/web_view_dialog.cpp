/*
 * Fills the web page dialog from its parameter and opens it; a path relative to the runtime URL is
 * first made absolute and then takes the same route as a full URL.
 */
#include "dialog/web_view_dialog.h"

#include "common/asset_catalog_utility.h"
#include "common/utility.h"

namespace Velnor {

void WebViewDialogView::SetParameters(const WebViewDialogParameter& parameter) {
  titleText->text = parameter.Title;
  buttonRoot->SetActive(parameter.IsActiveBackAndNextButton);
  isHideTodayToggle->object->SetActive(parameter.IsHideToday.has_value());
  // Set even while the toggle is hidden, so a page without this option leaves it off.
  isHideTodayToggle->Set(parameter.IsHideToday.value_or(false));
  ShowPage({parameter.Url});
}

Task<> WebViewDialog::Show(std::string title, std::string path, bool isActiveBackAndNextButton) {
  return ShowFullUrl(std::move(title), UrlUtility::Combine(AssetCatalogUtility::RuntimeUrl, path), isActiveBackAndNextButton);
}
Task<> WebViewDialog::ShowFullUrl(std::string title, std::string url, bool isActiveBackAndNextButton) {
  return CustomDialog<WebViewDialogView>::Show({std::move(title), std::move(url), isActiveBackAndNextButton});
}

}  // namespace Velnor
