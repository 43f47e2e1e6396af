/*
 * Declares the dialogs around a draw: a ticket confirmation, a confirmation with buttons from its
 * layout, and web pages about the gacha. Content arrives as a parameter struct through
 * SetParameters(). The two confirmations report clicks as streams and leave the action to their
 * subscriber, while the web dialog handles its tabs itself.
 */
#pragma once
#include "dialog/web_view_dialog.h"
#include "framework/dialogs.h"
#include "ui/price_label.h"
#include "ui/tabs.h"

namespace Velnor {

// Confirmation before tickets are spent.
struct UseGachaItemConfirmDialogParameter {
  std::string Title;
  // Cost is in tickets; the view shows the balance before and after it.
  int ItemId = 0, Cost = 0;
};
class UseGachaItemConfirmDialogView : public VelnorDialogViewBase<UseGachaItemConfirmDialogParameter> {
 public:
  Ref<Label> title, message, itemName, currentCount, afterCount;
  Ref<PriceIconView> itemIcon;
  Ref<VelnorButton> purchaseButton, closeButton;
  LAYOUT_OF(CustomDialogViewBase, UseGachaItemConfirmDialogView, title, message, itemName, currentCount, afterCount, itemIcon,
            purchaseButton, closeButton);
  Stream<> OnClickPurchaseButton() const { return purchaseButton->OnClick(); }
  // Clicks on the modal area count as closing, so this one stream is enough to notice a
  // cancellation.
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const UseGachaItemConfirmDialogParameter& parameter) override;
};

// Confirmation dialog whose buttons are defined in its layout.
struct GachaConfirmDialogParameters {};
class GachaConfirmDialogView : public VelnorDialogViewBase<GachaConfirmDialogParameters> {
 public:
  using DialogButton = Dialogs::DialogButton;
  LAYOUT_OF(CustomDialogViewBase, GachaConfirmDialogView);
  // Emits the clicked button itself, so that the subscriber can tell them apart.
  Stream<Ref<DialogButton>> OnClickButton() const { return click; }
  void OnStart() override;

 protected:
  void SetParameters(const GachaConfirmDialogParameters&) override {}

 private:
  Subject<Ref<DialogButton>> click{this};
};

// Web pages of a gacha, in two tabs: details and notes.
struct GachaDetailWebViewDialogParameter {
  std::string Title, GachaDetailUrl, NotesUrl;  // URLs: paths below the server's Webview folder
};
class GachaDetailWebViewDialogView : public WebDialogViewBase<GachaDetailWebViewDialogParameter> {
 public:
  Ref<Label> title;
  Ref<TabButtonGroup> tabs;
  LAYOUT_OF(WebDialogViewBase, GachaDetailWebViewDialogView, title, tabs);
  void OnStart() override;

 protected:
  void SetParameters(const GachaDetailWebViewDialogParameter& parameter) override;

 private:
  void SetTab(int index);
  // A copy, because tab clicks come after SetParameters() has returned.
  GachaDetailWebViewDialogParameter pages;
};

}  // namespace Velnor
