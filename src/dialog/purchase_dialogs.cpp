/*
 * Works out what a payment does to the player's balances and asks for consent. SetParameters
 * calculates the payment from the current user data each time it runs, and the result decides
 * which rows, buttons and warning appear. AskForPayment reports one answer, and ConfirmPurchase
 * repeats it as long as the player goes to the crystal shop. Nothing here deducts a balance; that
 * is left to the caller.
 */
#include "dialog/purchase_dialogs.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "datastore/user_data_store.h"
#include "dialog/more_crystals.h"

namespace Velnor {

// Uses up one currency after the other. Only the last one, paid crystals, may become negative.
static Payment Pay(int price, bool withRubies, bool withFreeCrystals) {
  const auto& user = Model::GetDataStore<Model::UserDataStore>();
  Payment payment;
  // Takes as much as the balance allows and lowers price to what is still open. With a price of
  // 100, 30 rubies and 50 free crystals, 20 remain for the paid ones.
  const auto take = [&](int balance) {
    const int part = std::min(price, balance);
    price -= part;
    return Payment::Balance{balance, balance - part};
  };
  if (withRubies) payment.Ruby = take(*user.Ruby);
  if (withFreeCrystals) payment.FreeCrystal = take(*user.FreeCrystal);
  // Takes the whole rest, even beyond the balance. If 20 are open and the player has 15, After is
  // -5 and CanPayment stays false.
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
  // Equal values are normal here: a currency with a balance of 0 is listed but contributes
  // nothing.
  const ColorType type = balance->After > balance->Now   ? ColorType::Increase
                         : balance->After < balance->Now ? ColorType::Decrease
                                                         : ColorType::CommonWhiteText;
  afterCurrencyNum->color = arrow->color = GetColor(type);
}

static Payment PayGold(int price) {
  const int gold = *Model::GetDataStore<Model::UserDataStore>().Gold;
  // After becomes negative if gold is short. The crystal fields stay at their defaults, and the
  // dialog hides those rows.
  return {.CanPayment = gold >= price, .Gold = Payment::Balance{gold, gold - price}};
}

static Payment Calculate(PurchaseDialogType type, int price) {
  switch (type) {
    case PurchaseDialogType::ConsumeGold: return PayGold(price);
    case PurchaseDialogType::IAP: return {.CanPayment = true};  // real money has no balance
    case PurchaseDialogType::ConsumeRuby: return PaymentUtility::CalcPaymentRuby(price);
    case PurchaseDialogType::ConsumeFreeCrystal: return PaymentUtility::CalcPaymentFreeCrystal(price);
    case PurchaseDialogType::ConsumePaidCrystal: return PaymentUtility::CalcPaymentPaidCrystal(price);
    // None ends up here too, so a caller must set the type.
    default: throw ArgumentError("存在しないタイプ");
  }
}

void PurchaseConfirmDialogView::SetParameters(const PurchaseConfirmDialogParameter& parameter) {
  const Payment payment = Calculate(parameter.Type, parameter.CostValue);
  rubyLabel->Show(payment.Ruby);
  freeCrystalLabel->Show(payment.FreeCrystal);
  // True for rubies as well, since that payment goes on to free and paid crystals.
  const bool isCrystal = parameter.Type != PurchaseDialogType::ConsumeGold && parameter.Type != PurchaseDialogType::IAP;
  paidCrystalLabel->Show(isCrystal ? std::optional(payment.PaidCrystal) : std::nullopt);
  goldLabel->Show(payment.Gold);
  purchaseButton->object->SetActive(payment.CanPayment || !isCrystal);  // if crystals are missing, transitionButton replaces it
  // If gold is short, the button stays visible but is disabled, because the crystal shop is no way
  // out in that case.
  purchaseButton->SetInteractable(payment.CanPayment);
  purchaseButton->SetGrayout(!payment.CanPayment);
  transitionButton->object->SetActive(!payment.CanPayment && isCrystal);

  title->text = parameter.TitleText.empty() ? Text("PURCHASE_CONFIRM_DIALOG_TITLE") : parameter.TitleText;
  message->text = Engine::Format(
      parameter.MessageText.empty() ? Text("PURCHASE_CONFIRM_DIALOG_CONFIRM_MESSAGE") : parameter.MessageText, parameter.CostValue);
  // Holds for rubies and free crystals. Payments with paid crystals alone, gold or real money have
  // no order to explain.
  const bool hasOrder = payment.FreeCrystal.has_value();  // more than one currency is used
  warningText->object->SetActive(hasOrder || !payment.CanPayment || !parameter.WariningText.empty());
  // The caller's text wins, then the order of currencies, then the shortage with the name of what
  // is missing. For a payable price in a single currency, the order text is set as well, but its
  // object is hidden.
  warningText->text = !parameter.WariningText.empty() ? parameter.WariningText
                      : payment.CanPayment
                          ? Text(parameter.Order)
                          : TextManager::Format(parameter.Shortage,
                                                Text(parameter.Type == PurchaseDialogType::ConsumePaidCrystal
                                                         ? "PURCHASE_CONFIRM_DIALOG_PAID_CRYSTAL"
                                                     : isCrystal ? "COMMON_CRYSTAL"
                                                                 : "COMMON_GOLD"));
  const float width = warningText->object->Size().x;
  // The width stays fixed and the height follows the wrapped text. This has to happen after the
  // text is set, and before the dialog is measured below.
  warningText->object->SetSize({width, warningText->PreferredSize(width).y});  // it may take two lines

  gain->SetActive(parameter.Gain.has_value());
  if (parameter.Gain) {
    costName->text = parameter.Gain->Name;
    currentCount->text = TextManager::Format("COMMON_SET_COMMA", parameter.Gain->Now);
    afterCount->text = TextManager::Format("COMMON_SET_COMMA", parameter.Gain->After);
  }
  constexpr float others = 200;  // height above and below the texts
  // Comes last, because the height depends on the texts and on whether the gain row is shown.
  dialogRect->SetSize({dialogRect->Size().x, others + words->PreferredSize(0).y});
}

// With 20 stamina and a recovery of 50, the dialog shows 20 and 70. No upper limit is applied to
// the sum.
RecoverStaminaCurrencyDialogParamater::operator PurchaseConfirmDialogParameter() const {
  return {.Type = PurchaseDialogType::ConsumeRuby,
          .CostValue = StaminaPrice,
          .TitleText = Text("RECOVER_STAMINA_CURRENCY_DIALOG_TITLE"),
          .MessageText = Text("RECOVER_STAMINA_CURRENCY_DIALOG_MESSAGE"),
          .Shortage = "RECOVER_STAMINA_CURRENCY_DIALOG_ERROR_NEED_CRYSTAL",
          .Gain = {{Text("RECOVER_STAMINA_CURRENCY_DIALOG_CURRENT_COUNT"), CurrentStamina, CurrentStamina + RecorverStamina}}};
}
// Like stamina, this is paid with rubies first. Gain shows the number of slots before and after.
InventoryExpansionDialogParameter::operator PurchaseConfirmDialogParameter() const {
  return {.Type = PurchaseDialogType::ConsumeRuby,
          .CostValue = ExpandPrice,
          .TitleText = Text("INVENTORY_EXPANSION_DIALOG_TITLE"),
          .MessageText = Text("INVENTORY_EXPANSION_DIALOG_MESSAGE"),
          .Shortage = "INVENTORY_EXPANSION_ERROR_NEED_CRYSTAL",
          .Gain = {{Text("INVENTORY_EXPANSION_DIALOG_COUNT"), CurrentInventoryCount, CurrentInventoryCount + ExpandCount}}};
}

Task<ClickActionType> AskForPayment(PurchaseConfirmDialogParameter parameter) {
  using enum ClickActionType;
  const auto dialog = co_await CustomDialog<PurchaseConfirmDialogView>::Open(std::move(parameter));
  // The first of the three buttons decides, and later clicks have no effect on the result.
  const ClickActionType action = co_await Merge(dialog->OnClickPurchaseButton().As(Purchase),
                                                dialog->OnClickTransitionButton().As(Transition),
                                                dialog->OnClickCloseButton().As(Close)).First();
  co_await dialog->Close();
  co_return action;
}

Task<bool> ConfirmPurchase(PurchaseConfirmDialogParameter parameter) {
  for (;;) {
    // parameter is passed as a copy, so it is intact for the next round. Opening the dialog again
    // reads the balances again, so crystals bought in between count.
    const ClickActionType action = co_await AskForPayment(parameter);
    if (action != ClickActionType::Transition) co_return action == ClickActionType::Purchase;
    // Calling an empty std::function would throw, so without a shop the loop just asks again.
    if (openCrystalShop) co_await openCrystalShop();
  }
}

}  // namespace Velnor
