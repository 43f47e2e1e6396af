#pragma once
#include "dialog/dialog.h"
#include "ui/price_label.h"
#include "ui/tabs.h"
#include "ui/velnor_web_view.h"

namespace Velnor {

// Asks before tickets are used up.
struct UseGachaItemConfirmDialogParameter {
  std::string Title;
  int ItemId = 0, Cost = 0;
};
class UseGachaItemConfirmDialogView : public VelnorDialogViewBase<UseGachaItemConfirmDialogParameter> {
 public:
  Ref<Label> title, message, itemName, currentCount, afterCount;
  Ref<PriceIconView> itemIcon;
  Ref<VelnorButton> purchaseButton, closeButton;
  LAYOUT_OF(DialogView, UseGachaItemConfirmDialogView, title, message, itemName, currentCount, afterCount, itemIcon, purchaseButton, closeButton);
  Stream<> OnClickPurchaseButton() const { return purchaseButton->OnClick(); }
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const UseGachaItemConfirmDialogParameter& parameter) override;
};

// What a gacha is about, and what else there is to know: two pages of the web, side by side.
struct GachaDetailWebViewDialogParameter {
  std::string Title, GachaDetailUrl, NotesUrl;
};
class GachaDetailWebViewDialogView : public VelnorDialogViewBase<GachaDetailWebViewDialogParameter> {
 public:
  Ref<Label> title;
  Ref<TabButtonGroup> tabs;
  Ref<VelnorWebView> webview;
  Ref<VelnorButton> closeButton;
  LAYOUT_OF(DialogView, GachaDetailWebViewDialogView, title, tabs, webview, closeButton);
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), Stream<>(webview->OnLeave)); }
  void OnStart() override;

 protected:
  void SetParameters(const GachaDetailWebViewDialogParameter& parameter) override;

 private:
  void SetTab(int index);
  GachaDetailWebViewDialogParameter pages;
};

}  // namespace Velnor
