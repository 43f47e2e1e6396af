#pragma once
#include "common/text_manager.h"
#include "common/utility.h"
#include "dialog/dialog.h"
#include "ui/velnor_web_view.h"

namespace Velnor {

struct WebDialogParameterBase {
  std::string Url;
  bool IsModal = true;  // a tap outside closes the dialog
};

// Dialog with a web page and a history. To show another page in the open dialog, the view calls ShowPage again.
template <class TParam>
class WebDialogViewBase : public VelnorDialogViewBase<TParam> {
 public:
  Stream<> OnClickClose() const {
    return Merge(closeButton->OnClick(), this->OnClickModal(), Stream<>(webview->OnLeave));
  }
  LAYOUT_FIELDS(CustomDialogViewBase, webview, closeButton, goBackButton, goNextButton)
  void OnCreate() override {
    CustomDialogViewBase::OnCreate();
    webview->BindHistory(goBackButton, goNextButton);
  }

 protected:
  void ShowPage(const WebDialogParameterBase& parameter) {
    this->modalTrigger->SetInteractable(parameter.IsModal);
    webview->Initialize(parameter.Url);
  }

 private:
  Ref<VelnorWebView> webview;
  Ref<VelnorButton> closeButton, goBackButton, goNextButton;
};

struct WebViewDialogParameter {
  std::string Title, Url;
  bool IsActiveBackAndNextButton = false;
  std::optional<bool> IsHideToday{};  // news: whether they stay hidden for the rest of the day; empty: other pages
};
class WebViewDialogView : public WebDialogViewBase<WebViewDialogParameter> {
 public:
  LAYOUT_OF(WebDialogViewBase, WebViewDialogView, titleText, buttonRoot, isHideTodayToggle);
  Stream<bool> OnChangeIsHideTodayToggle() const { return Stream<bool>(isHideTodayToggle->IsOn()).Skip(1); }

 protected:
  void SetParameters(const WebViewDialogParameter& parameter) override;

 private:
  Ref<Label> titleText;
  Ref<Object> buttonRoot;
  Ref<Toggle> isHideTodayToggle;
};
using NewsWebDialogView = WebViewDialogView;

// Shows a web page, e.g. the terms or an event's rules, and completes when the player has closed it.
namespace WebViewDialog {
Task<> Show(std::string title, std::string path, bool isActiveBackAndNextButton = false);  // relative to AssetCatalogUtility::RuntimeUrl
Task<> ShowFullUrl(std::string title, std::string url, bool isActiveBackAndNextButton = false);
}  // namespace WebViewDialog

// Addresses of web pages. All but the last one are relative to AssetCatalogUtility::RuntimeUrl.
namespace WebViewDetailConst {
inline std::string Credit() { return Text("WEB_URL_CREDIT"); }
inline std::string Help() { return Text("WEB_URL_HELP"); }
inline std::string TermsOfService() { return Text("WEB_URL_TERMS_OF_SERVICE"); }
inline std::string PrivacyPricy() { return Text("WEB_URL_PRIVACY_PLICY"); }
inline std::string Settlement() { return Text("WEB_URL_SETTLEMENT"); }
inline std::string TermsPortal() { return Text("WEB_URL_TERMS_PORTAL_ANDROID"); }
inline std::string Law() { return Text("WEB_URL_LAW_ANDROID"); }
inline std::string InfoIndex() { return Text("WEB_URL_INFO_INDEX"); }
inline std::string InfoNews() { return Text("WEB_URL_INFO_NEWS"); }
inline std::string MaintenanceInfo() { return UrlUtility::Complete(Text("MAINTENANCE_WEB_URL")); }
}  // namespace WebViewDetailConst

}  // namespace Velnor
