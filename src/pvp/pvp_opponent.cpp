/*
 * Lets the player choose an opponent and starts the match. The model keeps the opponents, the
 * selected id and the data from the previous screen in one State; the presenter changes it and
 * then calls Show, which redraws the list and keeps State for a return to this screen. A start
 * goes through the price dialog and the checks of ticket time and boost season before the request
 * is sent. If the server answers that the opponent's ranking has changed, the list is loaded again
 * and no match starts.
 */
#include "pvp/pvp_opponent.h"

#include "calls/network_model_base.h"
#include "common/constants/player.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/presented_scene.h"
#include "datastore/api_access_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/reward_dialogs.h"
#include "framework/infinite_scroll_view.h"
#include "home/profile.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/master_utility.h"
#include "masterdata/tables/boost_stills.h"
#include "masterdata/tables/characters.h"
#include "media/sound_manager.h"
#include "net/result_codes.h"
#include "pvp/pvp_battle.h"
#include "pvp/pvp_parts.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::PvpDataStore;
using Models::PvpRanking;

class PvpOpponentModel : public NetworkModelBase {
 public:
  PvpOpponentArguments State;  // restored when the player returns to this screen
  LAYOUT_OF(NetworkModelBase, PvpOpponentModel);

  // The pointer leads into OpponentList, so it is valid until the list is replaced. Null if the
  // selected id isn't in the list, as after a new search, which resets it to 0.
  const PvpRanking* Selected() const {
    const auto found = std::ranges::find(State.OpponentList, State.SelectRankingId, &PvpRanking::Id);
    return found == State.OpponentList.end() ? nullptr : &*found;
  }
  std::string GetErrorMessage() const;  // reason why no match can start; empty: a match can start
  // True once the server's time has reached the update time in the snapshot. The ticket data is
  // then outdated, and ConfirmStartBattle sends the player back.
  bool IsUpdateTicket() const { return State.UserPvpData.NextTicketUpdatedAt <= Model::ServerNow(); }
  bool IsWithinBoostStill() const;  // despite its name: true if the boost season has changed since the PvP top screen
  Task<bool> RequestPvpGetOpponent();
  Task<ApiReply<Models::SavePvpResponse>> RequestSavePvp();

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

// Tickets are checked first, so without any ticket the selection doesn't matter. Show uses the
// result to gray out the battle button, and the button's handler to tell the player the reason.
std::string PvpOpponentModel::GetErrorMessage() const {
  const auto& store = GetDataStore<PvpDataStore>();
  if (*store.FreeTicketCount <= 0 && *store.PaidTicketCount <= 0) return Text("PVP_OPPONENT_NOT_HAVE_TICKET");
  return Selected() ? "" : Text("PVP_OPPONENT_UNSELECTED");
}

bool PvpOpponentModel::IsWithinBoostStill() const {
  // 0 stands for no season on both sides. If season 7 is running and 7 is held, the result is
  // false; with 6 or none held it is true, as it is when the held season has ended and none
  // follows. If periods overlap, the first matching row counts.
  int current = 0;
  for (auto& row : MasterDataManager::Get<MasterData::BoostStills>())
    if (!current && MasterUtility::WithinPeriod(Model::ServerNow(), row.StartAt, row.EndAt)) current = row.Id;
  const auto& held = State.UserPvpBoostStillData.BoostStill;
  return current != (held ? held->Id : 0);
}

Task<bool> PvpOpponentModel::RequestPvpGetOpponent() {
  // This way out leaves the old list and selection untouched.
  if (co_await CheckChangeDate(SceneName::Home)) co_return false;
  const auto reply = co_await CallApi(Server::Pvp::PvpGetOpponentPost, false);
  // Cleared before the reply is checked, so a failed request leaves an empty list and no selection
  // that could still be sent.
  State.SelectRankingId = 0;
  State.OpponentList.clear();
  if (!reply) co_return false;
  State.OpponentList = reply->OpponentPvpRankings;
  std::ranges::sort(State.OpponentList, {}, &PvpRanking::Rank);
  co_return true;
}

Task<ApiReply<Models::SavePvpResponse>> PvpOpponentModel::RequestSavePvp() {
  // The empty reply counts as a failure for the caller, so no match starts.
  if (co_await CheckChangeDate(SceneName::Home)) co_return {};
  co_return co_await CallApi(Models::SavePvpRequest{State.SelectRankingId, *GetDataStore<PvpDataStore>().Price},
                             Server::Pvp::PvpSavePvpPost);
}

// If the selected opponent's ranking has changed, only notifies the player.
Task<PvpOpponentModel::Checked> PvpOpponentModel::CheckResponse(Server::ApiResponse<> response) {
  // Just this one result code is handled here; the others go to the base class. The code stays
  // visible to the caller: RequestSavePvpAndStartBattle uses it to load the list again.
  if (response.ResultCode != Server::AppResultCode::PvpOpponentUpdated)
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  co_await CommonDialog::ShowNoticeDialog(Text("COMMON_BUTTON_CONFIRM"), Text("PVP_ERROR_MATCH"));
  co_return Checked(ReactionType::None, false);
}

// ---------------------------------------------------------------- opponent list

struct PvpOpponentScrollItemData {
  PvpRanking PvpRankingData;
  bool Select = false;
};

// Row of an opponent, highlighted if selected.
class PvpOpponentScrollItemView : public TypedViewBase<PvpOpponentScrollItemData> {
 public:
  Ref<Image> profileIcon, powerIcon;
  Ref<VelnorButton> informationButton;
  Ref<Object> selectFrame;
  Ref<Label> nameText, placeText, battlePower, winRateText;
  LAYOUT_OF(ViewBase, PvpOpponentScrollItemView, profileIcon, powerIcon, informationButton, selectFrame, nameText, placeText, battlePower,
            winRateText);

  // The list reuses its rows while scrolling, so everything that depends on the opponent or the
  // selection is set for both cases, including the gray of an unselected row.
  void Refresh(const PvpOpponentScrollItemData& next) override {
    data = next.PvpRankingData;
    nameText->text = data.Nickname;
    placeText->text = TextManager::Format("PVP_OPPONENT_PLACE", data.Rank, data.Level);
    battlePower->text = TextManager::Format("COMMON_SET_COMMA", data.BattlePower);
    winRateText->text = TextManager::Format("PVP_OPPONENT_WIN_RATE", data.WinRate.value_or(0));
    // Kept in a member, so that the load for the row's next opponent replaces this one.
    imageLoad = ProfileIconLoader::LoadProfileIcon(data.ProfileIconReferenceId, data.ProfileIconCategoryId, *profileIcon);
    selectFrame->SetActive(next.Select);
    const Color lit(0.616f, 0.91f, 0.878f), gray(0.545f, 0.565f, 0.659f);
    powerIcon->color = next.Select ? lit : gray;
    informationButton->object->Find("icon")->Get<Image>()->color = next.Select ? Color() : gray;
  }
  const PvpRanking& Shown() const { return data; }

 private:
  PvpRanking data;
  Subscription imageLoad;
};

// List with a slanted edge: the width of a row depends on its height on the screen.
class PvpOpponentGridScrollView : public InfiniteScrollView {
 public:
  Vec2 widths;  // of rows at the upper and at the lower edge of the list
  LAYOUT_OF(InfiniteScrollView, PvpOpponentGridScrollView, widths);

  void OnLateFrame() override {
    InfiniteScrollView::OnLateFrame();
    // Adding the scroll offset turns a row's place in the content into its place in the visible
    // list. In a list 1000 high, a row at y = -700 with a scroll of 200 has a depth of 0.5, so its
    // width is halfway between widths.x and widths.y. This changes with scrolling and is therefore
    // computed per frame.
    const float scrolled = object->Get<ScrollArea>()->content->transform.position.y;
    for (auto& row : Items()) {
      const float depth = -(row->transform.position.y + scrolled) / object->Size().y;
      row->SetSize({Lerp(widths.x, widths.y, depth), row->Size().y});
    }
  }
};

class PvpOpponentView : public ViewBase {
 public:
  Ref<PvpOpponentGridScrollView> scrollView;
  Ref<VelnorButton> updateButton, battleButton;
  Ref<PvpStandingView> detailView;
  std::vector<Ref<RewardIconView>> rewardIconList;
  std::vector<Ref<Label>> itemCountTextList;
  LAYOUT_OF(ViewBase, PvpOpponentView, scrollView, updateButton, battleButton, detailView, rewardIconList, itemCountTextList,
            updateButtonText, nothingTextObject, rival, rivalImage, rivalNameText, rivalPlaceText, price, priceText);

  void SetUserPvpData(const PvpData& data);
  void RefreshList(const std::vector<PvpRanking>& opponents, const PvpRanking* selected, bool canStart);
  void SetPrice(int crystals) {  // 0: the next match is free
    price->SetActive(crystals > 0);
    priceText->text = TextManager::Format("COMMON_SET_COMMA", crystals);
  }
  Task<> WaitForUpdate();  // blocks the next search for ten seconds

 private:
  void ShowRival(const PvpRanking* selected);

  Ref<Label> updateButtonText, rivalNameText, rivalPlaceText, priceText;
  Ref<Object> nothingTextObject, rival, price;
  Ref<Image> rivalImage;
  Subscription imageLoad;
  int shownRival = 0;
};

void PvpOpponentView::SetUserPvpData(const PvpData& data) {
  detailView->SetData(data);
  const auto rewards = PvpRankRewardsExtensions::FindRecordFromRank(data.PvpRank);
  // Icons beyond the number of rewards are hidden, and rewards beyond the number of icons aren't
  // shown. Both lists are read with the same index, so itemCountTextList needs a label for each
  // icon.
  for (std::size_t i = 0; i < rewardIconList.size(); ++i) {
    rewardIconList[i]->object->SetActive(i < rewards.size());
    itemCountTextList[i]->object->SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    itemCountTextList[i]->text = TextManager::Format("COMMON_COUNT", rewards[i]->ItemCount);
    const CommonItem reward = ToItem(*rewards[i]);
    rewardIconList[i]->Refresh(reward, false);
    // The handler outlives the loop, so it captures a copy of reward. Calling this method again
    // would add further handlers; Enter calls it once.
    rewardIconList[i]->object->Get<Button>()->OnLongPress().Subscribe([=] { RewardDialogs::ShowDetails(reward).Forget(); }).AddTo(*this);
  }
}

// selected must be null or point into opponents: the highlighted row is recognized by its address,
// and its index for scrolling comes from pointer subtraction. Without a selection the list scrolls
// to the top.
void PvpOpponentView::RefreshList(const std::vector<PvpRanking>& opponents, const PvpRanking* selected, bool canStart) {
  nothingTextObject->SetActive(opponents.empty());
  std::vector<PvpOpponentScrollItemData> rows;
  for (auto& one : opponents) rows.push_back({one, selected == &one});
  scrollView->Refresh(std::move(rows));
  scrollView->ScrollTo(selected ? static_cast<int>(selected - opponents.data()) : 0);
  // The grayed-out button still has to report clicks, because its handler then shows why no match
  // can start.
  battleButton->SetGrayout(!canStart);
  ShowRival(selected);
}

// Shows the selected opponent, with an entrance animation.
void PvpOpponentView::ShowRival(const PvpRanking* selected) {
  for (const auto& one : {rival, rivalNameText->object, rivalPlaceText->object}) one->SetActive(selected != nullptr);
  // Refreshing with the same opponent neither loads the picture again nor repeats the animation.
  // Without a selection the exchange isn't reached and shownRival keeps its value; choosing that
  // opponent again then simply shows the objects as they were last filled.
  if (!selected || selected->Id == std::exchange(shownRival, selected->Id)) return;
  rivalNameText->text = selected->Nickname;
  rivalPlaceText->text = TextManager::Format("PVP_OPPONENT_PLACE", selected->Rank, selected->Level);
  // The reference id is looked up as a character id, which makes sense just for this category. For
  // other icons, or a character without a master row, the image is hidden.
  const bool isCharacter = selected->ProfileIconCategoryId == AppConst::ProfileIconCategories::Character;
  const auto one = MasterDataManager::Get<MasterData::Characters>().ListByKey(selected->ProfileIconReferenceId);
  rivalImage->object->SetActive(isCharacter && one);
  if (isCharacter && one) imageLoad = CharacterCardLoader::LoadCharacterCardImage(IconLoader::InPose(one->IconName, "rival"), *rivalImage);
  rival->Get<UIDirection>()->Play().Forget();
}

Task<> PvpOpponentView::WaitForUpdate() {
  constexpr int WaitUnselectableTime = 10;
  // The grayout is the lock itself: UpdateOpponents refuses a search while it is set. The label
  // counts from 10 down to 1, a second for each number, before the button is released.
  updateButton->SetGrayout(true);
  for (int left = WaitUnselectableTime; left > 0; --left) {
    updateButtonText->text = TextManager::Format("DATE_LIMIT_SECONDS", left);
    co_await Delay(1);
  }
  updateButtonText->text = Text("PVP_OPPONENT_UPDATE_BUTTON");
  updateButton->SetGrayout(false);
}

class PvpOpponentPresenter : public ScreenPresenter {
 public:
  Ref<PvpOpponentModel> model;
  Ref<PvpOpponentView> view;
  LAYOUT_OF(ScreenPresenter, PvpOpponentPresenter, model, view);

  Task<> Enter() override {
    auto arguments = GameManager::GetArguments<PvpOpponentArguments>();
    if (!arguments) throw ArgumentError("PvpOpponentScene Parameter None!");
    model->State = std::move(*arguments);
    model->SetSceneEnterDate();
    view->SetUserPvpData(model->State.UserPvpData);
    // A returning player keeps the list and selection from the arguments; a search is made just
    // for an empty list. If it fails, Show still runs and displays the empty list.
    if (model->State.OpponentList.empty()) co_await model->RequestPvpGetOpponent();
    Show();
  }

 protected:
  void Initialize() override;

 private:
  // Has to follow changes of State: without it the screen would show the old selection, and a
  // return to this screen would restore the older state.
  void Show() {
    view->RefreshList(model->State.OpponentList, model->Selected(), model->GetErrorMessage().empty());
    GameManager::KeepArguments(model->State);
  }
  void Select(int rankingId) {
    PlaySE(SEType::SeCmSet);
    model->State.SelectRankingId = rankingId;
    Show();
  }
  static void ShowProfile(const PvpRanking& one) {
    // A ranking without a user id belongs to an NPC and is identified by its own Id. With no
    // UserId and the Id 57, the profile screen gets 57 and IsNpc set.
    const int userId = one.UserId.value_or(0);
    GameManager::ChangeScene(SceneName::Profile, ProfileSceneArguments{.SelectUserId = userId ? userId : one.Id, .IsNpc = !userId});
  }
  Task<> UpdateOpponents();
  Task<> ConfirmStartBattle();
  static Task<> OpenDialogAndReturnScene(std::string key);
  Task<> RequestSavePvpAndStartBattle();

  bool isStarting = false;
};

void PvpOpponentPresenter::Initialize() {
  view->scrollView->OnClickItem<PvpOpponentScrollItemView>([this](auto& row) { Select(row.Shown().Id); });
  // Runs once per created row and not per opponent. Since rows are reused, the handler asks for
  // the opponent shown at the moment of the click.
  view->scrollView->OnInstantiateItem.Subscribe([](const Ref<Object>& cell) {
    const auto row = cell->Get<PvpOpponentScrollItemView>();
    row->informationButton->OnClick().Subscribe([=] { ShowProfile(row->Shown()); }).AddTo(*row);
  }).AddTo(*this);
  view->updateButton->OnClick().Subscribe([this] { UpdateOpponents().Forget(); }).AddTo(*this);
  view->battleButton->OnClick().Subscribe([this] {
    const std::string why = model->GetErrorMessage();
    PlaySE(why.empty() ? SEType::SeOkStrong : SEType::SeNg);
    if (why.empty()) ConfirmStartBattle().Forget();
    else OverLayText::Show(why);
  }).AddTo(*this);
  auto& store = GetDataStore<PvpDataStore>();
  // The price depends on three values, so a change of any of them computes it again. With a Price
  // of 50, one free ticket gives 0, no free and three paid tickets give 50, and no ticket at all
  // gives 0.
  const auto showPrice = [this, &store](int) {
    view->SetPrice(*store.FreeTicketCount > 0 || *store.PaidTicketCount <= 0 ? 0 : *store.Price);
  };
  store.Price.Subscribe(showPrice).AddTo(*this);
  store.FreeTicketCount.Subscribe(showPrice).AddTo(*this);
  store.PaidTicketCount.Subscribe(showPrice).AddTo(*this);
}

Task<> PvpOpponentPresenter::UpdateOpponents() {
  if (view->updateButton->IsGrayout()) co_return OverLayText::Show(Text("PVP_OPPONENT_UPDATE_ERROR"));
  // Started before the request and not awaited, so the ten seconds count from the click and run on
  // during the search.
  view->WaitForUpdate().Forget();
  co_await model->RequestPvpGetOpponent();
  Show();
}

Task<> PvpOpponentPresenter::ConfirmStartBattle() {
  // A second click while a dialog or the request is pending ends here. The object below must be
  // created after this test; otherwise the refused call would reset the flag of the running one.
  // It resets the flag on each way out, including exceptions.
  if (std::exchange(isStarting, true)) co_return;
  const Subscription end([this] { isStarting = false; });
  const auto& store = GetDataStore<PvpDataStore>();
  // A free ticket or a price of 0 needs no confirmation. Declining ends the start before anything
  // is sent.
  if (*store.FreeTicketCount <= 0 && *store.Price > 0 &&
      !co_await ConfirmPurchase({.Type = PurchaseDialogType::ConsumeRuby,
                                 .CostValue = *store.Price,
                                 .TitleText = Text("PVP_OPPONENT_CONFIRM_USE_COST_TITLE"),
                                 .WariningText = Text("PVP_OPPONENT_CONFIRM_USE_COST_MESSAGE")}))
    co_return;
  // Both checks come after the purchase dialog, because the ticket time or the season can run out
  // while it is open.
  if (model->IsUpdateTicket()) co_return co_await OpenDialogAndReturnScene("PVP_TICKET_UPDATE_TIME");
  if (model->IsWithinBoostStill()) co_return co_await OpenDialogAndReturnScene("PVP_BOOSTSTILL_EXPERIOD");
  co_await RequestSavePvpAndStartBattle();
}

// Expects two texts per key, ending in _TITLE and _MESSAGE. The key is taken by value, since the
// coroutine still needs it after it has been suspended.
Task<> PvpOpponentPresenter::OpenDialogAndReturnScene(std::string key) {
  co_await CommonDialog::ShowErrorDialog(Text(key + "_TITLE"), Text(key + "_MESSAGE"));
  // ReturnMethod can be empty; the player then stays on this screen.
  if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
}

Task<> PvpOpponentPresenter::RequestSavePvpAndStartBattle() {
  // Read before the request, because UpdateUser below applies the user data from after the match.
  // UserPvpData is likewise still the snapshot from before it, so the result screen can compare
  // both states.
  const int beforeExp = *GetDataStore<Model::UserDataStore>().Exp;
  const auto reply = co_await model->RequestSavePvp();
  if (reply) {
    model->UpdateUser(reply->User);
    GetDataStore<PvpDataStore>().UpdateUserPvp(reply->UserPvp);
    GameManager::ChangeScene(SceneName::PvpBattle, PvpBattleArguments{*reply.Data, model->State.UserPvpData, beforeExp});
  } else if (reply.ResultCode == Server::AppResultCode::PvpOpponentUpdated) {
    // CheckResponse has already notified the player. The new list comes without a selection, so an
    // opponent has to be chosen again before another start.
    co_await model->RequestPvpGetOpponent();
    Show();
  }
}

// Selection of an opponent for a match.
class PvpOpponentScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, PvpOpponentScene);
};

}  // namespace Velnor
