#pragma once
#include "engine/ui/text_field.h"
#include "shop/shop_item.h"

// Purchase of paid crystals, from any screen with a header. The layout of the Header scene contains the dialogs.
namespace Velnor {

Task<> ShowCrystalSimpleDialog();

// Called at login: delivers purchases that haven't been credited yet. Returns false if the connection was lost.
Task<bool> RestoreProducts();

// Asks for the date of birth, which the server needs before a purchase. Returns false if the player cancels.
Task<bool> ShowAgeInputDialog();

// Asks for the date of birth if it is unknown, and checks the monthly limit. Returns whether the player may pay this price; if it is above
// the limit, shows a notice.
Task<bool> CanPayMoney(int price);

// Buys an item for money: checks age and limit, runs the purchase, shows the crystals before and after.
Task<> BuyInStore(ShopItemData item);

// Binds buttons to the legal notices that must be accessible wherever crystals are sold.
void OpenLegalPagesOnClick(VelnorButton& law, VelnorButton& settlement);

struct CrystalSimpleDialogParameters {
  std::shared_ptr<Model::IShopData> CrystalShop;
};
class CrystalSimpleDialogView : public VelnorDialogViewBase<CrystalSimpleDialogParameters> {
 public:
  Ref<ShopItemGridScrollView> items;
  Ref<Object> nothingText;
  Ref<VelnorButton> closeButton, lawButton, settlementButton;
  LAYOUT_OF(CustomDialogViewBase, CrystalSimpleDialogView, items, nothingText, closeButton, lawButton, settlementButton);
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  void OnCreate() override;
  void SetParameters(const CrystalSimpleDialogParameters& parameter) override;
};

// Confirmation before a purchase, with the item's contents. With IsBought it reports the completed purchase.
struct ShopItemSetPurchaseConfirmDialogParameter {
  Velnor::ShopItemData ShopItemData;
  bool IsBought = false;
};
class ShopItemSetPurchaseConfirmDialogView : public VelnorDialogViewBase<ShopItemSetPurchaseConfirmDialogParameter> {
 public:
  Ref<ShopItemView> shopItemView;
  Ref<InfiniteScrollView> infiniteScrollView;
  Ref<VelnorButton> okButton, cancelButton, closeButton;
  Ref<Object> BuyAndCancelObject, CompleteObject;
  Ref<Label> titleText, moneyText;
  LAYOUT_OF(CustomDialogViewBase, ShopItemSetPurchaseConfirmDialogView, shopItemView, infiniteScrollView, okButton, cancelButton,
            closeButton, BuyAndCancelObject, CompleteObject, titleText, moneyText);
  Task<bool> Answer();  // true: buy; if the item can't be bought, OK only shows the reason
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  void UpdateItemView(const ShopItemData& item) { shopItemView->Refresh(item); }
  void SwitchButtonObject(bool isBought);

 protected:
  void SetParameters(const ShopItemSetPurchaseConfirmDialogParameter& parameter) override;

 private:
  std::string warning;  // reason why the item can't be bought; empty: it can
};

// Confirmation for a single item.
struct ShopPurchaseConfirmDialogParameter {
  Velnor::ShopItemData ShopItemData;
};
class ShopPurchaseConfirmDialogView : public VelnorDialogViewBase<ShopPurchaseConfirmDialogParameter> {
 public:
  Ref<Label> message;
  Ref<ShopItemView> shopItemView;
  Ref<VelnorButton> okButton, closeButton;
  LAYOUT_OF(CustomDialogViewBase, ShopPurchaseConfirmDialogView, message, shopItemView, okButton, closeButton);
  Stream<> OnClickOkButton() const { return okButton->OnClick(); }
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const ShopPurchaseConfirmDialogParameter& parameter) override;
};

struct ShopAgeInputDialogParameter {};
class ShopAgeInputDialogView : public VelnorDialogViewBase<ShopAgeInputDialogParameter> {
 public:
  Ref<TextField> birthInput;
  Ref<VelnorButton> okButton, cancelButton, serviceButton;
  LAYOUT_OF(CustomDialogViewBase, ShopAgeInputDialogView, birthInput, okButton, cancelButton, serviceButton);
  Stream<> OnClickOk() const {
    return okButton->OnClick().Where([this](Unit) { return birthDay.has_value(); });
  }
  DateTime BirthDay() const { return birthDay.value(); }
  void OnStart() override;

 protected:
  void SetParameters(const ShopAgeInputDialogParameter&) override {}  // keeps the previous input

 private:
  std::optional<DateTime> birthDay;
};

struct ShopAgeConfirmDialogParameter {
  DateTime InputtedBirthDay;
};
class ShopAgeConfirmDialogView : public VelnorDialogViewBase<ShopAgeConfirmDialogParameter> {
 public:
  Ref<Label> birthInputtedText;
  Ref<VelnorButton> okButton, cancelButton;
  LAYOUT_OF(CustomDialogViewBase, ShopAgeConfirmDialogView, birthInputtedText, okButton, cancelButton);

 protected:
  void SetParameters(const ShopAgeConfirmDialogParameter& parameter) override;
};

// Shows the crystals before and after a purchase.
struct PurchaseFinishDialogParameter {
  int FreeCrystal = 0, AfterFreeCrystal = 0, PaidCrystal = 0, AfterPaidCrystal = 0;
};
class PurchaseFinishDialogView : public VelnorDialogViewBase<PurchaseFinishDialogParameter> {
 public:
  Ref<Label> freeBefore, freeAfter, paidBefore, paidAfter;
  Ref<VelnorButton> closeButton;
  LAYOUT_OF(CustomDialogViewBase, PurchaseFinishDialogView, freeBefore, freeAfter, paidBefore, paidAfter, closeButton);
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const PurchaseFinishDialogParameter& parameter) override;
};

}  // namespace Velnor
