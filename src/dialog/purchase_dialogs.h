#pragma once
#include "dialog/dialog.h"
#include "ui/velnor_button.h"

namespace Velnor {

// What the player has of each premium currency, and what is left after a payment. One that isn't asked stays out of it.
struct Payment {
  struct Balance {
    int Now = 0, After = 0;
  };
  std::optional<Balance> Ruby, FreeCrystal;
  Balance PaidCrystal;  // below zero: that much is missing
  bool CanPayment = false;
};
namespace PaymentUtility {
Payment CalcPaymentRuby(int price);  // rubies first, then free crystals, then paid ones
Payment CalcPaymentFreeCrystal(int price);
Payment CalcPaymentPaidCrystal(int price);
}  // namespace PaymentUtility

// One currency: before, and after.
class CurrencyPaymentLabel : public ViewBase {
 public:
  Ref<Label> labelText, currentCurrencyNum, afterCurrencyNum;
  Ref<Image> arrow;
  LAYOUT_OF(ViewBase, CurrencyPaymentLabel, labelText, currentCurrencyNum, afterCurrencyNum, arrow);
  void Show(const std::optional<Payment::Balance>& balance);  // none: no such row
};

NAMED_ENUM(PurchaseDialogType, None, ConsumeRuby, ConsumeFreeCrystal, ConsumePaidCrystal, ConsumeGold, IAP)
enum class ClickActionType { Purchase, Transition, Close };  // transition: more crystals first

// What all windows share that ask for a payment.
template <class Parameter>
class PaymentDialogView : public VelnorDialogViewBase<Parameter> {
 public:
  Ref<Label> title, message, warningText;
  Ref<CurrencyPaymentLabel> rubyLabel, freeCrystalLabel, paidCrystalLabel;
  Ref<VelnorButton> purchaseButton, transitionButton, closeButton;
  LAYOUT_FIELDS(DialogView, title, message, warningText, rubyLabel, freeCrystalLabel, paidCrystalLabel, purchaseButton,
                transitionButton, closeButton)

  Stream<ClickActionType> OnClickAction() const {
    return Merge(purchaseButton->OnClick().As(ClickActionType::Purchase),
                 transitionButton->OnClick().As(ClickActionType::Transition),
                 Merge(closeButton->OnClick(), this->OnClickModal()).As(ClickActionType::Close));
  }

 protected:
  void Show(const Payment& payment) {
    rubyLabel->Show(payment.Ruby);
    freeCrystalLabel->Show(payment.FreeCrystal);
    paidCrystalLabel->Show(payment.PaidCrystal);
    purchaseButton->object->SetActive(payment.CanPayment);
    transitionButton->object->SetActive(!payment.CanPayment);
  }
};

struct PurchaseConfirmDialogParameter {
  PurchaseDialogType Type = PurchaseDialogType::None;
  int CostValue = 0;
  std::string TitleText{}, MessageText{};  // the message may name the price as {0}; empty: the usual ones
  std::string WariningText{};              // in place of how the price is taken
  bool IsShowWarining = true;
};
class PurchaseConfirmDialogView : public PaymentDialogView<PurchaseConfirmDialogParameter> {
 public:
  LAYOUT_OF(PaymentDialogView, PurchaseConfirmDialogView);

 protected:
  void SetParameters(const PurchaseConfirmDialogParameter& parameter) override;
};
// Shows it and leads to more crystals, if that is what the player wants: whether to pay now.
Task<bool> ConfirmPurchase(PurchaseConfirmDialogParameter parameter);

// More room for characters or stills.
struct InventoryExpansionDialogParameter {
  int ExpandPrice = 0, ExpandCount = 0, CurrentInventoryCount = 0;
};
class InventoryExpansionDialogView : public PaymentDialogView<InventoryExpansionDialogParameter> {
 public:
  Ref<Label> currentCount, afterCount;
  LAYOUT_OF(PaymentDialogView, InventoryExpansionDialogView, currentCount, afterCount);

 protected:
  void SetParameters(const InventoryExpansionDialogParameter& parameter) override;
};
Task<bool> ConfirmExpansion(InventoryExpansionDialogParameter parameter);

}  // namespace Velnor
