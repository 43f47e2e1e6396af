#pragma once
#include "engine/ui/text_field.h"
#include "shop/shop_item.h"

// Paid crystals, sold wherever somebody runs out of them. The windows stand in the scene that opens them: the piece `CrystalShop`.
namespace Velnor {

Task<> ShowCrystalSimpleDialog();

// At the login: delivers what was bought and has never arrived. False: the connection is lost.
Task<bool> RestoreProducts();

// The server has to know how old a player is before he pays. False: he doesn't want to say.
Task<bool> ShowAgeInputDialog();

// Whether somebody may pay that much money: his age is known, and the month's limit leaves room. If not, he has been told.
Task<bool> CanPayMoney(int price);

// A good for money, from the question of the age to the crystals before and after.
Task<> BuyInStore(ShopItemData item);

// What the law wants to be said wherever crystals are sold.
void LeadToLegalPages(VelnorButton& law, VelnorButton& settlement);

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

// Asks before anything is bought, and shows what it holds. Afterwards it can say that it has been.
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
  Task<bool> Answer();  // whether to buy it; what can't be bought only says why
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  void UpdateItemView(const ShopItemData& item) { shopItemView->Refresh(item); }
  void SwitchButtonObject(bool isBought);

 protected:
  void SetParameters(const ShopItemSetPurchaseConfirmDialogParameter& parameter) override;

 private:
  std::string warning;  // why it can't be bought; empty: it can
};

// The same question about a single thing.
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
  void SetParameters(const ShopAgeInputDialogParameter&) override {}  // what was typed stays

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

// Crystals before and after.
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
