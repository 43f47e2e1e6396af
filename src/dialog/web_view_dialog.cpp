#include "dialog/web_view_dialog.h"

#include "common/utility.h"
#include "framework/network/api.h"

namespace Velnor {

void WebViewDialogView::OnCreate() {
  VelnorDialogViewBase::OnCreate();
  goBackButton->OnClick().Subscribe([this] { webview->GoBack(); }).AddTo(*this);
  goNextButton->OnClick().Subscribe([this] { webview->GoForward(); }).AddTo(*this);
  const auto follow = [this](const Observable<bool>& can, Ref<VelnorButton> button) {
    can.Subscribe([button](bool isOn) {
      button->SetGrayout(!isOn);
      button->SetInteractable(isOn);
    }).AddTo(*this);
  };
  follow(webview->CanGoBack(), goBackButton);
  follow(webview->CanGoForward(), goNextButton);
}

void WebViewDialogView::SetParameters(const WebViewDialogParameter& parameter) {
  titleText->text = parameter.Title;
  buttonRoot->SetActive(parameter.IsActiveBackAndNextButton);
  isHideTodayToggle->object->SetActive(parameter.IsHideToday.has_value());
  isHideTodayToggle->Set(parameter.IsHideToday.value_or(false));
  webview->Initialize(parameter.Url);
}

std::string WebViewDialog::UrlOf(const std::string& path) { return UrlUtility::Combine(Network::Api::AssetBundleHostname, path); }

static Task<bool> ShowPage(WebViewDialogParameter parameter) {
  const auto dialog = co_await CustomDialog<WebViewDialogView>::Open(std::move(parameter));
  co_await dialog->OnClickCloseButton().First();
  const bool isHideToday = dialog->IsHideToday();
  co_await dialog->Close();
  co_return isHideToday;
}

Task<> WebViewDialog::Show(std::string title, std::string path, bool isActiveBackAndNextButton) {
  return ShowFullUrl(std::move(title), UrlOf(path), isActiveBackAndNextButton);
}
Task<> WebViewDialog::ShowFullUrl(std::string title, std::string url, bool isActiveBackAndNextButton) {
  co_await ShowPage({std::move(title), std::move(url), isActiveBackAndNextButton});
}
Task<bool> WebViewDialog::ShowNews(std::string title, std::string path, bool isHideToday) {
  return ShowPage({std::move(title), UrlOf(path), false, isHideToday});
}

}  // namespace Velnor
