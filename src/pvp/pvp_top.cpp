/*
 * Runs the PvP start screen: the model requests the player's PvP data and keeps it, the view
 * displays it, and the presenter connects the buttons with windows and further requests. Enter
 * loads the data and fills the view; OnEntered then shows the tutorial and, if it is due, draws
 * the season's boost. Requests change the model but not the view, which follows when Show is
 * called. This lets the draw's animation run before the new boost appears. A saved flag carries an
 * unseen draw result over to the next visit.
 */
#include "common/constants/shop.h"
#include "common/scene_number.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/home_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/reward_dialogs.h"
#include "framework/files/save_utility.h"
#include "media/sound_manager.h"
#include "pvp/pvp_opponent.h"
#include "pvp/pvp_parts.h"
#include "pvp/pvp_windows.h"
#include "shop/shop.h"
#include "ui/icon_loader.h"

namespace Velnor {

using Model::GetDataStore;

class PvpTopModel : public NetworkModelBase {
 public:
  PvpData Data;
  PvpBoostStillData BoostStillData;
  bool IsActiveRewardBadge = false;
  LAYOUT_OF(NetworkModelBase, PvpTopModel);

  Task<bool> RequestPvpGetPvp();
  bool IsDrawBoostStill = false;  // this season's boost hasn't been drawn for the player yet, see PvpBoostStillData
  Task<bool> RequestPvpDrawBoostStill();
  Task<std::optional<std::vector<CommonItem>>> RequestPvpGetReward();
  auto RequestPvpGetRanking() { return CallApi(Server::Pvp::PvpGetPvpRankingPost); }
  auto RequestPvpGetHistory() { return CallApi(Server::Pvp::PvpGetPvpMatchHistoryPost); }

 private:
  // Writes the flag to the home data store as well, so that both places agree on whether a reward
  // is waiting.
  void SetRewardBadgeFlg(bool isReceivePvpReward) {
    IsActiveRewardBadge = GetDataStore<Model::HomeDataStore>().IsReceivePvpReward = isReceivePvpReward;
  }
};

// Returns false if the request failed, which makes Enter leave the screen. The badge is switched
// off in that case.
Task<bool> PvpTopModel::RequestPvpGetPvp() {
  const auto reply = co_await CallApi(Server::Pvp::PvpGetPvpPost);
  if (!reply) {
    SetRewardBadgeFlg(false);
    co_return false;
  }
  GetDataStore<Model::PvpDataStore>().UpdateUserPvp(reply->UserPvp);
  // If the reply has no UserPvp, Data keeps its previous content.
  if (reply->UserPvp) Data = PvpData(*reply->UserPvp, reply->PvpRanking, reply->UserCharacterIds, reply->TotalBattlePower);
  BoostStillData = PvpBoostStillData(reply->BoostStill, reply->UserBoostStill);
  SetRewardBadgeFlg(reply->IsReceivePvpReward);
  IsDrawBoostStill = reply->IsDrawBoostStill;
  co_return true;
}

// True means that the server accepted the draw, not that the stills are available: the caller
// still has to check IsDrawn. No request is sent if CheckChangeDate returns true.
Task<bool> PvpTopModel::RequestPvpDrawBoostStill() {
  if (co_await CheckChangeDate(SceneName::Home)) co_return false;
  // Season 0 is sent when the model has no boost still data.
  const int season = BoostStillData.BoostStill ? BoostStillData.BoostStill->Id : 0;
  const auto reply = co_await CallApi(Models::DrawBoostStillRequest{season}, Server::Pvp::PvpDrawBoostStillPost);
  if (!reply) co_return false;
  UpdateUser(reply->User);
  if (reply->UserBoostStill) BoostStillData.SetUserBoostStill(reply->UserBoostStill);
  Data.SetBattlePower(reply->TotalBattlePower);
  co_return true;
}

// An empty optional means that the request failed, as opposed to a success with an empty list of
// items.
Task<std::optional<std::vector<CommonItem>>> PvpTopModel::RequestPvpGetReward() {
  const auto reply = co_await CallApi(Server::Pvp::PvpReceivePvpRewardPost);
  if (!reply) co_return {};
  UpdateHoldings(*reply.Data);
  // The next reward time is moved on from its previous value, not from the present moment: Monday
  // 4:00 becomes Tuesday 4:00, even if the reward is collected on Monday evening.
  Data.NextRewardUpdatedAt = Data.NextRewardUpdatedAt.AddDays(1);
  SetRewardBadgeFlg(false);
  co_return reply->RewardItems;
}

// Panel that is one large button. Taps on its icons, which are buttons themselves, do the same.
template <class Icon>
class PvpTopPanelView : public ViewBase {
 public:
  std::vector<Ref<Icon>> icons;
  LAYOUT_FIELDS(ViewBase, icons)

  void OnTap(std::function<void()> open) {
    Panel().OnClick().Subscribe(open).AddTo(*this);
    // OnShortClick leaves the long press to the icon's own handler, which opens the details.
    for (auto& icon : icons) icon->object->template Get<Button>()->OnShortClick().Subscribe(open).AddTo(*this);
  }

 protected:
  Button& Panel() { return *object->Get<Button>(); }
};

class PvpTopBattleMemberView : public PvpTopPanelView<PvpBattleMemberIconView> {
 public:
  LAYOUT_OF(PvpTopPanelView, PvpTopBattleMemberView, memberCountText);
  void SetData(const std::vector<Model::Character::CharacterData>& members);

 private:
  Ref<Label> memberCountText;
};

// The number of icons is fixed by the layout, and icons without a member are hidden. The count
// shows the size of the whole team, even if it exceeds the number of icons. An empty team also
// disables the panel, so the team dialog can't be opened.
void PvpTopBattleMemberView::SetData(const std::vector<Model::Character::CharacterData>& members) {
  memberCountText->text = TextManager::Format("PVP_MEMBER_COUNT", members.size());
  for (std::size_t i = 0; i < icons.size(); ++i) {
    icons[i]->object->SetActive(i < members.size());
    if (i < members.size()) icons[i]->SetData(members[i]);
  }
  Panel().SetInteractable(!members.empty());
}

class PvpTopBoostStillView : public PvpTopPanelView<PvpBoostStillIconView> {
 public:
  LAYOUT_OF(PvpTopPanelView, PvpTopBoostStillView, effectIcon, effectValueText, boostStillObj, boostStillNoneObj);
  void SetData(const PvpBoostStillData& data);

 private:
  Ref<Image> effectIcon;
  Ref<Label> effectValueText;
  Ref<Object> boostStillObj, boostStillNoneObj;
};

void PvpTopBoostStillView::SetData(const PvpBoostStillData& data) {
  boostStillObj->SetActive(data.IsDrawn());
  boostStillNoneObj->SetActive(!data.IsDrawn());
  Panel().SetInteractable(data.IsDrawn());
  // Before the draw there is no effect to show, so the effect and the stills are left untouched.
  if (!data.IsDrawn()) return;
  effectIcon->sprite = data.EffectImage();
  effectValueText->text = data.EffectValueText();
  // Stills must have at least as many entries as there are icons, because the index is not
  // checked.
  for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->SetData(data.Stills[i]);
}

class PvpTopView : public ViewBase {
 public:
  Ref<VelnorButton> shopButton, rewardButton, rankingButton, historyButton, opponentButton;
  Ref<PvpTopBattleMemberView> memberView;
  Ref<PvpTopBoostStillView> boostStillView;
  LAYOUT_OF(ViewBase, PvpTopView, shopButton, rewardButton, rankingButton, historyButton, opponentButton, memberView, boostStillView,
            rewardBadgeView, standing, nameText, pvpPointText, leaderImage);

  void SetRewardBadge(bool isShown) { rewardBadgeView->SetActive(isShown); }
  void SetData(const PvpData& data);

 private:
  Ref<Object> rewardBadgeView;
  Ref<PvpStandingView> standing;
  Ref<Label> nameText, pvpPointText;
  Ref<Image> leaderImage;
  // Holds the loading of the leader's image; the next SetData with a team replaces it.
  Subscription leader;
};

void PvpTopView::SetData(const PvpData& data) {
  standing->SetData(data);
  nameText->text = *GetDataStore<Model::UserDataStore>().Nickname;
  pvpPointText->text = TextManager::Format("COMMON_POINT", data.TotalPvpPoint);
  const auto& members = data.CharacterDatas;
  memberView->SetData(members);
  leaderImage->object->SetActive(!members.empty());
  // The first member of the team is the one pictured. The image is hidden when there is no team.
  if (!members.empty()) leader = CharacterWaistUpLoader::LoadCharacterWaistUpImage(members[0].Image, *leaderImage);
}

class PvpTopPresenter : public ScreenPresenter {
 public:
  Ref<PvpTopModel> model;
  Ref<PvpTopView> view;
  LAYOUT_OF(ScreenPresenter, PvpTopPresenter, model, view);

  Task<> Enter() override {
    model->SetSceneEnterDate();
    // Show is skipped after a failed request, so the view is never filled from a model without a
    // reply.
    if (!co_await model->RequestPvpGetPvp()) co_return ReturnToPreviousScreen();
    Show();
  }
  Task<> OnEntered() override { return EnterPvpTop(); }

 protected:
  void Initialize() override;

 private:
  // Copies the whole model to the view. Needed after each change to the model that the player
  // should see: on entering, after a draw and after receiving a reward.
  void Show() {
    view->SetData(model->Data);
    view->boostStillView->SetData(model->BoostStillData);
    view->SetRewardBadge(model->IsActiveRewardBadge);
  }
  // Saves whether the player has yet to see the result of a draw.
  static void RememberDraw(bool isDrawing) { VelnorSaveUtility::Save(StorageKey::PvpBoostStillDrawKey, isDrawing); }
  Task<> EnterPvpTop();
  Task<> ReqDrawBoostStillAndAnim();
  Task<> ShowBoostStillDialog();
  Task<> ShowRewardWindow();
  Task<> ShowRankingWindow();
  Task<> ShowHistoryWindow();
};

// The callbacks read the model when they run, so windows and the opponent screen get its current
// data, including a boost drawn in the meantime.
void PvpTopPresenter::Initialize() {
  view->memberView->OnTap([this] { ShowBattleMemberDialog(model->Data).Forget(); });
  view->boostStillView->OnTap([this] { ShowBoostStillDialog().Forget(); });
  view->rewardButton->OnClick().Subscribe([this] { ShowRewardWindow().Forget(); }).AddTo(*this);
  view->rankingButton->OnClick().Subscribe([this] { ShowRankingWindow().Forget(); }).AddTo(*this);
  view->historyButton->OnClick().Subscribe([this] { ShowHistoryWindow().Forget(); }).AddTo(*this);
  NavigateOnClick(*view->opponentButton, SceneName::PvpOpponent,
                  [this] { return PvpOpponentArguments{model->Data, model->BoostStillData}; });
  NavigateOnClick(*view->shopButton, SceneName::Shop, [] { return ShopArguments{.Category = AppConst::ShopCategory::Pvp}; });
}

// If the game was closed before the player saw the result of a draw, it is shown now.
Task<> PvpTopPresenter::EnterPvpTop() {
  co_await ShowFirstTutorial(MasterConst::SceneNumber::PvpTop);
  // A draw that is due comes first and sets the saved flag anew, so the notice below is for a draw
  // made on an earlier visit.
  if (model->IsDrawBoostStill) co_return co_await ReqDrawBoostStillAndAnim();
  const auto& drawn = model->BoostStillData;
  if (!drawn.IsDrawn() || !VelnorSaveUtility::LoadOrDefault(StorageKey::PvpBoostStillDrawKey, false)) co_return;
  co_await CommonDialog::ShowNoticeDialog(
      Text("PVP_BOOSTSTILL_NOTICE_EFFECT_DIALOG_TITLE"),
      TextManager::Format("PVP_BOOSTSTILL_NOTICE_EFFECT_DIALOG_MESSAGE", drawn.BoostStillEffectText(), drawn.DrawnText()));
  // Cleared after the dialog, so the notice comes again if the game is closed while it is open.
  RememberDraw(false);
}

// The flag is saved before the request. If the game is closed after the server has drawn but
// before the animation ends, the flag is still set and EnterPvpTop shows the result on the next
// visit.
Task<> PvpTopPresenter::ReqDrawBoostStillAndAnim() {
  RememberDraw(true);
  const bool isDrawn = co_await model->RequestPvpDrawBoostStill();
  if (isDrawn && !model->BoostStillData.IsDrawn()) co_return;  // the season's data isn't loaded yet; the next visit shows the result
  if (isDrawn) {
    co_await ShowBoostStillRoulette(model->BoostStillData);
    Show();  // the new boost appears only after the animation
  }
  // Reached after the animation, or after a failed request, when there is no result to show later.
  RememberDraw(false);
}

// The dialog returns true when a new draw is to be made, which then runs the same steps as the
// draw on entering.
Task<> PvpTopPresenter::ShowBoostStillDialog() {
  if (co_await ShowPvpBoostStill(model->BoostStillData)) co_await ReqDrawBoostStillAndAnim();
}

Task<> PvpTopPresenter::ShowRewardWindow() {
  // The window gets the badge state and returns true if the reward is to be collected.
  if (!co_await PvpRewardWindowScene::ShowWindow(model->Data, model->IsActiveRewardBadge)) co_return;
  const auto rewards = co_await model->RequestPvpGetReward();
  if (!rewards) co_return;
  // Updates the screen first, so the badge is already gone behind the reward dialog.
  Show();
  co_await RewardDialogs::ShowRewards(*rewards, Text("PVP_REWARD_SENT"));
}

Task<> PvpTopPresenter::ShowRankingWindow() {
  // The window opens only if the request succeeded. The reply lives until the window is closed, as
  // the coroutine keeps it during the wait.
  if (const auto reply = co_await model->RequestPvpGetRanking()) co_await PvpRankingWindowScene::ShowWindow(*reply.Data, model->Data);
}
Task<> PvpTopPresenter::ShowHistoryWindow() {
  if (const auto reply = co_await model->RequestPvpGetHistory()) co_await PvpHistoryWindowScene::ShowWindow(reply->PvpMatchHistories);
}

// PvP top screen: the player's standing, team and boost, with the way to opponents, ranking, history, rewards and shop.
class PvpTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, PvpTopScene);
};

}  // namespace Velnor
