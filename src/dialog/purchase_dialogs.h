#pragma once
#include "dialog/dialog.h"
#include "engine/ui/layout_group.h"
#include "ui/velnor_button.h"

namespace Velnor {

// What the player has of each currency, and what is left after a payment. One that isn't asked stays out of it.
struct Payment {
  struct Balance {
    int Now = 0, After = 0;
  };
  std::optional<Balance> Ruby, FreeCrystal;
  Balance PaidCrystal;  // below zero: that much is missing
  bool CanPayment = false;
  std::optional<Balance> Gold{};
};
using PaymentCalculationResultRuby = Payment;
using PaymentCalculationResultFreeCrystal = Payment;
using PaymentCalculationResultCrystal = Payment;
namespace PaymentUtility {
PaymentCalculationResultRuby CalcPaymentRuby(int price);  // rubies first, then free crystals, then paid ones
PaymentCalculationResultFreeCrystal CalcPaymentFreeCrystal(int price);
PaymentCalculationResultCrystal CalcPaymentPaidCrystal(int price);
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

struct PurchaseConfirmDialogParameter {
  PurchaseDialogType Type = PurchaseDialogType::None;
  int CostValue = 0;
  std::string TitleText{}, MessageText{};  // the message may name the price as {0}; empty: the usual ones
  std::string WariningText{};              // in place of how the price is taken
  const char* Order = "PURCHASE_CONFIRM_CONSUMPTION_EXPLANATION";       // the key of how it is taken,
  const char* Shortage = "PURCHASE_CONFIRM_DIALOG_ERROR_SHORTEN_FORMAT";  // and of what is missing for it
  struct Gain {
    std::string Name;
    int Now = 0, After = 0;
  };
  std::optional<Gain> Gain{};  // what grows by it
};

// Asks for a payment: what the player gets, and what he has of each currency before and after.
class PurchaseConfirmDialogView : public ClosableDialogViewBase<PurchaseConfirmDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, PurchaseConfirmDialogView, dialogRect, words, title, message, warningText, rubyLabel, freeCrystalLabel,
            paidCrystalLabel, goldLabel, gain, costName, currentCount, afterCount, purchaseButton, transitionButton);
  Stream<> OnClickPurchaseButton() const { return purchaseButton->OnClick(); }
  Stream<> OnClickTransitionButton() const { return transitionButton->OnClick(); }

 protected:
  void SetParameters(const PurchaseConfirmDialogParameter& parameter) override;

 private:
  Ref<Object> dialogRect;
  Ref<LayoutGroup> words;
  Ref<Label> title, message, warningText, costName, currentCount, afterCount;
  Ref<CurrencyPaymentLabel> rubyLabel, freeCrystalLabel, paidCrystalLabel, goldLabel;
  Ref<Object> gain;
  Ref<VelnorButton> purchaseButton, transitionButton;
};

Task<ClickActionType> AskForPayment(PurchaseConfirmDialogParameter parameter);

// Whether to pay now. Who has too little is led to the crystal shop, and asked again.
Task<bool> ConfirmPurchase(PurchaseConfirmDialogParameter parameter);

// The same question for more stamina, and for more room for characters or stills.
struct RecoverStaminaCurrencyDialogParamater {
  int StaminaPrice = 0, RecorverStamina = 0, CurrentStamina = 0;
  operator PurchaseConfirmDialogParameter() const;
};
using RecoverStaminaCurrencyDialogView = PurchaseConfirmDialogView;

struct InventoryExpansionDialogParameter {
  int ExpandPrice = 0, ExpandCount = 0, CurrentInventoryCount = 0;
  operator PurchaseConfirmDialogParameter() const;
};
using InventoryExpansionDialogView = PurchaseConfirmDialogView;

}  // namespace Velnor
