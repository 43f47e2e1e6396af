/*
 * Takes a purchase from the platform's store to the server and keeps it pending until the server
 * has processed it. InitiatePurchase gets a receipt from the store, and ConfirmPendingPurchase
 * sends it and then finishes the transaction or leaves it open. A receipt left open can be
 * confirmed again later by the same method. One shared PurchaseModel makes the requests, writes
 * the replies into the data stores and reports failures of the store. The product list and the
 * flag for a running purchase are shared by all calls.
 */
#include "shop/in_app_purchase_manager.h"

#include "calls/network_model_base.h"
#include "common/game_constants.h"
#include "common/outside_services.h"
#include "common/scene_name.h"
#include "common/text_manager.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/shop_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "dialog/common_dialog.h"
#include "engine/base/format.h"
#include "engine/scene/scenes.h"
#include "net/endpoints/shop.h"
#include "net/result_codes.h"
#include "net/trial_receipt.h"

namespace Velnor {

using Model::GetDataStore;
using Model::ShopDataStore;
using Server::AppResultCode;

namespace Store = Brimwold::IAP::PortalGamePlatformStore;

static std::vector<Models::ProductObject> products;  // from the server; empty until loaded
// Set during the whole of InitiatePurchase, from the store's dialog to the server's answer.
static bool isPurchasing = false;

// Codes for a receipt that the server has already processed: the crystals are credited, only the response was lost.
static constexpr int knownReceipt[] = {AppResultCode::PurchaseInfoAlreadyRegister, AppResultCode::AppstoreDuplicatedTransactionId,
                                       AppResultCode::GooglePlayDuplicatedOrderId};
bool InAppPurchaseManager::IsDelivered(int resultCode) { return resultCode == 0 || std::ranges::count(knownReceipt, resultCode); }

// Used as a filter for the server's list: a product of another type is logged and left out, so it
// can't be found for a purchase.
static bool IsKnownType(const Models::ProductObject& product) {
  const bool isKnown = product.ConsumeType == "consumable" || product.ConsumeType == "non-consumable" ||
                       product.ConsumeType == "subscription";
  if (!isKnown) LogError("未知のcaseです。 case " + product.ConsumeType);
  return isKnown;
}

// Returns a copy, which stays valid if the list is loaded again while a coroutine is waiting.
static std::optional<Models::ProductObject> FindProduct(const std::string& id) {
  const auto product = std::ranges::find(products, id, &Models::ProductObject::ProductId);
  return product == products.end() ? std::nullopt : std::optional(*product);
}

// For log messages.
static std::string IdAndName(const std::string& id) {
  const auto product = FindProduct(id);
  return "Id=" + id + ", Name=" + (product ? std::string(product->Name) : "");
}

class PurchaseModel : public NetworkModelBase, public Brimwold::IAP::IStoreListener {
 public:
  void OnPurchaseCanceled(const std::string&) override {}
  void OnRestorePurchase(const std::string&) override {
    CommonDialog::ShowNoticeDialog(Text("PURCHASE_PENDING_TITLE"), Text("PURCHASE_PENDING_MESSAGE")).Forget();
  }
  void OnFatalPurchase(const std::string& productId, Brimwold::IAP::PurchaseFailureReason reason) override {
    LogError("OnPurchaseFailed: " + IdAndName(productId) + ", Reason=" + NameOf(reason));
    CommonDialog::ShowErrorDialog(Text("PURCHASE_FAILED_TITLE"), Text("PURCHASE_FAILED_MESSAGE")).Forget();
  }

  Task<bool> RequestGetProducts() {
    const auto reply = co_await CallApi(Server::Shop::ShopGetProductsPost);
    if (!reply) co_return false;
    // Cleared only after a successful reply, so a failed request keeps the products loaded before.
    products.clear();
    std::ranges::copy_if(reply->Products, std::back_inserter(products), IsKnownType);  // other types can't be delivered
    co_return true;
  }

  Task<bool> RequestGetUserShops() {
    const auto reply = co_await CallApi(Server::Shop::ShopGetUserShopsPost);
    // On failure the data stores keep their previous content.
    if (!reply) co_return false;
    GetDataStore<ShopDataStore>().Setup(*reply.Data);
    for (auto& ranking : reply->UserEventRankingObjects) GetDataStore<Model::EventQuestDataStore>().ApplyUserEventRankingObject(ranking);
    GetDataStore<Model::PvpDataStore>().UpdateUserPvp(reply->UserPvp);
    co_return true;
  }

  // The product id is read out of the payload, while the payload itself is passed on unchanged
  // together with its signature.
  static Models::PurchaseCrystalRequest CreatePurchaseCrystalRequest(const Brimwold::IAP::Receipt& receipt) {
    return {receipt.Payload, Network::FromJson<Server::TrialReceipt>(receipt.Payload)->ProductId, receipt.TransactionID, receipt.Signature};
  }
  // Returns 0 once the reply is stored, otherwise a result code. The given codes come back to the
  // caller without the usual reaction to errors.
  Task<int> RequestPurchase(Models::PurchaseCrystalRequest request, std::vector<int> customResultCodes) {
    // CheckResponse reads this list during the request. It must be filled before the call and
    // emptied after it, because the model is shared and other requests need the usual error
    // handling.
    ignoreResultCodes = std::move(customResultCodes);
    std::ranges::copy(knownReceipt, std::back_inserter(ignoreResultCodes));
    const auto reply = co_await CallApi(request, Server::Shop::ShopPurchaseCrystalPost);
    ignoreResultCodes = {};
    if (!reply) co_return reply.ResultCode;
    if (!reply->User) co_return AppResultCode::PurchaseInfoAlreadyRegister;  // without a balance: handled like a lost response
    // The balance must be stored before 0 is returned, since the dialog after a purchase
    // calculates its numbers from it.
    UpdateUser(reply->User);
    UpdateUserCharacters(reply->UserCharacters);
    UpdateUserItems(reply->UserItems);
    UpdateUserStills(reply->UserStills);
    UpdateUserPersons(reply->UserPersons);
    auto& shops = GetDataStore<ShopDataStore>();
    shops.UpdateProducts(reply->Products);
    // Brings the sum paid this month up to date, so that the next call of CanPayMoney counts this
    // purchase.
    shops.UpdatePaymentInfo(reply->CurrentMonthPayment, reply->MonthlyPaymentLimit);
    shops.UpdateUserLimitedShopItems(reply->UserLimitedShopItems);
    for (auto& schedule : reply->UserDailyQuestSchedules)
      GetDataStore<Model::DailyQuestDataStore>().ApplyDailyQuestSchedule(schedule);
    GetDataStore<Model::UserVipDataStore>().SetVipClassupData({reply->VipLevelBefore, reply->VipLevelAfter, reply->CrystalAfter});
    UpdateUserVipEffects(reply->UserVipEffects);
    co_return 0;
  }

  Task<bool> RequestSetBirthday(DateTime birthday) {
    const auto reply = co_await CallApi(Models::SetBirthdayRequest{ToText(birthday, Constants::GetString("SHOP_AUTH_AGE_FORMAT"))},
                                        Server::Shop::ShopSetBirthdayPost);
    // The reply sets the payment limit as well, which CanPayMoney checks right after the birthday
    // is known.
    if (reply) GetDataStore<ShopDataStore>().UpdatePaymentInfo(reply->CurrentMonthPayment, reply->MonthlyPaymentLimit);
    co_return bool(reply);
  }

 private:
  // Expected codes cause no reaction here, so that RequestPurchase can return them; everything
  // else gets the handling of the base class.
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    if (std::ranges::count(ignoreResultCodes, response.ResultCode)) co_return Checked(ReactionType::None, false);
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  }
};

static PurchaseModel& Calls() {
  // The reference is allocated once and never deleted, so no destructor runs for it at the end of
  // the program.
  static auto& model = *new Ref<PurchaseModel>;
  // Created at the first call, and again if the object has been destroyed. In the persistent scene
  // it survives a change of scenes, which a purchase may cause.
  if (!model) model = &Object::Create("InAppPurchaseManager", &Scenes::Persistent()).Add<PurchaseModel>();
  return *model;
}

// An empty list counts as not initialized, even if the server was reached but sent no product of a
// known type.
bool InAppPurchaseManager::IsInitialized() { return !products.empty(); }
Task<bool> InAppPurchaseManager::Initialize() { co_return co_await Calls().RequestGetProducts(); }

Task<bool> InAppPurchaseManager::InitiatePurchase(std::string productId) {
  // Sets the flag and tests its old value in one step. A second call throws before it creates the
  // guard below, so it can't reset the flag of the purchase that is running.
  if (std::exchange(isPurchasing, true)) throw InvalidOperation("購入を同時に複数処理できません。");
  // Resets the flag on every way out of the coroutine, including exceptions.
  const Subscription end([] { isPurchasing = false; });
  if (!FindProduct(productId) && !co_await Initialize()) co_return false;  // the request at login may have failed
  // Looked up again, because the list may have been loaded just now.
  const auto product = FindProduct(productId);
  LogInfo("InitiatePurchase: Id=" + productId);
  // Starts as a failure without a receipt, so a product that is still unknown takes the same path
  // as a purchase the store refused.
  Store::Sale sale{"", Brimwold::IAP::PurchaseFailureReason::Unknown};
  if (product) sale = co_await Store::Purchase(productId, product->Name, product->Price);
  if (sale.receipt.empty()) {
    Brimwold::IAP::HookingListener{Calls()}.OnPurchaseFailed(productId, sale.failure);
    co_return false;
  }
  const std::string transactionId = Brimwold::IAP::Receipt::FromJson(sale.receipt).TransactionID;
  LogInfo("ProcessPurchase: " + IdAndName(productId) + ", TransactionId=" + transactionId);
  // The product is certain to exist here, since a receipt can only come from the store call that
  // requires it.
  AttributionManager::trackEvent({"crystals", transactionId, "JPY", double(product->Price)});
  const int resultCode = co_await ConfirmPendingPurchase(sale.receipt);
  // The crystals are credited, but this reply brought no balance, so the game returns to the
  // title.
  if (resultCode && IsDelivered(resultCode)) apiCallbacks.changeScene(SceneName::Title);  // the login loads the new balance
  // False in that case too, which keeps BuyInStore from showing a success dialog with the old
  // balance.
  co_return resultCode == 0;
}

// Used for a new purchase as well as for pending ones. Sending the same receipt twice does no
// harm, because the codes for a known receipt count as delivered.
Task<int> InAppPurchaseManager::ConfirmPendingPurchase(std::string receipt, std::vector<int> customResultCodes) {
  const auto request = PurchaseModel::CreatePurchaseCrystalRequest(Brimwold::IAP::Receipt::FromJson(receipt));
  const int resultCode = co_await Calls().RequestPurchase(request, std::move(customResultCodes));
  const std::string purchase = Format("{0}, TransactionId={1}, ResultCode={2}", IdAndName(request.ProductId), request.OrderId, resultCode);
  if (IsDelivered(resultCode)) {
    // Finished only when the server has processed the receipt. If this came earlier and the
    // request failed, the store would no longer hold the purchase as pending and it couldn't be
    // sent again.
    Store::FinishTransaction(request.OrderId);
    LogInfo("Remove PendingProducts: " + purchase);
  } else {
    LogWarning("AddPendingProduct: " + purchase);
  }
  co_return resultCode;
}

Task<bool> InAppPurchaseManager::RequestSetBirthday(DateTime birthday) { co_return co_await Calls().RequestSetBirthday(birthday); }
Task<bool> InAppPurchaseManager::RequestGetUserShops() { co_return co_await Calls().RequestGetUserShops(); }

}  // namespace Velnor
