/*
 * Runs the gacha screen, from browsing the available gachas to drawing from them. Enter requests
 * the data and selects a gacha, and Reveal fills the pages. GachaTopView turns clicks and swipes
 * into streams, the presenter passes them to the model, and changes in the model come back to
 * update tabs, currencies and music. A draw runs as one coroutine, PlayGacha, which asks for
 * confirmation, calls Draw and then repeats Answer until the player leaves the result screen.
 */
#include "gacha/gacha_top.h"

#include "common/constants/tutorial.h"
#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/header_history.h"
#include "core/presented_scene.h"
#include "datastore/item_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/questions.h"
#include "dialog/web_view_dialog.h"
#include "engine/core/clock.h"
#include "gacha/gacha_dialogs.h"
#include "gacha/gacha_play.h"
#include "gacha/gacha_rates.h"
#include "gacha/gacha_result.h"
#include "gacha/gacha_top_model.h"
#include "media/sound_manager.h"
#include "shop/crystal_shop.h"
#include "shop/in_app_purchase_manager.h"
#include "startup/download_helper.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/overlay_text.h"
#include "ui/page_dots.h"

namespace Velnor {

using Model::GetDataStore;

// Holds the widgets of the list and reports input without acting on the model. Tab 0 stands for
// characters and tab 1 for stills, in OnClickCategory as well as in SetActiveCategory.
class GachaTopView : public ViewBase {
 public:
  Ref<TabButtonGroup> categoryGroup;
  Ref<VelnorScrollView> scrollView;
  Ref<Object> page;  // as wide as the screen
  Ref<SnapScrollRect> snapScrollRect;
  Ref<UIBannerDotListView> dotListView;
  Ref<VelnorButton> prevButton, nextButton, commercialTransactionsButton;
  Ref<GachaCurrencyListView> currencyList;
  Ref<Object> notAvailableGachaText;
  LAYOUT_OF(ViewBase, GachaTopView, categoryGroup, scrollView, page, snapScrollRect, dotListView, prevButton, nextButton,
            commercialTransactionsButton, currencyList, notAvailableGachaText);

  // These collect the clicks from all pages, so the presenter subscribes once, however many cells
  // the scroll view creates.
  Subject<int> OnClickGachaDetail{this}, OnclickProvisionRate{this};
  Subject<GachaPlayParameter> OnClickPlay{this};
  Stream<AppConst::Category> OnClickCategory() const {
    return categoryGroup->OnClickTab().Select([](int tab) { return tab == 0 ? AppConst::Category::Character : AppConst::Category::Still; });
  }
  // Skips the first value, which is the page at the time of subscription and not a change.
  Stream<int> OnChangeScrollViewIndex() const { return snapScrollRect->Index().Skip(1); }

  void Initialize() {  // call it before the pages are created
    scrollView->OnInstantiateItem.Subscribe([this](const Ref<Object>& cell) {
      // Makes each cell as large as the visible area, so that one gacha fills it.
      cell->SetSize(scrollView->object->Size());
      const auto item = cell->Get<GachaListScrollItemView>();
      item->OnClickGachaDetail().Subscribe([this](int id) { OnClickGachaDetail.Send(id); }).AddTo(*this);
      item->OnClickProvisionRate().Subscribe([this](int id) { OnclickProvisionRate.Send(id); }).AddTo(*this);
      item->OnClickPlay().Subscribe([this](auto& play) { OnClickPlay.Send(play); }).AddTo(*this);
    }).AddTo(*this);
    prevButton->OnClick().Subscribe([this] { snapScrollRect->MovePrev(); }).AddTo(*this);
    nextButton->OnClick().Subscribe([this] { snapScrollRect->MoveNext(); }).AddTo(*this);
  }

  void SetActiveCategory(AppConst::Category category) { categoryGroup->Select(category == AppConst::Category::Character ? 0 : 1); }
  // Shows the gachas and moves to the one at index. With none, a text replaces the list and index
  // is ignored; with a single one, the dots and arrows are hidden because there is nowhere to go.
  void SetGachas(const std::vector<GachaParameter>& gachas, int index) {
    const int count = static_cast<int>(gachas.size());
    // The page size is set before the refresh, so that the pages are laid out with the current
    // size.
    page->SetSize(scrollView->object->Size());
    scrollView->InfiniteScrollView::Refresh(gachas);
    scrollView->object->SetActive(count > 0);
    notAvailableGachaText->SetActive(count == 0);
    dotListView->object->SetActive(count > 1);
    dotListView->SetNum(count);
    prevButton->object->SetActive(count > 1);
    nextButton->object->SetActive(count > 1);
    if (count) MoveGachaSpecifiedIndex(index);
  }
  void MoveGachaSpecifiedIndex(int index) {
    snapScrollRect->MoveAt(index, true);
    dotListView->SetOnIndex(index);
  }
  // Takes away the tabs, the currencies and the legal notice, leaving the gacha pages themselves.
  void SetTutorialView() {
    for (const auto& one : {categoryGroup->object, currencyList->object, commercialTransactionsButton->object}) one->SetActive(false);
  }
};

// Connects the model, the list, the draw animation and the result screen. The model owns the
// selection; handlers here change it there and redraw from its notifications.
class GachaTopPresenter : public ScreenPresenter {
 public:
  Ref<GachaTopModel> model;
  Ref<GachaTopView> view;
  Ref<GachaPlayPresenter> gachaPlayPresenter;
  Ref<GachaResultPresenter> gachaResultPresenter;
  LAYOUT_OF(ScreenPresenter, GachaTopPresenter, model, view, gachaPlayPresenter, gachaResultPresenter);

  Task<> Enter() override;
  Task<> Reveal() override;

 protected:
  void Initialize() override;

 private:
  void ShowGachas();
  void ShowCurrencies();
  void PlayMusic();
  void SetHeader(bool isShown);
  Task<> ShowGachaDetailDialog(int gachaId);
  Task<> ShowProvisionRateDialog(int gachaId);
  static Task<bool> ShowGachaConfirmDialog(GachaRecordParameter record, int playTimes);
  Task<> PlayGacha(GachaPlayParameter parameter);
  Task<bool> Draw(GachaPlayParameter parameter, GachaRecordParameter record);
  Task<bool> Answer(GachaPlayParameter parameter);
  Task<> FinishTutorialGacha();
  // Called when results are final: after an ordinary draw, or after a redrawable one has been
  // committed.
  void NotifyOfPresents() const {
    if (model->HasSentPresents()) OverLayText::Show(Text("GACHA_RESULT_NO_ROOM"));
  }

  // Set by Enter. It suppresses the review dialog in Draw and makes PlayGacha end in
  // FinishTutorialGacha instead of returning to the list.
  bool isTutorial = false;
  Subscription tutorialBlock;  // disables back navigation during the first draw
};

void GachaTopPresenter::Initialize() {
  view->Initialize();
  // A click only changes the model. The tab is then selected by the subscription to
  // SelectedCategory, so it also follows when Enter sets the category from the scene arguments.
  view->OnClickCategory().Subscribe([this](auto category) { model->SetSelectCategory(category); }).AddTo(*this);
  model->SelectedCategory.Subscribe([this](auto category) { view->SetActiveCategory(category); }).AddTo(*this);
  // Swipes and the arrow buttons both move snapScrollRect, so this one handler keeps the dots and
  // the selected gacha in step with the visible page.
  view->OnChangeScrollViewIndex().Subscribe([this](int index) {
    view->dotListView->SetOnIndex(index);
    model->SetSelectGachaIdFromIndex(index);
  }).AddTo(*this);
  model->SelectedGachaIdProperty.Subscribe([this](int) {
    ShowCurrencies();
    PlayMusic();
  }).AddTo(*this);
  const auto& user = GetDataStore<Model::UserDataStore>();
  // The amounts can change while the same gacha stays selected, for example through a purchase, so
  // they need their own trigger.
  Merge<int>(user.FreeCrystal, user.Crystal).Subscribe([this] { ShowCurrencies(); }).AddTo(*this);

  // Click handlers can't wait for a coroutine, so the dialogs and the draw are started here and
  // run on their own.
  view->OnClickGachaDetail.Subscribe([this](int id) { ShowGachaDetailDialog(id).Forget(); }).AddTo(*this);
  view->OnclickProvisionRate.Subscribe([this](int id) { ShowProvisionRateDialog(id).Forget(); }).AddTo(*this);
  view->OnClickPlay.Subscribe([this](auto& parameter) { PlayGacha(parameter).Forget(); }).AddTo(*this);
  view->commercialTransactionsButton->OnClick().Subscribe([] {
    WebViewDialog::Show(Text("WEBVIEW_TITLE_COMMERCIAL_TRANSACTION"), WebViewDetailConst::Law()).Forget();
  }).AddTo(*this);
}

Task<> GachaTopPresenter::Enter() {
  using Step = MasterConst::TutorialId;
  // Without arguments, default ones are used, so the scene can also be opened plainly.
  const auto arguments = GameManager::GetArguments<GachaArguments>().value_or(GachaArguments());
  isTutorial = arguments.IsTutorial;
  model->SetTutorial(isTutorial);
  model->SetSceneEnterDate();
  if (isTutorial) {
    tutorialBlock = HeaderHistory::Instance()->GetBlockHandler();
    SetHeader(false);
    view->SetTutorialView();
    // Saves the download step only for players who haven't reached it yet. If saving fails, the
    // tutorial can't continue here, so the player goes back to the title.
    if (*GetDataStore<Model::UserDataStore>().TutorialId < Step::FinishDownload &&
        !co_await model->RequestSaveTutorial(Step::FinishDownload))
      co_return GameManager::ChangeScene(SceneName::Title);
  }
  // Without the list there is nothing to show, so the scene is left before anything is selected.
  if (!co_await model->RequestGetGachas()) co_return ReturnToPreviousScreen();
  model->SetSelectCategory(arguments.GachaCategory);
  // An id of 0 means that no particular gacha was asked for.
  if (arguments.GachaId) model->SetSelectGachaId(arguments.GachaId);
}

// The pages are as wide as the screen, whose size is known from the next frame on and can change later.
Task<> GachaTopPresenter::Reveal() {
  co_await NextFrame();
  model->OnChangeGachas.Subscribe([this] { ShowGachas(); }).AddTo(*this);
  // Checks the size each frame but reacts only when it differs from the last one. The first
  // reading is skipped because the call at the end of this method already shows the pages at that
  // size.
  EveryFrame()
      .Select([this](float) { return view->scrollView->object->Size(); })
      .DistinctUntilChanged()
      .Skip(1)
      .Subscribe([this] { ShowGachas(); })
      .AddTo(*this);
  ShowGachas();
}

void GachaTopPresenter::ShowGachas() {
  view->SetGachas(model->Gachas(), model->GetSelectedGachaIndex());
  // Needed in addition to the subscription on the selected id: the list can change, and prices
  // with it, while the id stays the same.
  ShowCurrencies();
}

void GachaTopPresenter::ShowCurrencies() {
  const auto* gacha = model->GetGacha(*model->SelectedGachaIdProperty);
  // If the selected gacha isn't found, an empty list is passed instead of labels for an earlier
  // one.
  view->currencyList->SetLabels(gacha ? gacha->GachaDetailList : std::vector<GachaRecordParameter>());
}

void GachaTopPresenter::PlayMusic() {
  // A cue of 0 means that the gacha has no music of its own, and whatever is playing goes on.
  if (const int cue = model->GetSelectedGachaBGM()) SoundManager::Instance()->BGM->Play(MasterBgmCueId(cue), 0.5f);
}

void GachaTopPresenter::SetHeader(bool isShown) {
  Events::Execute<IHeader>([=](IHeader& header) { isShown ? header.ShowHeader() : header.HideHeader(); });
}

// ---------------------------------------------------------------- details and rates

Task<> GachaTopPresenter::ShowGachaDetailDialog(int gachaId) {
  const auto& gacha = model->GetGacha(gachaId)->Gacha;
  return CustomDialog<GachaDetailWebViewDialogView>::Show({gacha.Name, gacha.Webview, gacha.Webview2});
}

Task<> GachaTopPresenter::ShowProvisionRateDialog(int gachaId) {
  const auto rates = co_await model->RequestGachaRates(gachaId);
  // Looked up after the request and not before, since the list may be replaced during the wait and
  // a pointer into it would then be stale.
  const auto* gacha = model->GetGacha(gachaId);
  if (rates && gacha) co_await CustomDialog<GachaProvisionRateDialogView>::Show(CreateProvisionRateParameters(*gacha, *rates));
}

// ---------------------------------------------------------------- draw

// Free draws need no confirmation.
Task<bool> GachaTopPresenter::ShowGachaConfirmDialog(GachaRecordParameter record, int playTimes) {
  // Price of the whole draw, not of a single item. Returning true means that the draw may go
  // ahead.
  const int price = record.PriceOf(playTimes);
  if (!price) co_return true;
  const auto& detail = record.Detail;
  if (detail.Category == AppConst::Category::Item) {
    co_return co_await CustomDialog<UseGachaItemConfirmDialogView>::Ask({record.Gacha.Name, detail.ReferenceId, price}, [](auto& view) {
      return Merge(view.OnClickPurchaseButton().As(true), view.OnClickCloseButton().As(false));
    });
  }
  using Money = AppConst::CurrencyId;
  using enum PurchaseDialogType;
  // Maps each currency to its kind of dialog and its message. Free and paid crystals share the
  // message but open different dialogs.
  static const std::map<int, std::pair<PurchaseDialogType, const char*>> ways{
      {Money::Gold, {ConsumeGold, "GACHA_PURCHASE_DIALOG_MESSAGE_GOLD"}},
      {Money::FreeCrystal, {ConsumeFreeCrystal, "GACHA_PURCHASE_DIALOG_MESSAGE_CRYSTAL"}},
      {Money::Crystal, {ConsumePaidCrystal, "GACHA_PURCHASE_DIALOG_MESSAGE_CRYSTAL"}},
      {Money::Cash, {IAP, "GACHA_PURCHASE_DIALOG_MESSAGE_CASH"}}};
  const auto way = ways.find(detail.ReferenceId);
  // A currency without an entry stops the draw with an exception, so a new currency has to be
  // added to the map first.
  if (way == ways.end()) throw InvalidOperation(Format("まだ未実装 or 存在しない {0}", detail.ReferenceId));
  const auto [type, message] = way->second;
  // Real money needs the shop data and a check that this price can be paid before the dialog
  // appears. The shop request comes first, and if it fails the check is skipped.
  if (type == IAP && !(co_await InAppPurchaseManager::RequestGetUserShops() && co_await CanPayMoney(price))) co_return false;
  co_return co_await ConfirmPurchase({.Type = type,
                                      .CostValue = price,
                                      .TitleText = record.Gacha.Name,
                                      .MessageText = TextManager::Format(message, price, playTimes),
                                      .Order = "GACHA_PURCHASE_DIALOG_WARNING"});
}

// Full sequence of a draw, from the confirmation to the last result and back to the list. The loop handles repeated draws and redraws.
Task<> GachaTopPresenter::PlayGacha(GachaPlayParameter parameter) {
  // Held in a local variable, so back navigation stays disabled for the whole sequence and is
  // released on every way out, including the early returns.
  const Subscription block = HeaderHistory::Instance()->GetBlockHandler();
  const auto record = model->GetGachaDetail(parameter.GachaDetailId);
  if (record && record->IsWaitResale()) {  // if a new day has begun, CheckChangeDate leads to the home screen
    if (!co_await model->CheckChangeDate(SceneName::Home)) OverLayText::Show(Text("GACHA_PURCHASE_UPPER_LIMIT_MESSAGE"));
    co_return;
  }
  // Evaluated from left to right: no confirmation without a record, and no request without
  // consent. Each failure leaves the player on the list.
  if (!record || !co_await ShowGachaConfirmDialog(*record, parameter.PlayTimes) || !co_await Draw(parameter, *record)) co_return;
  while (co_await Answer(parameter)) {}
  // The tutorial goes on to another scene, so the result screen isn't closed in favour of the
  // list.
  if (isTutorial) co_return co_await FinishTutorialGacha();
  co_await gachaResultPresenter->CloseView();
  // The header comes back while the screen is still dark from CloseView, so the player doesn't see
  // it pop in.
  SetHeader(true);
  co_await FadeManager::Instance()->FadeIn();
}

// Returns false if nothing was drawn; the player has been shown why.
Task<bool> GachaTopPresenter::Draw(GachaPlayParameter parameter, GachaRecordParameter record) {
  const auto items = co_await model->RequestPlayGacha(parameter);
  // Returns before the first fade, so the screen that was open, the list or an earlier result,
  // stays as it was.
  if (!items) co_return false;
  co_await FadeManager::Instance()->FadeOut();
  SetHeader(false);
  // Filled while the screen is dark. The first record is from before the draw and describes what
  // was paid; the second is read afresh, because the draw may have changed whether it can be
  // repeated.
  gachaResultPresenter->SetView(*items, {record, model->GetGachaDetail(parameter.GachaDetailId), parameter.PlayTimes});
  SoundManager::Instance()->BGM->Play(BGMType::BgmGacha, 0.5f);
  co_await gachaPlayPresenter->Play(*items);
  gachaPlayPresenter->CloseView();
  // Returns from the draw music to that of the selected gacha before the results appear.
  PlayMusic();
  co_await gachaResultPresenter->Show();
  // Good means a gacha of characters with at least one item of rarity 4 or higher. Only then may
  // the review dialog be shown.
  const bool isGood = record.Gacha.Category == AppConst::Category::Character &&
                      std::ranges::any_of(*items, [](auto& item) { return item.Rarity > 3; });
  if (!isTutorial && !record.IsRedraw() && isGood && ReviewDialog::IsReviewShow()) {
    // Show already returns after the fade, while cards may still be on their way, so the dialog
    // waits for the last one.
    co_await gachaResultPresenter->Arrival();
    co_await Delay(1);  // lets the player see the results first
    co_await ReviewDialog::Show();
  }
  // A redrawable result isn't final yet; for it, Answer shows the notice after the commit.
  if (!record.IsRedraw()) NotifyOfPresents();  // last, since a dialog would hide it
  co_return true;
}

// Handles the player's choice on the result screen. Returns whether that screen stays open.
Task<bool> GachaTopPresenter::Answer(GachaPlayParameter parameter) {
  switch (co_await gachaResultPresenter->Answer()) {
    case GachaResultAnswer::Finish: co_return false;
    case GachaResultAnswer::Commit:
      // If the commit fails, the result stays open, so the player can choose again.
      if (!co_await model->RequestCommitGacha(parameter.GachaDetailId)) co_return true;
      NotifyOfPresents();
      co_return false;
    case GachaResultAnswer::Redraw:
    case GachaResultAnswer::OneMore: break;
  }
  // Read again for each choice, since the previous draw may have changed the price or the
  // remaining draws.
  const auto record = model->GetGachaDetail(parameter.GachaDetailId);
  if (!record) co_return true;
  // Redraws are free, so they need no confirmation.
  const bool isAgreed = record->IsRedraw() || co_await ShowGachaConfirmDialog(*record, parameter.PlayTimes);
  // Draw's result isn't needed: if nothing was drawn, the old result is still on the screen, and
  // the loop in PlayGacha waits for the next choice either way.
  if (isAgreed) co_await Draw(parameter, *record);
  co_return true;
}

// If a request fails, the player logs in again and continues from there: the server has already recorded the first draw.
Task<> GachaTopPresenter::FinishTutorialGacha() {
  // The download step starts only after the progress has been saved. A failure of either one leads
  // to the title.
  if (!co_await model->RequestSaveTutorial(MasterConst::TutorialId::FinishGacha) ||
      !co_await DownloadHelper::ChangeSceneAndDownloadConfirm(SceneName::Home))
    GameManager::ChangeScene(SceneName::Title);
}

// Gacha screen: draws of characters and stills.
class GachaTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, GachaTopScene);
};

}  // namespace Velnor
