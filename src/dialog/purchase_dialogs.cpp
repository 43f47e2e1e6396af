#include "dialog/purchase_dialogs.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "datastore/user_data_store.h"
#include "dialog/more_crystals.h"

namespace Velnor {

// Each currency gives what it has; the last one may fall below zero.
static Payment Pay(int price, bool withRubies, bool withFreeCrystals) {
  const auto& user = Model::GetDataStore<Model::UserDataStore>();
  Payment payment;
  const auto take = [&](int balance) {
    const int part = std::min(price, balance);
    price -= part;
    return Payment::Balance{balance, balance - part};
  };
  if (withRubies) payment.Ruby = take(*user.Ruby);
  if (withFreeCrystals) payment.FreeCrystal = take(*user.FreeCrystal);
  payment.PaidCrystal = {*user.Crystal, *user.Crystal - price};
  payment.CanPayment = payment.PaidCrystal.After >= 0;
  return payment;
}
Payment PaymentUtility::CalcPaymentRuby(int price) { return Pay(price, true, true); }
Payment PaymentUtility::CalcPaymentFreeCrystal(int price) { return Pay(price, false, true); }
Payment PaymentUtility::CalcPaymentPaidCrystal(int price) { return Pay(price, false, false); }

void CurrencyPaymentLabel::Show(const std::optional<Payment::Balance>& balance) {
  object->SetActive(balance.has_value());
  if (!balance) return;
  currentCurrencyNum->text = TextManager::Format("COMMON_SET_COMMA", balance->Now);
  afterCurrencyNum->text = TextManager::Format("COMMON_SET_COMMA", balance->After);
  const ColorType type = balance->After > balance->Now   ? ColorType::Increase
                         : balance->After < balance->Now ? ColorType::Decrease
                                                         : ColorType::CommonWhiteText;
  afterCurrencyNum->color = arrow->color = GetColor(type);
}

void PurchaseConfirmDialogView::SetParameters(const PurchaseConfirmDialogParameter& parameter) {
  using enum PurchaseDialogType;
  const int price = parameter.CostValue;
  if (parameter.Type != ConsumeRuby && parameter.Type != ConsumeFreeCrystal && parameter.Type != ConsumePaidCrystal)
    throw ArgumentError("存在しないタイプ");
  const Payment payment = parameter.Type == ConsumeRuby          ? PaymentUtility::CalcPaymentRuby(price)
                          : parameter.Type == ConsumeFreeCrystal ? PaymentUtility::CalcPaymentFreeCrystal(price)
                                                                 : PaymentUtility::CalcPaymentPaidCrystal(price);
  Show(payment);
  title->text = parameter.TitleText.empty() ? Text("PURCHASE_CONFIRM_DIALOG_TITLE") : parameter.TitleText;
  message->text = Engine::Format(
      parameter.MessageText.empty() ? Text("PURCHASE_CONFIRM_DIALOG_CONFIRM_MESSAGE") : parameter.MessageText, price);
  warningText->object->SetActive(parameter.IsShowWarining);
  warningText->text = !parameter.WariningText.empty() ? parameter.WariningText
                      : payment.CanPayment
                          ? Text("PURCHASE_CONFIRM_CONSUMPTION_EXPLANATION")
                          : TextManager::Format("PURCHASE_CONFIRM_DIALOG_ERROR_SHORTEN_FORMAT", Text("COMMON_CRYSTAL"));
}

void InventoryExpansionDialogView::SetParameters(const InventoryExpansionDialogParameter& parameter) {
  const Payment payment = PaymentUtility::CalcPaymentRuby(parameter.ExpandPrice);
  Show(payment);
  title->text = Text("INVENTORY_EXPANSION_DIALOG_TITLE");
  message->text = TextManager::Format("INVENTORY_EXPANSION_DIALOG_MESSAGE", parameter.ExpandPrice);
  currentCount->text = TextManager::Format("COMMON_SET_COMMA", parameter.CurrentInventoryCount);
  afterCount->text = TextManager::Format("COMMON_SET_COMMA", parameter.CurrentInventoryCount + parameter.ExpandCount);
  warningText->text = payment.CanPayment
                          ? Text("PURCHASE_CONFIRM_CONSUMPTION_EXPLANATION")
                          : TextManager::Format("INVENTORY_EXPANSION_ERROR_NEED_CRYSTAL", Text("COMMON_CRYSTAL"));
}

template <class View>
static Task<bool> Confirm(typename View::Parameter parameter) {
  const auto dialog = co_await CustomDialog<View>::Open(std::move(parameter));
  const ClickActionType action = co_await dialog->OnClickAction().First();
  co_await dialog->Close();
  if (action == ClickActionType::Transition && openCrystalShop) co_await openCrystalShop();
  co_return action == ClickActionType::Purchase;
}
Task<bool> ConfirmPurchase(PurchaseConfirmDialogParameter parameter) {
  return Confirm<PurchaseConfirmDialogView>(std::move(parameter));
}
Task<bool> ConfirmExpansion(InventoryExpansionDialogParameter parameter) {
  return Confirm<InventoryExpansionDialogView>(std::move(parameter));
}

}  // namespace Velnor
