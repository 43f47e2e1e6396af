/*
 * Drives the home screen: server data flows through the model's observables into badges and
 * banners, clicks lead to other scenes or dialogs, and a queue of dialogs opens once the player
 * has arrived. Enter must run its requests in order, because the event check reads the banners of
 * the home reply and the battle badge reads the results of both. OnEntered then awaits one step
 * after another. The steps share the login time and read marks in the data stores, which decide
 * what still has to be shown.
 */
#include "common/asset_catalog_utility.h"
#include "common/constants/player.h"
#include "common/constants/quests.h"
#include "common/constants/shop.h"
#include "common/constants/tutorial.h"
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/header_history.h"
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/character_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/home_data_store.h"
#include "datastore/news_hide_today_data_store.h"
#include "datastore/quest_data_store.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/web_view_dialog.h"
#include "engine/scene/scenes.h"
#include "event/event_overview.h"
#include "home/banners.h"
#include "home/home_model.h"
#include "home/login_bonus.h"
#include "home/offer_wall.h"
#include "home/routes.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/vip.h"
#include "present/present_box.h"
#include "ui/badges.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;

static Task<> ShowNewsWebDialog(std::string path);

class HomeView : public ViewBase {
 public:
  Ref<VelnorButton> profileButton, missionButton, presentBoxButton, newsButton, battleButton, characterButton, deckButton, stillButton,
      gachaButton, shopButton, vuvoButton;
  // Number badges are given a count, while the exclamation badges below only get a yes or no.
  Ref<NumberBadgeView> missionBadgeView, presentBadgeView;
  Ref<ExclamationBadgeView> newsBadgeView, battleBadgeView, characterBadgeView, stillBadgeView, shopBadgeView;
  Ref<UIBannerListView> bannerListView;
  Ref<Label> chapterText;
  Ref<Object> tutorialRoot;  // points at the deck button
  LAYOUT_OF(ViewBase, HomeView, profileButton, missionButton, presentBoxButton, newsButton, battleButton, characterButton, deckButton,
            stillButton, gachaButton, shopButton, vuvoButton, missionBadgeView, presentBadgeView, newsBadgeView, battleBadgeView,
            characterBadgeView, stillBadgeView, shopBadgeView, bannerListView, chapterText, tutorialRoot);
};

class HomePresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, HomePresenter, view, model);
  Task<> Enter() override;
  Task<> OnEntered() override;

 protected:
  void Initialize() override;

 private:
  void BindBadges();
  void BindButtons();
  Task<> OpenPresentBox();
  void OpenBanner(const Models::HomeBanner& banner);
  Task<> CheckAndRequestEventData();
  // Wrapped in a member function so that it has the same signature as the other steps and fits the
  // array of member pointers in OnEntered.
  Task<> ShowFirstVisit() { return ShowFirstTutorial(MasterConst::SceneNumber::Home); }
  Task<> ShowLoginBonus();
  Task<> ShowOfferWalls();
  Task<> ShowNews();
  static bool IsShowBattleBadge();
  static bool IsTutorial();

  Ref<HomeView> view;
  Ref<HomeModel> model;
};

// ---------------------------------------------------------------- badges, buttons, banners

void HomePresenter::Initialize() {
  BindBadges();
  BindButtons();
  model->HomeBanners.Subscribe([this](auto& banners) { view->bannerListView->SetBanners(banners); }).AddTo(*this);
  view->bannerListView->OnClickBanner().Subscribe([this](auto& banner) { OpenBanner(banner); }).AddTo(*this);
}

// Reduces a collection to whether it has entries. Repeated results are dropped: growing from 2 to
// 3 entries emits nothing, going from 1 to 0 emits false.
static Stream<bool> HasAny(const auto& collection) {
  return Stream(collection).Select([](auto& items) { return !items.empty(); }).DistinctUntilChanged();
}

void HomePresenter::BindBadges() {
  const auto& characters = GetDataStore<Model::Character::CharacterDataStore>();
  // One reason is enough to show the badge: (false, true, false) folds to true. CombineLatest
  // first emits when all three streams have a value, then again whenever one of them changes.
  CombineLatest(HasAny(characters.NewCharacterIds), HasAny(characters.EvolutionCapableAndEnoughItemsCharacterIds),
                HasAny(characters.LimitBreakCapableAndEnoughItemsCharacterIds)).Subscribe([this](auto& reasons) {
    view->characterBadgeView->Show(std::apply([](auto... any) { return (any || ...); }, reasons));
  }).AddTo(*this);
  HasAny(GetDataStore<Model::Still::StillDataStore>().NewStillIds).Subscribe([this](bool any) {
    view->stillBadgeView->Show(any);
  }).AddTo(*this);
  model->NoticeCount.Subscribe([this](int count) { view->newsBadgeView->Show(count != 0); }).AddTo(*this);
  model->MissionCount.Subscribe([this](int count) { view->missionBadgeView->Show(count); }).AddTo(*this);
  model->DeliveryItemCount.Subscribe([this](int count) { view->presentBadgeView->Show(count); }).AddTo(*this);
  // The rewards of a new VIP level are sent to the present box.
  GetDataStore<Model::UserDataStore>().VipLevel.Pairwise().Subscribe([this](const std::pair<int, int>& levels) {
    // The old level is excluded and the new one included: going from level 2 to 4 counts the
    // rewards of levels 3 and 4. If the level falls or stays the same, nothing matches.
    const auto isNew = [&](auto& reward) { return reward.VipLevel > levels.first && reward.VipLevel <= levels.second; };
    const auto count = std::ranges::count_if(MasterDataManager::Get<MasterData::VipRewards>(), isNew);
    // A local estimate that keeps the badge current without a request. The next home reply or the
    // result of the present box window replaces it.
    model->DeliveryItemCount.Set(*model->DeliveryItemCount + static_cast<int>(count));
  }).AddTo(*this);
  model->IsExcahngeShop.Subscribe([this](bool is) { view->shopBadgeView->Show(is); }).AddTo(*this);
}

// The first nine buttons change the scene. Presents and news open over the home screen instead,
// and their coroutines are started with Forget because a click handler can't await them.
void HomePresenter::BindButtons() {
  NavigateOnClick(*view->profileButton, SceneName::Profile);
  NavigateOnClick(*view->missionButton, SceneName::MissionTop);
  NavigateOnClick(*view->battleButton, SceneName::QuestTop);
  NavigateOnClick(*view->characterButton, SceneName::CharacterTop);
  NavigateOnClick(*view->deckButton, SceneName::NormalDeckEdit);
  NavigateOnClick(*view->stillButton, SceneName::StillTop);
  NavigateOnClick(*view->gachaButton, SceneName::GachaTop);
  NavigateOnClick(*view->vuvoButton, SceneName::Vuvo);
  NavigateOnClick(*view->shopButton, SceneName::Shop);
  view->presentBoxButton->OnClick().Subscribe([this] { OpenPresentBox().Forget(); }).AddTo(*this);
  view->newsButton->OnClick().Subscribe([this] {
    ShowNewsWebDialog(WebViewDetailConst::InfoNews()).Forget();
    // Runs as soon as the dialog has been requested, not when it is closed. Only the badge
    // changes; NoticeCount keeps its value.
    view->newsBadgeView->Hide();
  }).AddTo(*this);
}

// The window's result becomes the new present count, and the subscription in BindBadges passes it
// on to the badge.
Task<> HomePresenter::OpenPresentBox() { model->DeliveryItemCount.Set(co_await PresentBoxWindowPresenter::OpenWindow()); }

// A web view banner carries its page in Webview and opens as a dialog here. For other banners,
// SceneNumber and ReferenceId together name the destination; with EventTop, the reference is the
// id of an event schedule.
void HomePresenter::OpenBanner(const Models::HomeBanner& banner) {
  if (banner.SceneNumber == MasterConst::SceneNumber::WebView)
    return WebViewDialog::Show(Text("WEBVIEW_TITLE_NOTICE"), banner.Webview).Forget();
  ChangeSceneFromNumber(MasterConst::SceneNumber(banner.SceneNumber), banner.ReferenceId).Forget();
}

// Loads the event schedules if a banner links to an event that the data store doesn't contain yet.
Task<> HomePresenter::CheckAndRequestEventData() {
  // Only banners for EventTop can be unknown: one with reference 7 is, if no stored schedule has
  // Id 7. The lambda refers to the stored list itself, so it is used before the request that may
  // replace that list.
  const auto isUnknown = [&schedules = *GetDataStore<Model::EventQuestDataStore>().EventQuestSchedules](auto& banner) {
    return banner.SceneNumber == MasterConst::SceneNumber::EventTop &&
           std::ranges::find(schedules, banner.ReferenceId, &Models::EventQuestSchedule::Id) == schedules.end();
  };
  // One request is enough however many banners are unknown, because it fetches the schedules
  // together.
  if (std::ranges::any_of(*model->HomeBanners, isUnknown)) co_await model->GetEventQuestSchedules();
}

// Reads only the data stores. The PvP flag comes from the home reply and the schedules possibly
// from CheckAndRequestEventData, so Enter calls this after both.
bool HomePresenter::IsShowBattleBadge() {
  return GetDataStore<Model::HomeDataStore>().IsReceivePvpReward || GetDataStore<Model::QuestDataStore>().GetHasNewEpisode() ||
         GetDataStore<Model::EventQuestDataStore>().IsNewEventSchedule();
}

// Title of the latest chapter that the player has reached.
static std::string LatestChapterTitle() {
  // Chapter 1 is the fallback for a player without visible episodes.
  int chapterId = 1;
  const auto& progress = *GetDataStore<Model::QuestDataStore>().Episodes;
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>()) {
    const auto* own = progress.Find(episode.Id);
    // An episode counts as reached if the player has a record of it that isn't hidden. Taking the
    // maximum makes the order of the table irrelevant: visible episodes in chapters 2, 5 and 3
    // give 5.
    if (own && own->State != AppConst::EpisodeState::Hide) chapterId = std::max(chapterId, episode.QuestChapterId);
  }
  // The result is dereferenced directly, so the master data must contain chapter 1 and each
  // chapter that an episode refers to.
  const auto chapter = MasterDataManager::Get<MasterData::QuestChapters>().ListByKey(chapterId);
  return TextManager::Format("HOME_CHAPTER", chapter->No, chapter->Name);
}

// ---------------------------------------------------------------- entering the screen

// Returns true at the tutorial step that leads from here to the first deck. No other tutorial step should reach this screen.
bool HomePresenter::IsTutorial() {
  const auto& user = GetDataStore<Model::UserDataStore>();
  if (*user.TutorialState != AppConst::TutorialState::Running) return false;
  if (*user.TutorialId == MasterConst::TutorialId::FinishGacha) return true;
  // A running tutorial at another step is logged and then treated like no tutorial, so the header
  // stays visible and the dialogs of OnEntered still run.
  LogError(Format("不正なチュートリアルIDです。 チュートリアルの導線を確認してください。 id={0}", static_cast<int>(*user.TutorialId)));
  return false;
}

Task<> HomePresenter::Enter() {
  // Clearing the history goes together with the NoBack header below: from here there is no earlier
  // screen to return to.
  HeaderHistory::Instance()->DeleteAll();
  Events::Execute<IHeader>([](IHeader& header) {
    header.SetType(HeaderType::NoBack);
    if (IsTutorial()) header.HideHeader();
    else header.ShowHeader();
  });
  // Has to come first, since it fills the banners that CheckAndRequestEventData looks through.
  co_await model->RequestHomeApi();
  // The returned bool is dropped: without a reply the shop data stays as it was and entering goes
  // on.
  co_await model->GetShopList();
  co_await CheckAndRequestEventData();
  view->battleBadgeView->Show(IsShowBattleBadge());
  view->chapterText->text = LatestChapterTitle();
  // Uses the same condition as the header above, so the pointer to the deck button appears exactly
  // when the header is hidden.
  view->tutorialRoot->SetActive(IsTutorial());
}

Task<> HomePresenter::OnEntered() {
  // Tied to the scope and not to the last step, so the block handler is reset on each way out,
  // including the early returns below.
  const Subscription unblock([] { HeaderHistory::Instance()->ResetBlockHandler(); });
  // No dialog opens during the tutorial, which leaves the deck button free to be pressed.
  if (IsTutorial()) co_return;
  // The order matters: the login bonus request can move LoginAt to a new day, and both the offers
  // and the news compare their read dates with it.
  for (const auto step : {&HomePresenter::ShowFirstVisit, &HomePresenter::ShowLoginBonus, &HomePresenter::ShowOfferWalls,
                          &HomePresenter::ShowNews}) {
    // Checked again before each step, because the previous one may have changed the scene, for
    // example through a followed offer.
    if (GameManager::GetCurrentSceneName() != SceneName::Home) co_return;  // the player is already leaving
    try {
      co_await (this->*step)();
    } catch (const std::exception&) {  // a failed step doesn't prevent the next one
      LogException(std::current_exception());
    }
  }
}

// Requests the login bonuses and shows their boards: first those with only today's reward, then those with a whole week.
Task<> HomePresenter::ShowLoginBonus() {
  co_await model->RequestGetLoginBonusApi();
  // Refers to the reply kept in the data store, not to the result of the request above. Boards
  // left over from a visit that the player cut short are therefore shown now, even if today's
  // request was skipped.
  auto& reply = GetDataStore<Model::HomeDataStore>().UnseenLoginBonus;
  if (!reply || GameManager::GetCurrentSceneName() != SceneName::Home) co_return;
  std::vector<Subscription> imageLoads;  // preloads the images of all boards, and keeps them until the last is closed
  for (auto& bonus : reply->LoginBonuses) imageLoads.push_back(LoginBonusLoader::PreLoadLoginBonusImage(bonus.Image));
  // Goes through the player's bonuses once per view type, which puts the day boards before the
  // week boards whatever the order of the reply.
  for (const auto viewType : {MasterConst::LoginBonusViewType::Day, MasterConst::LoginBonusViewType::Week}) {
    for (auto& own : reply->UserLoginBonuses) {
      const auto bonus = std::ranges::find(reply->LoginBonuses, own.LoginBonusId, &Models::LoginBonus::Id);
      if (bonus == reply->LoginBonuses.end() || bonus->ViewType != viewType) continue;
      std::vector<LoginBonusItem> items;
      // The reply lists the items of all bonuses together. copy_if keeps their order, and the
      // board depends on it: it takes the item for day 1 from index 0.
      std::ranges::copy_if(reply->LoginBonusItems, std::back_inserter(items), [&](auto& item) { return item.SetId == bonus->Id; });
      const Ref<LoginBonusPresenter> board = viewType == MasterConst::LoginBonusViewType::Day
                                                 ? Ref<LoginBonusPresenter>(Events::GetReference<LoginBonusDayPresenter>())
                                                 : Ref<LoginBonusPresenter>(Events::GetReference<LoginBonusWeekPresenter>());
      try {
        // Throws if LoginCount has no matching item. The handler below confines that to this one
        // board.
        co_await board->Show(bonus->Image, own.LoginCount, std::move(items));
      } catch (const std::exception&) {  // the other boards are still shown
        LogException(std::current_exception());
      }
    }
  }
  // Cleared only after the last board, so that leaving earlier keeps the bonuses for the next
  // visit.
  reply.reset();
}

// An event offer links to the event itself. ChangeSceneFromNumber would take its id for that of an episode.
static Task<bool> OpenOffer(Models::OfferWall offer) {
  // The result tells ShowOfferWalls whether the player is leaving. On false it closes the dialog
  // and goes on to the next offer.
  if (offer.CategoryId != AppConst::OfferWallCategory::Event)
    co_return co_await ChangeSceneFromNumber(MasterConst::SceneNumber(offer.SceneNumber), offer.LinkId);
  GameManager::ChangeScene(SceneName::EventOverview, EventOverviewArguments{offer.LinkId, true});
  co_return true;
}

Task<> HomePresenter::ShowOfferWalls() {
  const DateTime loginAt = *GetDataStore<Model::UserDataStore>().LoginAt;
  // Iterates over a filtered copy, so adding ids to AlreadyReadOfferWallIds inside the loop
  // doesn't disturb it.
  for (const auto& offer : model->GetShowOfferWalls()) {
    if (OfferWallUtility::LoadReadDate(offer.Id) == loginAt.Date()) continue;
    const auto dialog = co_await CustomDialog<OfferWallDialogView>::Open(offer);
    // FirstOf gives the index of the task that ended first: 0 for the close button, 1 for the
    // button that follows the offer.
    const bool isFollowed = co_await FirstOf(dialog->OnClickCloseButton().First(), dialog->OnClickChangeSceneButton().First()) == 1;
    // Both marks are set before the offer is opened, because a successful scene change returns
    // from here. The list feeds GetShowOfferWalls, the saved date the check at the top of the
    // loop.
    GetDataStore<Model::HomeDataStore>().AlreadyReadOfferWallIds.push_back(offer.Id);
    OfferWallUtility::SaveReadDate(offer.Id, loginAt);
    // After a scene change the remaining offers stay unmarked, so a later visit can still show
    // them.
    if (isFollowed && co_await OpenOffer(offer)) co_return;
    co_await dialog->Close();
  }
}

static Task<> ShowNewsWebDialog(std::string path) {
  auto& news = GetDataStore<Model::NewsHideTodayDataStore>();
  // The stored flag alone isn't enough: if it was set yesterday, the dialog opens with the toggle
  // off.
  const bool isHidden = *news.IsHideToday && *news.HideDate == DateTime::Today();
  const auto dialog = co_await CustomDialog<NewsWebDialogView>::Open({.Title = Text("WEBVIEW_TITLE_NOTICE"),
                                                                      .Url = UrlUtility::Combine(AssetCatalogUtility::RuntimeUrl, path),
                                                                      .IsActiveBackAndNextButton = true,
                                                                      .IsHideToday = isHidden});
  // Also set when the news were opened with the button, which ShowNews then counts as the opening
  // after the game start.
  news.OpenStartUpOnce = true;
  // Each change of the toggle is stored at once, so nothing is left to save on closing.
  const Subscription choice = dialog->OnChangeIsHideTodayToggle().Subscribe([&news](bool isHidden) { news.SetIsHideToday(isHidden); });
  co_await dialog->OnClickClose().First();
  Model::NewsHideTodayDataStore::SaveReadDate(*GetDataStore<Model::UserDataStore>().LoginAt);
  co_await dialog->Close();
}

// Opens the news automatically: once after the game starts and once a day, unless the player has hidden them for today.
Task<> HomePresenter::ShowNews() {
  const auto& news = GetDataStore<Model::NewsHideTodayDataStore>();
  const DateTime today = GetDataStore<Model::UserDataStore>().LoginAt->Date();
  if (*news.IsHideToday && news.HideDate->Date() == today) co_return;
  // Both conditions are needed to stay closed. News last read on the 4th open again at a login on
  // the 5th, even if they were already opened since the game started.
  if (news.OpenStartUpOnce && Model::NewsHideTodayDataStore::LoadReadDate() == today) co_return;
  co_await ShowNewsWebDialog(WebViewDetailConst::InfoIndex());
}

// Home screen, the hub of the game. Back navigation ends here.
class HomeScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, HomeScene);
};

}  // namespace Velnor
