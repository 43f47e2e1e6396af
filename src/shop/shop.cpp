/*
 * Runs the shop screen: it shows the open shops as tabs, lists the items of the selected one and
 * handles purchases and item replacement. ShopPresenter connects ShopModel with the views, which
 * report clicks and the end of a shop through streams. Server replies are written to the shared
 * data stores, and a change in a watched store or in the selection makes ShopPresenter::Show
 * redraw the views. The shops must be requested before one is opened, because the request also
 * sets the time by which the model judges what is open.
 */
#include "shop/shop.h"

#include "calls/network_model_base.h"
#include "common/item_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/presented_scene.h"
#include "datastore/api_access_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/owned.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/web_view_dialog.h"
#include "engine/core/clock.h"
#include "net/result_codes.h"
#include "shop/crystal_shop.h"
#include "shop/in_app_purchase_manager.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::IShopData;
using Model::ShopDataStore;
using ShopCategory = AppConst::ShopCategory;

// ---------------------------------------------------------------- model

class ShopModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, ShopModel);
  Observable<MasterShopId> SelectShopId{this};

  // The result is a new list, but its pointers refer to the same shop objects as the data store.
  std::vector<std::shared_ptr<IShopData>> Shops() const;
  std::shared_ptr<IShopData> SelectShopData() const;  // null: no shop selected, or it has closed
  std::vector<ShopItemData> SelectShopItems() const;     // discounted items first, sold-out ones last
  void OpenShop(const ShopArguments& wanted);

  Task<bool> RequestGetUserShops();
  Task<bool> ReqeustPurchaseItem(ShopItemData item);
  Task<bool> RequestUpdateShopItemList(int price);

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;

 private:
  // Set only in RequestGetUserShops. A shop that ends while the screen is open therefore stays in
  // Shops until the next request.
  DateTime nowTime;  // time of the last response; decides which shops and items are open
};

// Filters a copy of the list, so closed shops are left out here but remain in the data store.
std::vector<std::shared_ptr<IShopData>> ShopModel::Shops() const {
  std::vector<std::shared_ptr<IShopData>> open = *GetDataStore<ShopDataStore>().Shops;
  std::erase_if(open, [this](auto& shop) { return !Model::WithinPeriod(*shop, nowTime); });
  return open;
}

// Searches only the open shops, so a selected id can stop giving a result after a new request. The
// shared pointer keeps the shop alive for callers that hold it across a co_await.
std::shared_ptr<IShopData> ShopModel::SelectShopData() const {
  for (auto& shop : Shops())
    if (shop->Id == SelectShopId->Value) return shop;
  return nullptr;
}

std::vector<ShopItemData> ShopModel::SelectShopItems() const {
  const auto shop = SelectShopData();
  if (!shop) return {};
  auto items = FindOpenItems(*shop, nowTime);
  // Compares the tuples field by field, with false before true. A discounted item (false, false)
  // precedes a regular one (false, true), and a sold-out one (true, false) follows both even if
  // discounted. Id decides between equal sequences, as this sort doesn't keep the order of equal
  // elements.
  std::ranges::sort(items, {}, [](auto& item) { return std::tuple(item.IsSoldOut(), !item.IsDiscount, item->Sequence, item->Id); });
  return items;
}

// Looks for the shop id first, then for the first open shop of the category. An empty argument
// thus leads to the default category of ShopArguments. If neither is found, the selection stays as
// it was.
void ShopModel::OpenShop(const ShopArguments& wanted) {
  const auto open = Shops();
  // Compares any member of the shops with the value, so the same search serves for Id and
  // Category. The iterators it returns point into open.
  const auto find = [&](auto value, auto member) { return std::ranges::find(open, value, [=](auto& shop) { return (*shop).*member; }); };
  auto shop = find(wanted.ShopId.Value, &IShopData::Id);
  if (shop == open.end()) {
    // Logged only if an id was asked for. Without one, the search by category is the normal path.
    if (wanted.ShopId.Value) LogError(Format("指定されたID[{0}]のショップはありませんでした。\nマスターデータの設定を確認してください。", wanted.ShopId.Value));
    shop = find(int{wanted.Category}, &IShopData::Category);
  }
  if (shop != open.end()) SelectShopId.Set(MasterShopId((*shop)->Id));
  else LogError(Format("{0}のショップはありませんでした。\nマスターデータの設定を見直してください。", int{wanted.Category}));
}

Task<bool> ShopModel::RequestGetUserShops() {
  const bool isSuccess = co_await InAppPurchaseManager::RequestGetUserShops();
  // Read after the wait, so that the time fits the reply and not the moment of the request. It is
  // also renewed when the request fails.
  nowTime = Model::ServerNow();
  co_return isSuccess;
}

// Takes the item by value, because the coroutine still needs it after the wait, when the list it
// came from may have been rebuilt.
Task<bool> ShopModel::ReqeustPurchaseItem(ShopItemData item) {
  // Sends the price after discount, the same amount that the payment confirmation receives as its
  // cost.
  const Models::PurchaseItemRequest request{item->ShopId, item->Id, item.GetDiscountPrice()};
  const auto reply = co_await CallApi(request, Server::Shop::ShopPurchaseItemPost);
  if (!reply) co_return false;
  // One purchase can change several stores. The presenter merges their signals, so these updates
  // don't each cause a redraw of their own.
  UpdateHoldings(*reply.Data);
  GetDataStore<Model::PvpDataStore>().UpdateUserPvp(reply->UserPvp);
  GetDataStore<Model::EventQuestDataStore>().ApplyUserEventRankingObject(reply->UserEventRankingObject);
  GetDataStore<ShopDataStore>().UpdateUserLimitedShopItem(reply->UserLimitedShopItem);
  co_return true;
}

// The price is the one the player was shown, 0 for a free replacement. The request applies to the
// shop selected at the time of the call.
Task<bool> ShopModel::RequestUpdateShopItemList(int price) {
  const auto reply = co_await CallApi(Models::UpdateShopItemsRequest{SelectShopId->Value, price}, Server::Shop::ShopUpdateShopItemsPost);
  if (!reply) co_return false;
  UpdateUser(reply->User);
  auto& shops = GetDataStore<ShopDataStore>();
  shops.UpdateUserLimitedShopItems(reply->UserLimitedShopItems);
  shops.UpdateUserUpdateShop(reply->UserUpdateShopItem);
  co_return true;
}

// Shows a notice if the item has been replaced or has expired.
Task<ShopModel::Checked> ShopModel::CheckResponse(Server::ApiResponse<> response) {
  using Server::AppResultCode;
  // Other result codes go to the base class. The two named here get their own notice instead.
  if (response.ResultCode != AppResultCode::UserUpdateShopItemExpired && response.ResultCode != AppResultCode::ShopItemExpired)
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  co_await CommonDialog::ShowNoticeDialog(Text("HEADER_SHOP"), Text("SHOP_EXPIRED_ITEM"));
  co_return Checked(ReactionType::None, false);
}

// ---------------------------------------------------------------- shop tabs

// Tab of one shop.
struct ShopTab {
  std::shared_ptr<IShopData> Shop;
  bool IsSelected = false, HasSale = false;
};

class ShopScrollContentView : public TypedViewBase<ShopTab> {
 public:
  Ref<Object> selectOnObj, selectOffObj, discountBanner;
  std::vector<Ref<Label>> subTitleText, nameText;  // one label in selectOnObj, one in selectOffObj
  LAYOUT_OF(ViewBase, ShopScrollContentView, selectOnObj, selectOffObj, discountBanner, subTitleText, nameText);

  // The tab's click handler receives this view and not its data, so the id is kept from the last
  // Refresh.
  MasterShopId Id() const { return id; }
  void Refresh(const ShopTab& tab) override {
    id = MasterShopId(tab.Shop->Id);
    selectOnObj->SetActive(tab.IsSelected);
    selectOffObj->SetActive(!tab.IsSelected);
    // Set on each Refresh in both directions, so that a view used for another shop loses the
    // banner again.
    discountBanner->SetActive(tab.HasSale);
    for (auto& label : subTitleText) label->text = Text("SHOP_CATEGORY_SUB_TITLE_" + std::to_string(tab.Shop->Category));
    for (auto& label : nameText) label->text = tab.Shop->Name;
  }

 private:
  MasterShopId id;
};

// Turns clicks on the scroll view's items into a stream of shop ids, so that the presenter needn't
// know the item views.
class ShopTabView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, ShopTabView);
  Stream<MasterShopId> OnClickShopTab() const { return clickShopTab; }
  void Setup(std::vector<ShopTab> tabs) { object->Get<InfiniteScrollView>()->Refresh(std::move(tabs)); }
  void OnCreate() override {
    ViewBase::OnCreate();
    object->Get<InfiniteScrollView>()->OnClickItem<ShopScrollContentView>([this](auto& tab) { clickShopTab.Send(tab.Id()); });
  }

 private:
  Subject<MasterShopId> clickShopTab{this};
};

// ---------------------------------------------------------------- header and footer of the item list

// Remaining time until the shop closes or replaces its items. Then sends OnShopEnd, once.
class ShopRemainingTimeView : public ViewBase {
 public:
  Ref<Label> dateTimeText;
  LAYOUT_OF(ViewBase, ShopRemainingTimeView, dateTimeText);
  Stream<int> OnShopEnd() const { return shopEnd; }  // the shop's category

  void SetShop(const IShopData& next) {
    // The presenter calls this at every redraw, also for an unchanged shop. The flag is cleared
    // only for another shop or a new end time, otherwise a redraw after the end would send
    // OnShopEnd again. The comparison needs the old values, so it comes before the assignment.
    if (next.Id != shop.Id || next.EndAt != shop.EndAt) hasEnded = false;
    shop = next;
    Show();
  }
  void OnStart() override {
    ViewBase::OnStart();
    // Uses the unscaled clock, so that the countdown doesn't depend on the speed of game time. The
    // presenter's redraws alone wouldn't move it on.
    Timer(1, 1, unscaledClock).Subscribe([this] { Show(); }).AddTo(*this);
  }

 private:
  void Show() {
    // A shop without an end time is never over. An end time equal to the current server time
    // already counts as over.
    const bool isOver = shop.EndAt && *shop.EndAt <= Model::ServerNow();
    object->SetActive(Model::HasPeriodSpecified(shop));
    const std::string left = DateTimeUtility::ConvertTextLimitTime(shop.EndAt, Model::ServerNow());
    dateTimeText->text = shop.ItemUpdateInterval ? TextManager::Format("SHOP_TIME_TO_UPDATE", left) : left;
    // The flag is touched only once the shop is over, and it is set before sending, so a handler
    // that leads back here can't send twice. On three ticks after the end, std::exchange returns
    // false, true and true, which gives one signal.
    if (isOver && !std::exchange(hasEnded, true)) shopEnd.Send(shop.Category);
  }
  Models::Shop shop;
  bool hasEnded = false;
  Subject<int> shopEnd{this};
};

class ShopItemGridHeaderView : public ViewBase {
 public:
  Ref<Label> nameText, captionText, valueText;
  Ref<Image> icon;
  Ref<Object> balance;
  Ref<ShopRemainingTimeView> remainingTimeView;
  LAYOUT_OF(ViewBase, ShopItemGridHeaderView, nameText, captionText, valueText, icon, balance, remainingTimeView);

  // Shows the balance of the shop's own currency. Crystals and gold are in the header bar.
  void Show(const IShopData& shop) {
    nameText->text = shop.Name;
    const auto owned = [](AppConst::CurrencyId currency) { return Model::CountOwned(AppConst::Category::Currency, currency); };
    switch (shop.Category) {
      case ShopCategory::Exchange: ShowMoney(AppConst::CurrencyId::Ruby, owned(AppConst::CurrencyId::Ruby)); break;
      // Event points are looked up by shop id, unlike rubies and PvP points, which are counted as
      // owned currency.
      case ShopCategory::EventExchange: ShowMoney(AppConst::CurrencyId::EventPoint, GetEventShopPoint(shop.Id)); break;
      case ShopCategory::Pvp: ShowMoney(AppConst::CurrencyId::PvpPoint, owned(AppConst::CurrencyId::PvpPoint)); break;
      case ShopCategory::Vip:
        // Shows the player's VIP level in place of an amount, so there is no currency icon to
        // load.
        ShowBalance("VIP", TextManager::Format("COMMON_LEVEL_VALUE", *GetDataStore<Model::UserDataStore>().VipLevel));
        break;
      default: balance->SetActive(false);
    }
    // Also switches the icon back on when another shop follows a VIP shop.
    icon->object->SetActive(shop.Category != ShopCategory::Vip);
  }

 private:
  void ShowMoney(int currency, int count) {
    ShowBalance(CurrencyIdExtensions::ToItemName(currency), TextManager::Format("COMMON_SET_COMMA", count));
    imageLoad = IconLoader::LoadSimpleItemIcon(CurrencyIdExtensions::ToIconFileName(currency), *icon);
  }
  void ShowBalance(const std::string& caption, const std::string& value) {
    balance->SetActive(true);
    captionText->text = caption;
    valueText->text = value;
  }
  Subscription imageLoad;
};

// Button that replaces the shop's items: a few times a day for free, then for rubies or crystals.
class ShopItemUpdateView : public ViewBase {
 public:
  Ref<Label> updateTitle, countText;
  Ref<VelnorButton> updateButton;
  Ref<Object> diaImage;
  LAYOUT_OF(ViewBase, ShopItemUpdateView, updateTitle, countText, updateButton, diaImage);

  // Counts free and paid replacements separately but limits them together. With a maximum of 5, of
  // which 2 are free, and one free replacement used, it shows 1 of 2. Once the price is above 0,
  // the total is 5 - 2 = 3, and one paid replacement leaves 2 of 3.
  void Show(const IShopData& shop) {
    const int maxCount = shop.ListTotalUpdateCountMax(), price = shop.ListUpdateCost(), free = shop.UpdateFreeCount();
    // Hidden for shops whose items can't be replaced: the maximum is 0 or the cost is negative.
    object->SetActive(maxCount > 0 && price >= 0);
    const bool isFree = price == 0, canUpdate = shop.ListTotalUpdatedCount() < maxCount;
    const int total = isFree ? free : maxCount - free, used = isFree ? shop.ListFreeUpdatedCount : shop.ListPaidUpdatedCount;
    updateTitle->text = Text(isFree ? "SHOP_FREE_UPDATABLE_TITLE" : "SHOP_UPDATABLE_TITLE");
    countText->text = TextManager::Format("SHOP_ITEM_UPDATE_COUNT", total - used, total);
    updateButton->SetGrayout(!canUpdate);
    // The limit is tested before the price, so a used-up shop shows the limit text whatever the
    // next replacement would cost.
    updateButton->SetText(!canUpdate ? Text("SHOP_ITEM_UPDATE_BUTTON_LIMIT")
                          : isFree   ? Text("SHOP_ITEM_UPDATE_BUTTON")
                                     : TextManager::Format("SHOP_ITEM_UPDATE_PRICE_BUTTON", price));
    diaImage->SetActive(canUpdate && !isFree);
  }
};

// ---------------------------------------------------------------- screen

class ShopView : public ViewBase {
 public:
  Ref<ShopTabView> tabView;
  Ref<ShopItemGridHeaderView> gridHeaderView;
  Ref<ShopItemGridScrollView> gridScrollView;
  Ref<ShopItemUpdateView> itemUpdateView;
  Ref<VelnorButton> actOnSettlementButton, specifiedCommercialTransactionLawButton;
  LAYOUT_OF(ViewBase, ShopView, tabView, gridHeaderView, gridScrollView, itemUpdateView, actOnSettlementButton,
            specifiedCommercialTransactionLawButton);
};

class ShopPresenter : public ScreenPresenter {
 public:
  Ref<ShopView> view;
  Ref<ShopModel> model;
  LAYOUT_OF(ScreenPresenter, ShopPresenter, view, model);

  Task<> Enter() override {
    Events::Execute<IHeader>([](IHeader& header) { header.HideCrystalPlusButton(); });
    // Must be finished before OpenShop, which can only choose among the shops that are open at the
    // time set by this request.
    co_await model->RequestGetUserShops();
    model->OpenShop(GameManager::GetArguments<ShopArguments>().value_or(ShopArguments()));
    // Without an open shop there is nothing to draw, so the player goes back to the previous
    // screen.
    if (!model->SelectShopData()) ReturnToPreviousScreen();
  }

 protected:
  void Initialize() override;

 private:
  void Show();
  Task<> ShowItemSetPurchaseConfirmDialog(ShopItemData item);
  Task<> ShowConfirmExchangeItemUpdateDialog();
  Task<> ChangeDay(int category);
};

void ShopPresenter::Initialize() {
  const auto& user = GetDataStore<Model::UserDataStore>();
  // Merges everything the screen displays, including the balances in the header. A reply that
  // changes several of these values leads to one Show per frame. WithoutValue gives the streams a
  // common type, and Show reads the current values itself.
  OncePerFrame(Merge(model->SelectShopId.WithoutValue(), GetDataStore<ShopDataStore>().Shops.WithoutValue(), user.Ruby.WithoutValue(),
                     user.VipLevel.WithoutValue(), GetDataStore<Model::EventQuestDataStore>().UserEventRankings.WithoutValue(),
                     GetDataStore<Model::PvpDataStore>().PvpPoint.WithoutValue()))
      .Subscribe([this] { Show(); })
      .AddTo(*this);
  view->tabView->OnClickShopTab().Subscribe([this](MasterShopId shop) {
    model->SelectShopId.Set(shop);
    // Enter reads the arguments to choose the shop, so they have to follow the player's choice of
    // tab.
    GameManager::KeepArguments(ShopArguments{.ShopId = shop});
    // Called for a different list, here and after a replacement of the items, but not when a
    // purchase merely redraws the same list.
    view->gridScrollView->PrepareNewList();
  }).AddTo(*this);
  view->gridScrollView->OnClickItem().Subscribe([this](const ShopItemData& item) {
    // The dialog continues after this handler has returned, so it gets its own copy of the item.
    ShowItemSetPurchaseConfirmDialog(item).Forget();
  }).AddTo(*this);
  view->itemUpdateView->updateButton->OnClick().Subscribe([this] { ShowConfirmExchangeItemUpdateDialog().Forget(); }).AddTo(*this);
  view->gridHeaderView->remainingTimeView->OnShopEnd().Subscribe([this](int category) { ChangeDay(category).Forget(); }).AddTo(*this);
  OpenLegalPagesOnClick(*view->specifiedCommercialTransactionLawButton, *view->actOnSettlementButton);
}

void ShopPresenter::Show() {
  const auto shop = model->SelectShopData();
  // If the selected shop has closed, the views keep what they last showed.
  if (!shop) return;
  std::vector<ShopTab> tabs;
  for (auto& one : model->Shops()) {
    const auto items = FindOpenItems(*one, Model::ServerNow());
    // Comparing pointers is enough to find the selected tab, as both come from the same list in
    // the data store. A discounted item that is sold out doesn't count as a sale.
    tabs.push_back({one, one == shop, std::ranges::any_of(items, [](auto& item) { return item.IsDiscount && !item.IsSoldOut(); })});
  }
  view->tabView->Setup(std::move(tabs));
  view->gridHeaderView->Show(*shop);
  view->gridHeaderView->remainingTimeView->SetShop(*shop);
  view->itemUpdateView->Show(*shop);
  view->gridScrollView->SetDataSource(model->SelectShopItems());
}

// Covers the currencies that AskForPayment is used for in an item purchase. Cash is handled before
// this is called, and any other id throws.
static PurchaseDialogType PriceCategoryToPurchaseDialogType(const ShopItemData& item) {
  switch (item->PriceReferenceId) {
    case AppConst::CurrencyId::FreeCrystal: return PurchaseDialogType::ConsumeFreeCrystal;
    case AppConst::CurrencyId::Crystal: return PurchaseDialogType::ConsumePaidCrystal;
    case AppConst::CurrencyId::Ruby: return PurchaseDialogType::ConsumeRuby;
  }
  throw ArgumentError(Format("存在しない通貨IDが指定されました: {0}", item->PriceReferenceId));
}

// Prices in crystals or rubies have a second confirmation, which shows the balance. Canceling it returns to the first one.
Task<> ShopPresenter::ShowItemSetPurchaseConfirmDialog(ShopItemData item) {
  // Decides how the dialog is used. For other currencies it stays open during the request and then
  // shows the result. For hard currency it is closed before the payment and opened again
  // afterwards.
  const bool isHard = item.IsCostHardCurrency();
  const auto dialog = co_await CustomDialog<ShopItemSetPurchaseConfirmDialogView>::Open({item});
  for (;;) {
    // Each pass is one answer to the first confirmation. The loop is left by a break only when the
    // purchase is to be sent.
    const bool isWanted = co_await dialog->Answer();
    if (!isWanted || isHard) co_await dialog->Close();
    if (!isWanted) co_return;
    if (!isHard) break;
    // Money is paid in the store, so neither the balance confirmation nor the purchase request
    // below applies.
    if (item->PriceReferenceId == AppConst::CurrencyId::Cash) co_return co_await BuyInStore(item);
    const ClickActionType answer = co_await AskForPayment({.Type = PriceCategoryToPurchaseDialogType(item),
                                                           .CostValue = item.GetDiscountPrice(),
                                                           .TitleText = Text("SHOP_TEXT_PURCHASE_CONFIRM"),
                                                           .Order = "STILL_DRAW_EFFECT_EXPLAIN_PAYMENT_ALERT"});
    // The player chose to go to another shop instead of paying, so the default one is opened and
    // the purchase ends here.
    if (answer == ClickActionType::Transition) co_return model->OpenShop({});
    if (answer == ClickActionType::Purchase) break;
    // The second confirmation was canceled. The first dialog was closed above and has to be open
    // before the next Answer.
    co_await dialog->Open({item});
  }
  const bool isBought = co_await model->ReqeustPurchaseItem(item);
  if (isBought) {
    // Only the hard currency path has closed the dialog by now. On the other path it is still open
    // and just changes its contents.
    if (isHard) co_await dialog->Open({item, true});
    dialog->UpdateItemView(item);
    dialog->SwitchButtonObject(true);
    co_await dialog->OnClickClose().First();
  } else if (!model->IsReturningToTitle()) {
    // Skipped while the game returns to the title, where this screen's data is no longer needed.
    co_await model->RequestGetUserShops();  // the price may have changed, or the item has been removed
  }
  // Closes the dialog only where it is open: after a purchase, or after a failure with another
  // currency. After a failed hard currency purchase it is already closed.
  if (isBought || !isHard) co_await dialog->Close();
}

Task<> ShopPresenter::ShowConfirmExchangeItemUpdateDialog() {
  const auto shop = model->SelectShopData();
  if (!shop) co_return;  // closed in the meantime
  // Checked before the price is asked for, so that no payment dialog appears when the limit is
  // reached.
  if (shop->ListTotalUpdatedCount() >= shop->ListTotalUpdateCountMax()) co_return OverLayText::Show(Text("SHOP_ITEM_UPDATE_LIMIT_MESSAGE"));
  // Read once before the dialog, so the price that is confirmed is also the price that is sent,
  // even if the shop's data changes during the wait.
  const int price = shop->ListUpdateCost();
  // A free replacement is carried out at once, without a confirmation.
  if (price != 0) {
    const ClickActionType answer = co_await AskForPayment({.Type = PurchaseDialogType::ConsumeRuby,
                                                           .CostValue = price,
                                                           .TitleText = Text("SHOP_ITEM_UPDATE_CONFIRM_TITLE"),
                                                           .MessageText = Text("SHOP_ITEM_UPDATE_BODY"),
                                                           .Order = "SHOP_ITEM_UPDATE_CONFIRM_ALERT"});
    // Only switches the shop. The next line then ends the method, as this answer isn't a purchase.
    if (answer == ClickActionType::Transition) model->OpenShop({});
    if (answer != ClickActionType::Purchase) co_return;
  }
  if (co_await model->RequestUpdateShopItemList(price)) {
    view->gridScrollView->PrepareNewList();
    OverLayText::Show(Text("SHOP_ITEM_UPDATE_MESSAGE_SUCCESS"));
  } else if (!model->IsReturningToTitle()) {
    // Loads the shops again after a failure, so that the counts and the price shown match the
    // server.
    co_await model->RequestGetUserShops();
  }
}

// Returns to the home screen when the items have been replaced or the event is over, so that the shop is loaded again.
Task<> ShopPresenter::ChangeDay(int category) {
  const bool isEvent = category == ShopCategory::EventExchange;
  // The end of a shop in any other category is ignored here, with neither a notice nor a change of
  // scene.
  if (!isEvent && category != ShopCategory::Exchange && category != ShopCategory::Pvp) co_return;
  co_await CommonDialog::ShowSystemNoticeDialog(Text(isEvent ? "SHOP_EXPIRED_SHOP_TITLE" : "SHOP_UPDATE_ITEMS_TITLE"),
                                                Text(isEvent ? "SHOP_EXPIRED_SHOP" : "SHOP_UPDATE_ITEMS"));
  // Reached only after the notice has been closed, so the player can read why the screen changes.
  GameManager::ChangeScene(SceneName::Home);
}

// Shop screen, with a tab for each shop.
class ShopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ShopScene);
};

}  // namespace Velnor
