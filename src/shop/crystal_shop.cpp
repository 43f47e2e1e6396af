/*
 * Leads the player through buying crystals with a chain of coroutines that open a dialog, wait for
 * its answer and close it. A click in the shop list starts BuyCrystal, which asks for confirmation
 * and then calls BuyInStore; that checks age and monthly limit, runs the store purchase and shows
 * the new balance. RestoreProducts sends pending purchases to the server again and uses the same
 * age dialogs. The dialogs share no state of their own: shops, limits and balances come from the
 * data stores, which the server replies update.
 */
#include "shop/crystal_shop.h"

#include <set>

#include "common/constants/shop.h"
#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/api_access_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/web_view_dialog.h"
#include "net/result_codes.h"
#include "shop/in_app_purchase_manager.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::ShopDataStore;
using Model::UserDataStore;

// Adds up all entries of this currency, since an item may contain several; the result is 0 if
// there are none.
static int CountOf(const std::vector<CommonItem>& contents, AppConst::CurrencyId currency) {
  int count = 0;
  for (auto& one : contents)
    if (one.CategoryId == AppConst::Category::Currency && one.ReferenceId == currency) count += one.ItemCount;
  return count;
}

void ShopItemSetPurchaseConfirmDialogView::SetParameters(const ShopItemSetPurchaseConfirmDialogParameter& parameter) {
  shopItemView->Refresh(parameter.ShopItemData);
  infiniteScrollView->Refresh(CreateItemSetList(parameter.ShopItemData));
  // The availability check also gets the warning that Answer reads later, so the parameters must
  // be set before Answer is awaited.
  okButton->SetGrayout(!IsAvailableShopItem(parameter.ShopItemData, warning));
  // Cleared first, so that the balance of an earlier item doesn't remain when this one costs hard
  // currency.
  moneyText->text = "";
  if (const auto& item = parameter.ShopItemData; !item.IsCostHardCurrency()) {  // otherwise the payment dialog shows the balance
    const std::string count = TextManager::Format("ITEM_LIST_POSSESSION", TextManager::Format("COMMON_SET_COMMA", CountMoney(item)));
    moneyText->text = RewardUtility::MakeDispItemName(AppConst::Category(item->PriceCategoryId), item->PriceReferenceId) + "　" + count;
  }
  SwitchButtonObject(parameter.IsBought);
}

// Waits for the first click of either group. Cancel or a click beside the dialog ends it with
// false. OK ends it with true only without a warning; otherwise the warning is shown and the loop
// waits for the next click.
Task<bool> ShopItemSetPurchaseConfirmDialogView::Answer() {
  for (;;) {
    const bool isConfirmed = co_await Merge(okButton->OnClick().As(true), Merge(cancelButton->OnClick(), OnClickModal()).As(false)).First();
    if (!isConfirmed || warning.empty()) co_return isConfirmed;
    OverLayText::Show(warning);
  }
}

// The buttons for buying and the view of the completed purchase exclude each other, so both are
// switched together with the title.
void ShopItemSetPurchaseConfirmDialogView::SwitchButtonObject(bool isBought) {
  BuyAndCancelObject->SetActive(!isBought);
  moneyText->object->SetActive(!isBought);
  CompleteObject->SetActive(isBought);
  titleText->text = Text(isBought ? "SHOP_TEXT_PURCHASE_COMPLETE" : "SHOP_TEXT_PURCHASE_CONFIRM");
}

void ShopPurchaseConfirmDialogView::SetParameters(const ShopPurchaseConfirmDialogParameter& parameter) {
  shopItemView->Refresh(parameter.ShopItemData);
  message->text = TextManager::Format("SHOP_BUY_CONFIRM_DIALOG_TEXT", parameter.ShopItemData->Name);
}

// ---------------------------------------------------------------- crystal shop

void OpenLegalPagesOnClick(VelnorButton& law, VelnorButton& settlement) {
  // The page opens without the handler waiting for it, and the subscription is tied to the button
  // it listens to.
  law.OnClick().Subscribe([] {
    WebViewDialog::Show(Text("WEBVIEW_TITLE_COMMERCIAL_TRANSACTION"), WebViewDetailConst::Law()).Forget();
  }).AddTo(law);
  settlement.OnClick().Subscribe([] {
    WebViewDialog::Show(Text("WEBVIEW_TITLE_MONEY_SETTLEMENT"), WebViewDetailConst::Settlement()).Forget();
  }).AddTo(settlement);
}

static Task<> BuyCrystal(ShopItemData item);

void CrystalSimpleDialogView::OnCreate() {
  VelnorDialogViewBase::OnCreate();
  OpenLegalPagesOnClick(*lawButton, *settlementButton);
  // BuyCrystal takes the item by value, because the coroutine may go on after this handler has
  // returned and its reference is gone. It runs on its own, so the shop dialog stays open during
  // the purchase.
  items->OnClickItem().Subscribe([](const ShopItemData& item) { BuyCrystal(item).Forget(); }).AddTo(*this);
}

// Also called while the dialog is open, whenever the shops change, to replace the list with the
// items that are open at the server's time.
void CrystalSimpleDialogView::SetParameters(const CrystalSimpleDialogParameters& parameter) {
  auto open = FindOpenItems(*parameter.CrystalShop, Model::ServerNow());
  // Must come before the list is moved away in the next step.
  nothingText->SetActive(open.empty());
  items->SetDataSource(std::move(open));
}

static Task<bool> ShowConfirmDialog(ShopItemData item) {
  const auto dialog = co_await CustomDialog<ShopItemSetPurchaseConfirmDialogView>::Open({item});
  const bool isConfirmed = co_await dialog->Answer();
  // Closed before the result is returned, so that the age dialogs or the store don't appear on top
  // of it.
  co_await dialog->Close();
  co_return isConfirmed;
}

// The user data already contains the purchase at this point, so the amounts before it are found by
// subtraction. With 1200 free crystals now and 200 in the item, the dialog shows 1000 and 1200.
static Task<> ShowSuccessDialog(ShopItemData item) {
  const auto contents = ContentsOf(item);
  const auto& user = GetDataStore<UserDataStore>();
  const auto dialog = co_await CustomDialog<PurchaseFinishDialogView>::Open(
      {.FreeCrystal = *user.FreeCrystal - CountOf(contents, AppConst::CurrencyId::FreeCrystal),
       .AfterFreeCrystal = *user.FreeCrystal,
       .PaidCrystal = *user.Crystal - CountOf(contents, AppConst::CurrencyId::Crystal),
       .AfterPaidCrystal = *user.Crystal});
  co_await dialog->OnClickCloseButton().First();
  co_await dialog->Close();
}

Task<bool> CanPayMoney(int price) {
  const auto& shops = GetDataStore<ShopDataStore>();
  // The age comes first, because the reply to the birthday request also brings the monthly limit
  // that the next step checks.
  if (!shops.IsAgeAuthenticated() && !co_await ShowAgeInputDialog()) co_return false;
  if (!shops.IsOverMonthlyPaymentLimit(price)) co_return true;
  co_await CommonDialog::ShowNoticeDialog(Text("SHOP_UPPER_LIMIT_ERROR_TITLE"), Text("SHOP_UPPER_LIMIT_ERROR_MESSAGE"));
  co_return false;
}

Task<> BuyInStore(ShopItemData item) {
  // Each step runs only if the one before succeeded. The success dialog depends on this, as it
  // needs the balance that a successful purchase has stored.
  if (co_await CanPayMoney(item->PriceItemCount) && co_await InAppPurchaseManager::InitiatePurchase(item->ProductId()))
    co_await ShowSuccessDialog(item);
}

static Task<> BuyCrystal(ShopItemData item) {
  if (co_await ShowConfirmDialog(item)) co_await BuyInStore(item);
}

static std::shared_ptr<Model::IShopData> FindCrystalShop() {  // an empty one if there is none
  const auto& shops = *GetDataStore<ShopDataStore>().Shops;
  const auto found = std::ranges::find(shops, int{AppConst::ShopCategory::Crystal}, &Model::IShopData::Category);
  // An empty shop instead of a null pointer lets SetParameters read it without a check and show
  // the text for an empty list.
  return found == shops.end() ? std::make_shared<Model::IShopData>() : *found;
}

Task<> ShowCrystalSimpleDialog() {
  // Loads the shops anew before each opening; if that fails, no dialog appears.
  if (!co_await InAppPurchaseManager::RequestGetUserShops()) co_return;
  const auto dialog = co_await CustomDialog<CrystalSimpleDialogView>::Open({FindCrystalShop()});
  // Refreshes the open dialog when the shops change. The subscription is a local variable, so it
  // ends with this coroutine and doesn't keep using the view afterwards.
  const Subscription changes = GetDataStore<ShopDataStore>().Shops.Subscribe([view = *dialog] {
    view->SetParameters({FindCrystalShop()});
  });
  co_await dialog->OnClickClose().First();
  co_await dialog->Close();
}

void PurchaseFinishDialogView::SetParameters(const PurchaseFinishDialogParameter& parameter) {
  const auto show = [](Label& label, int count) { label.text = TextManager::Format("COMMON_SET_COMMA", count); };
  show(*freeBefore, parameter.FreeCrystal);
  show(*freeAfter, parameter.AfterFreeCrystal);
  show(*paidBefore, parameter.PaidCrystal);
  show(*paidAfter, parameter.AfterPaidCrystal);
}

// Purchases that the server refuses stay pending until the next login, and don't keep the player from playing.
Task<bool> RestoreProducts() {
  if (InAppPurchaseManager::PendingProducts().empty()) co_return true;
  // The login goes on even without the shop data; the purchases stay pending.
  if (!co_await InAppPurchaseManager::RequestGetUserShops()) co_return true;
  // The first round trusts the stored state of the age check. Every further round asks again,
  // since it is only reached when the server reported the birthday as missing.
  for (bool isAgeKnown = GetDataStore<ShopDataStore>().IsAgeAuthenticated();; isAgeKnown = false) {
    if (!isAgeKnown && !co_await ShowAgeInputDialog()) co_return true;
    const auto notice = co_await CommonDialog::OpenNoticeDialog(
        Text("RESTORE_PRODUCTS_NOTICE_TITLE"), Text("RESTORE_PRODUCTS_NOTICE_MESSAGE"), Text("RESTORE_PRODUCTS_NOTICE_ALERT"));
    co_await notice->OnClickClose().First();
    std::set<int> resultCodes;
    // Copied before the loop, because confirming a purchase finishes its transaction and may
    // change the pending list.
    const auto pending = InAppPurchaseManager::PendingProducts();
    // Confirms one purchase after the other. The code for a missing birthday is passed along so
    // that it comes back as a result and can be handled below. The set keeps each code once,
    // however many purchases returned it.
    for (auto& purchase : pending)
      resultCodes.insert(co_await InAppPurchaseManager::ConfirmPendingPurchase(purchase, {Server::AppResultCode::BirthdayNotFound}));
    co_await notice->Close();
    // Checked first: a lost connection counts even if other purchases were delivered in the same
    // round.
    if (resultCodes.contains(-1)) co_return false;  // client or network error
    if (!resultCodes.contains(Server::AppResultCode::BirthdayNotFound)) {
      // One delivered purchase is enough for the success message, even if the server refused
      // others.
      if (std::ranges::any_of(resultCodes, InAppPurchaseManager::IsDelivered))
        co_await CommonDialog::ShowNoticeDialog(Text("RESTORE_PRODUCTS_SUCCESS_TITLE"), Text("RESTORE_PRODUCTS_SUCCESS_MESSAGE"));
      co_return true;
    }
    co_await CommonDialog::ShowNoticeDialog(Text("RESTORE_PRODUCTS_RETRY_AGE_AUTH_TITLE"),
                                            Text("RESTORE_PRODUCTS_RETRY_AGE_AUTH_MESSAGE"),
                                            Text("RESTORE_PRODUCTS_RETRY_AGE_AUTH_ALERT"));
  }
}

// ---------------------------------------------------------------- age verification

void ShopAgeInputDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  birthInput->VisibleText().Subscribe([this](const std::string& text) {
    // Evaluated again at each change of the text; input that isn't a valid birthday empties the
    // value and grays out the button.
    birthDay = DateTimeUtility::TryParseBirthday(text, Model::ServerNow());
    okButton->SetGrayout(!birthDay);
  }).AddTo(*this);
  // Handles only clicks without a valid date. With one, the click passes the filter in OnClickOk
  // and is handled by ShowAgeInputDialog.
  okButton->OnClick().Subscribe([this] {
    if (!birthDay) OverLayText::Show(Text("SHOP_INPUT_SIX_CHARACTERS"));
  }).AddTo(*this);
  serviceButton->OnClick().Subscribe([] {
    WebViewDialog::Show(Text("WEBVIEW_TITLE_TEARMS_SERVICE"), WebViewDetailConst::TermsOfService()).Forget();
  }).AddTo(*this);
}

void ShopAgeConfirmDialogView::SetParameters(const ShopAgeConfirmDialogParameter& parameter) {
  birthInputtedText->text = ToText(parameter.InputtedBirthDay, Constants::GetString("SHOP_BIRTHDAY_CONFIRM_FORMAT"));
}

// The date is sent only after the player has confirmed it, and the dialog stays open until the
// server has answered. False means either that the player wants to correct it or that the request
// failed.
static Task<bool> ShowShopAgeConfirmDialog(DateTime birthDay) {
  const auto dialog = co_await CustomDialog<ShopAgeConfirmDialogView>::Open({birthDay});
  const bool isRight = co_await Merge(dialog->okButton->OnClick().As(true), dialog->cancelButton->OnClick().As(false)).First();
  const bool isKnown = isRight && co_await InAppPurchaseManager::RequestSetBirthday(birthDay);
  co_await dialog->Close();
  co_return isKnown;
}

// The input dialog is closed while the confirmation is shown, and the same one is opened again if
// the date wasn't accepted, with the previous input still in it. Only canceling the input or an
// accepted date ends the loop.
Task<bool> ShowAgeInputDialog() {
  const auto dialog = co_await CustomDialog<ShopAgeInputDialogView>::Open({});
  for (;;) {
    const bool isEntered = co_await Merge(dialog->OnClickOk().As(true), dialog->cancelButton->OnClick().As(false)).First();
    co_await dialog->Close();
    if (!isEntered) co_return false;
    // The date exists here, because OnClickOk lets a click through only when it is set; closing
    // the dialog doesn't clear it.
    if (co_await ShowShopAgeConfirmDialog(dialog->BirthDay())) co_return true;
    co_await dialog->CustomDialogViewBase::Open();
  }
}

}  // namespace Velnor
