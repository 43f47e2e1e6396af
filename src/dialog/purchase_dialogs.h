#pragma once
#include "dialog/dialog.h"
#include "engine/ui/layout_group.h"
#include "ui/velnor_button.h"

namespace Velnor {

// The player's balances before and after a payment. Optional ones are empty if the payment doesn't use that currency.
struct Payment {
  struct Balance {
    int Now = 0, After = 0;
  };
  std::optional<Balance> Ruby, FreeCrystal;
  Balance PaidCrystal;  // After is negative if crystals are missing
  bool CanPayment = false;
  std::optional<Balance> Gold{};
};
using PaymentCalculationResultRuby = Payment;
using PaymentCalculationResultFreeCrystal = Payment;
using PaymentCalculationResultCrystal = Payment;
namespace PaymentUtility {
PaymentCalculationResultRuby CalcPaymentRuby(int price);  // rubies first, then free crystals, then paid ones
PaymentCalculationResultFreeCrystal CalcPaymentFreeCrystal(int price);  // free crystals first, then paid ones
PaymentCalculationResultCrystal CalcPaymentPaidCrystal(int price);
}  // namespace PaymentUtility

// Balance of one currency before and after a payment.
class CurrencyPaymentLabel : public ViewBase {
 public:
  Ref<Label> labelText, currentCurrencyNum, afterCurrencyNum;
  Ref<Image> arrow;
  LAYOUT_OF(ViewBase, CurrencyPaymentLabel, labelText, currentCurrencyNum, afterCurrencyNum, arrow);
  void Show(const std::optional<Payment::Balance>& balance);  // empty: hides the row
};

NAMED_ENUM(PurchaseDialogType, None, ConsumeRuby, ConsumeFreeCrystal, ConsumePaidCrystal, ConsumeGold, IAP)
enum class ClickActionType { Purchase, Transition, Close };  // Transition: to the crystal shop

struct PurchaseConfirmDialogParameter {
  PurchaseDialogType Type = PurchaseDialogType::None;
  int CostValue = 0;
  std::string TitleText{}, MessageText{};  // {0} in the message: the price; empty: default texts
  std::string WariningText{};              // shown instead of the two texts below
  const char* Order = "PURCHASE_CONFIRM_CONSUMPTION_EXPLANATION";       // text key: order in which currencies are used
  const char* Shortage = "PURCHASE_CONFIRM_DIALOG_ERROR_SHORTEN_FORMAT";  // text key: message if the balance is too low
  struct Gain {
    std::string Name;
    int Now = 0, After = 0;
  };
  std::optional<Gain> Gain{};  // the value that the purchase increases
};

// Asks for a payment. Shows what the player gets, and the balances before and after.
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

// Opens the dialog once and returns the pressed button.
Task<ClickActionType> AskForPayment(PurchaseConfirmDialogParameter parameter);

// Returns whether the player agrees to the payment. If crystals are missing, offers the crystal shop, and then asks again.
Task<bool> ConfirmPurchase(PurchaseConfirmDialogParameter parameter);

// Parameters of the same dialog for recovering stamina, and for more inventory slots for characters or stills.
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
