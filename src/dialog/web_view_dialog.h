#pragma once
#include "dialog/dialog.h"
#include "ui/velnor_web_view.h"

namespace Velnor {

struct WebViewDialogParameter {
  std::string Title, Url;
  bool IsActiveBackAndNextButton = false;
  std::optional<bool> IsHideToday{};  // of the news: whether it stays away for the rest of the day
};

// A page of the web in a window.
class WebViewDialogView : public VelnorDialogViewBase<WebViewDialogParameter> {
 public:
  LAYOUT_OF(DialogView, WebViewDialogView, titleText, webview, closeButton, goBackButton, goNextButton, buttonRoot, isHideTodayToggle);
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal(), Stream<>(webview->OnLeave)); }
  bool IsHideToday() const { return *isHideTodayToggle->IsOn(); }
  void OnCreate() override;

 protected:
  void SetParameters(const WebViewDialogParameter& parameter) override;

 private:
  Ref<Label> titleText;
  Ref<VelnorWebView> webview;
  Ref<VelnorButton> closeButton, goBackButton, goNextButton;
  Ref<Object> buttonRoot;
  Ref<Toggle> isHideTodayToggle;
};

// Pages of the web: news, terms, help. Each call lasts until the player has closed the window.
namespace WebViewDialog {
std::string UrlOf(const std::string& path);  // below the address that the server names
Task<> Show(std::string title, std::string path, bool isActiveBackAndNextButton = false);
Task<> ShowFullUrl(std::string title, std::string url, bool isActiveBackAndNextButton = false);
Task<bool> ShowNews(std::string title, std::string path, bool isHideToday);  // whether they stay away for today
}  // namespace WebViewDialog

}  // namespace Velnor
