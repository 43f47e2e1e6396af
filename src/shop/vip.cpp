/*
 * Runs the VIP screen: a page per level with its rewards and benefits, the progress in paid
 * crystals towards the next level, and the daily bonus. VipModel derives the contents from master
 * data and the user's stores and requests the bonus. VipPresenter subscribes to the level, the
 * crystal total and a check made each frame, and passes the results to VipView, which only
 * displays them. Pages start with level 1 while their indexes start with 0, so the page at index n
 * shows level n + 1; the code that opens a page depends on this.
 */
#include "calls/network_model_base.h"
#include "common/constants/vip.h"
#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/header.h"
#include "core/presented_scene.h"
#include "datastore/api_access_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "dialog/vip_dialogs.h"
#include "dialog/vip_effect_dialog.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "net/endpoints/shop.h"
#include "ui/gauge_bar.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::UserVipDataStore;

static int CurrentVipLevel() { return *GetDataStore<Model::UserDataStore>().VipLevel; }
static int VipLevelMax() { return Constants::GetInt("VIP_LEVEL_MAX"); }

// Row in a list of level rewards or daily bonuses.
struct ClassupReward {
  std::optional<CommonItem> Item;  // empty: the level has no bonus
  bool IsReceivedReward = false;
  int KeyOfLevel = 0;  // VIP level whose icon is shown, in the level's first row; 0: no icon
};

// Contents of one page, prepared by VipClasses(), so that VipSnapScrollItemView only has to
// display them.
struct VipClassData {
  int Level = 0;
  std::vector<ClassupReward> Rewards;
  std::string Benefits;  // one per line
};

// Apart from the bonus request, the methods are static and compute their result anew on each call,
// so callers have to call again after the level or the crystal total has changed.
class VipModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, VipModel);

  // Starts with level 1.
  static std::vector<VipClassData> VipClasses() {
    // Collected once before the loop, since the same effect types are described for each level.
    std::vector<AppConst::VipEffectType> types;
    for (auto& row : MasterDataManager::Get<MasterData::VipEffectTypes>()) types.push_back(AppConst::VipEffectType(row.Type));
    std::vector<VipClassData> classes;
    for (auto& row : MasterDataManager::Get<MasterData::VipLevels>()) {
      // The lowest level gets no page. ShowLevel() relies on this when it turns a level into a
      // page index.
      if (row.Level == Constants::GetInt("VIP_LEVEL_MIN")) continue;
      VipClassData one{.Level = row.Level, .Rewards = {}, .Benefits = DescribeVipEffects(types, row.Level)};
      // A reward counts as received as soon as the player's level reaches its level; no record of
      // the receipt is consulted.
      for (auto* reward : MasterDataManager::Get<MasterData::VipRewards>().FindAll(&MasterData::VipRewardT::VipLevel, row.Level))
        one.Rewards.push_back({ToItem(*reward), row.Level <= CurrentVipLevel()});
      classes.push_back(std::move(one));
    }
    return classes;
  }

  // Paid crystals since the current level, and the number needed for the next level. At the highest level both are equal.
  static std::pair<int, int> Progress() {
    // A level begins at the threshold stored in the row of the level before; level 0 has no such
    // row and begins at 0. If level 0 ends at 100 and level 1 at 300, a player of level 1 with 150
    // paid crystals gets 50 of 200.
    const int level = CurrentVipLevel(), begin = level ? NextLevelCrystal(level - 1) : 0;
    // Returns before the highest level's own row is asked for a next threshold. Two equal numbers
    // make the gauge appear full.
    if (level == VipLevelMax()) return {begin, begin};
    return {*GetDataStore<Model::UserDataStore>().TotalPaymentCrystal - begin, NextLevelCrystal(level) - begin};
  }

  static std::vector<ClassupReward> GetAllDailyBonuses() {
    std::vector<ClassupReward> rows;
    for (int level = 1; level <= VipLevelMax(); ++level) {
      // An index, since a reference to the row would become invalid when the vector grows.
      const std::size_t first = rows.size();
      for (auto* bonus : MasterDataManager::Get<MasterData::VipDailyBonuses>().FindAll(&MasterData::VipDailyBonusT::VipLevel, level))
        rows.push_back({ToItem(*bonus)});
      // A level without bonuses gets an empty row, which carries the level's icon and guarantees
      // that rows[first] exists.
      if (rows.size() == first) rows.emplace_back();
      rows[first].KeyOfLevel = level;
    }
    return rows;
  }

  // Returns the received items, with equal ones added up; empty if the request failed.
  Task<std::vector<CommonItem>> RequestReceiveVipDailyBonus() {
    auto& vip = GetDataStore<UserVipDataStore>();
    // Has to be read before the request, because SetVipDailyLog() below replaces the log with the
    // new one.
    const auto before = *vip.UserVipDailyLog;
    // Today's bonuses have already been received up to this VIP level.
    const int receivedLevel = before && before->ReceiveDailyAt.Date() == Model::ServerNow().Date() ? before->ReceiveVipLevel : 0;
    const auto reply = co_await CallApi(Server::Vip::VipReceiveVipDailyBonusPost);
    std::vector<CommonItem> received;
    if (!reply) {
      LogError(Format("デイリー報酬受け取りに失敗しました : {0}", reply.ResultCode));
      co_return received;
    }
    vip.SetVipDailyLog(reply->UserVipDailyLog);
    for (auto& bonus : reply->VipDailyBonuses) {
      // The reply can include levels whose bonuses were received earlier today. After receiving at
      // level 2 and rising to level 4, only the bonuses of levels 3 and 4 are reported.
      if (bonus.VipLevel <= receivedLevel) continue;
      // Both ids have to match, as a reference id is meaningful only within its category. If level
      // 3 gives 2 of an item and level 4 gives 3, the result is one entry with 5.
      const auto same = std::ranges::find_if(received, [&](auto& one) {
        return one.CategoryId == bonus.CategoryId && one.ReferenceId == bonus.ReferenceId;
      });
      if (same == received.end()) received.push_back(ToItem(bonus));
      else same->ItemCount += bonus.ItemCount;
    }
    co_return received;
  }

 private:
  // Total of paid crystals at which the level after this one starts.
  static int NextLevelCrystal(int level) {
    const auto row = MasterDataManager::Get<MasterData::VipLevels>().FindFirst(&MasterData::VipLevelT::Level, level);
    // Throws rather than returning 0, which would pass for a real threshold and give a wrong
    // progress.
    if (!row) throw InvalidOperation("VipLevelマスタ―データに指定されたVIPレベルのデータが存在しませんでした");
    return row->NextLevelCrystal;
  }
};

// ---------------------------------------------------------------- level page

class VipRewardSrollItemView : public TypedViewBase<ClassupReward> {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> itemName, count;
  // Refresh() tests alreadyReceivedLabel and classIconView for null, so a layout may leave them
  // out; the other parts are required.
  Ref<Object> line, alreadyReceivedLabel;
  Ref<VipClassIconView> classIconView;
  Color receivedColor;
  LAYOUT_OF(ViewBase, VipRewardSrollItemView, icon, itemName, count, line, alreadyReceivedLabel, classIconView, receivedColor);

  void OnStart() override {
    TypedViewBase::OnStart();
    // Reads `item` at the time of the press, so a row that is reused shows the details of its
    // current reward. Rows without a reward can't be pressed, because Refresh() hides `line`.
    line->Get<VelnorButton>()->OnLongPress().Subscribe([this] { RewardDialogs::ShowDetails(item).Forget(); }).AddTo(*this);
  }
  void Refresh(const ClassupReward& reward) override {
    // Comes before the early return below, since a row without a reward still shows the icon of
    // its level.
    if (classIconView) {
      classIconView->object->SetActive(reward.KeyOfLevel > 0);
      if (reward.KeyOfLevel) classIconView->Refresh(reward.KeyOfLevel);
    }
    line->SetActive(reward.Item.has_value());
    if (!reward.Item) return;
    item = *reward.Item;
    icon->Refresh({.Category = AppConst::Category(item.CategoryId), .ReferenceId = item.ReferenceId, .IsShowBackground = false,
                   .IsShowRarity = false, .IsSimple = true});
    itemName->text = RewardUtility::MakeDispItemName(item);
    count->text = TextManager::Format("COMMON_COUNT", item.ItemCount);
    if (alreadyReceivedLabel) alreadyReceivedLabel->SetActive(reward.IsReceivedReward);
    // Sets the colour in both cases, so a reused row doesn't keep the one for received rewards.
    itemName->color = count->color = reward.IsReceivedReward ? receivedColor : Color();
  }

 private:
  CommonItem item;
};

// Scrolls the content of a page vertically. Horizontal drags turn the pages.
class VipPageScroll : public ScrollArea {
 public:
  LAYOUT_OF(ScrollArea, VipPageScroll);
  // The direction is chosen once and kept until the drag ends, so that the target that got the
  // beginning also gets the end, even if the finger changes direction. A first movement of (12, 5)
  // turns pages; (5, 12) or a tie such as (5, 5) scrolls the content.
  void OnDragBegin(const Pointer& pointer) override {
    const Vec2 way = pointer.position - pointer.pressedAt;
    isTurningPages = std::abs(way.x) > std::abs(way.y);
    if (isTurningPages) Pages().OnDragBegin(pointer);
    else ScrollArea::OnDragBegin(pointer);
  }
  void OnDrag(const Pointer& pointer) override {
    if (isTurningPages) Pages().OnDrag(pointer);
    else ScrollArea::OnDrag(pointer);
  }
  void OnDragEnd(const Pointer& pointer) override {
    if (isTurningPages) Pages().OnDragEnd(pointer);
    else ScrollArea::OnDragEnd(pointer);
  }

 private:
  // The result is dereferenced without a test, so this area has to be placed inside a
  // SnapScrollRect.
  SnapScrollRect& Pages() const { return *object->GetInParents<SnapScrollRect>(); }
  bool isTurningPages = false;
};

class VipSnapScrollItemView : public TypedViewBase<VipClassData> {
 public:
  Ref<VipClassIconView> classIconView;
  Ref<Label> level, rewardDescription;
  Ref<VipRewardSrollItemView> reward;  // template for the other rows
  Ref<Object> noClassupRewardMessage, noBenefitMessage;
  Ref<ScrollArea> scroll;
  LAYOUT_OF(ViewBase, VipSnapScrollItemView, classIconView, level, rewardDescription, reward, noClassupRewardMessage, noBenefitMessage,
            scroll);

  void Refresh(const VipClassData& data) override {
    classIconView->Refresh(data.Level);
    level->text = "VIP " + std::to_string(data.Level);
    // The template itself serves as the first row, and further rows are copies of it. Rows are
    // kept for later use and never removed.
    if (rows.empty()) rows.push_back(reward);
    while (rows.size() < data.Rewards.size()) rows.push_back(Copy(*reward->object, reward->object->Parent()).Get<VipRewardSrollItemView>());
    // Surplus rows are hidden: when a page that had 4 rewards gets a level with 2, the rows at
    // index 2 and 3 disappear.
    for (std::size_t i = 0; i < rows.size(); ++i) {
      rows[i]->object->SetActive(i < data.Rewards.size());
      if (i < data.Rewards.size()) rows[i]->Refresh(data.Rewards[i]);
    }
    noClassupRewardMessage->SetActive(data.Rewards.empty());
    rewardDescription->text = data.Benefits;
    rewardDescription->object->SetActive(!data.Benefits.empty());
    noBenefitMessage->SetActive(data.Benefits.empty());
    // Otherwise a reused page would keep the scroll position of the level it showed before.
    scroll->SetPosition({0, 1});
  }

 private:
  std::vector<Ref<VipRewardSrollItemView>> rows;
};

// ---------------------------------------------------------------- daily bonuses

struct VipDailyRewardListDialogParameter {
  std::vector<ClassupReward> ScrollItemList;
};
class VipDailyRewardListDialogView : public ClosableDialogViewBase<VipDailyRewardListDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VipDailyRewardListDialogView, scroll, noAvaliableText);

 protected:
  void SetParameters(const VipDailyRewardListDialogParameter& parameter) override {
    // GetAllDailyBonuses() returns at least one row per level, even without bonuses, so its list
    // is empty only if VIP_LEVEL_MAX is below 1.
    const bool isEmpty = parameter.ScrollItemList.empty();
    noAvaliableText->SetActive(isEmpty);
    scroll->object->SetActive(!isEmpty);
    scroll->Refresh(parameter.ScrollItemList);
  }

 private:
  Ref<InfiniteScrollView> scroll;
  Ref<Object> noAvaliableText;
};

// Dialog with the daily bonuses just received.
struct VipDailyRewardReceiveDialogParameter {
  std::vector<CommonItem> ReceivedBonuses;
  // Converts to the parameter of the general item list dialog, so the received bonuses need no
  // dialog class of their own.
  operator ItemListDialogParameter() const {
    ItemListDialogParameter parameter{.Title = Text("VIP_DAILY_REWARD_RECEIVE_TITLE"),
                                      .Message = Text("VIP_DAILY_REWARD_RECEIVE_MESSAGE"),
                                      .Warning = Text("VIP_DAILY_REWARD_RECEIVE_NOTICE_MESSAGE")};
    for (auto& bonus : ReceivedBonuses) parameter.Rows.push_back({bonus});
    return parameter;
  }
};
using VipDailyRewardReceiveDialogView = ItemListDialogView;

// ---------------------------------------------------------------- screen

class VipView : public ViewBase {
 public:
  Ref<SnapScrollRect> snapScrollRect;
  Ref<VelnorScrollView> scrollView;
  Ref<VelnorButton> nextButton, prevButton, dailyBonusReceiveButton, infomationButton;
  Ref<Label> currentClassText, paidCrystalReceiverText, nextAvaliableReceiveTime;
  Ref<GaugeBar> paidCrystalReceiver;
  Ref<VipClassIconView> vipIcon;
  Ref<Object> notAvaliableText, nextClassText;
  LAYOUT_OF(ViewBase, VipView, snapScrollRect, scrollView, nextButton, prevButton, dailyBonusReceiveButton, infomationButton,
            currentClassText, paidCrystalReceiverText, nextAvaliableReceiveTime, paidCrystalReceiver, vipIcon, notAvaliableText,
            nextClassText);

  void SetOffsetPaidCrystal(std::pair<int, int> progress) {
    const auto [paid, needed] = progress;
    // Avoids a division by 0 if there is nothing to reach. The total and the level arrive
    // separately, so `paid` may exceed `needed` until the level follows: 250 of 200 gives a full
    // gauge and is written as 200 of 200.
    paidCrystalReceiver->amount = needed > 0 ? Clamp01(static_cast<float>(paid) / static_cast<float>(needed)) : 0;
    paidCrystalReceiverText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", std::min(paid, needed), needed);
  }
  void SetVipLevel(int level) {
    currentClassText->text = "VIP " + std::to_string(level);
    vipIcon->Refresh(level);
  }
  void SetData(std::vector<VipClassData> classes) {
    // Taken before `classes` is moved away below. ShowArrows() needs the number again at each page
    // turn.
    pages = static_cast<int>(classes.size());
    notAvaliableText->SetActive(!pages);
    scrollView->object->SetActive(pages > 0);
    scrollView->Refresh(std::move(classes));
    ShowArrows();
  }
  // Without pages the index 0 hides both arrows; with a single page it does too.
  void ShowArrows() {
    const int page = *snapScrollRect->Index();
    nextButton->object->SetActive(page + 1 < pages);
    prevButton->object->SetActive(page > 0);
  }

 private:
  int pages = 0;
};

class VipPresenter : public ScreenPresenter {
 public:
  Ref<VipModel> model;
  Ref<VipView> view;
  LAYOUT_OF(ScreenPresenter, VipPresenter, model, view);

  Task<> Enter() override {
    // The header outlives this screen, so Exit() has to show the icon again.
    Events::Execute<IHeader>([](IHeader& bar) { bar.HideVipIcon(); });
    ShowLevel(true);
    co_return;
  }
  Task<> Exit(SceneName) override {
    Events::Execute<IHeader>([](IHeader& bar) { bar.ShowVipIcon(); });
    co_return;
  }

 protected:
  void Initialize() override {
    const auto& user = GetDataStore<Model::UserDataStore>();
    view->prevButton->OnClick().Subscribe([this] { view->snapScrollRect->MovePrev(); }).AddTo(*this);
    view->nextButton->OnClick().Subscribe([this] { view->snapScrollRect->MoveNext(); }).AddTo(*this);
    // Follows the index rather than the buttons, so the arrows are also right after a page is
    // turned by dragging.
    view->snapScrollRect->Index().Subscribe([this](int) { view->ShowArrows(); }).AddTo(*this);
    view->dailyBonusReceiveButton->OnClick().Subscribe([this] { RequestDailyBonusReceive().Forget(); }).AddTo(*this);
    view->infomationButton->OnClick().Subscribe([] {
      CustomDialog<VipDailyRewardListDialogView>::Show({VipModel::GetAllDailyBonuses()}).Forget();
    }).AddTo(*this);
    user.TotalPaymentCrystal.Subscribe([this](int) { view->SetOffsetPaidCrystal(VipModel::Progress()); }).AddTo(*this);
    // A new level also changes which rewards are marked as received, so the pages are rebuilt and
    // not just the gauge.
    user.VipLevel.Subscribe([this](int) { ShowLevel(false); }).AddTo(*this);
    // Updates the remaining time every minute, and the button at midnight.
    EveryFrame()
        .Select([](float) { return std::pair(CanReceive(), Model::ServerNow().Minute()); })
        .DistinctUntilChanged()
        .Subscribe([this](auto& state) { ShowBonus(state.first); })
        .AddTo(*this);
  }

 private:
  // Used both to draw the button and to decide about a tap, so the two follow the same rule.
  static bool CanReceive() { return GetDataStore<UserVipDataStore>().CanReceiveDailyBonus(Constants::GetInt("VIP_LEVEL_MIN")); }

  // Opens the page of the next VIP level, or of the last one.
  void ShowLevel(bool isImmediate) {
    const int level = CurrentVipLevel();
    view->SetVipLevel(level);
    view->nextClassText->SetActive(level < VipLevelMax());
    view->SetOffsetPaidCrystal(VipModel::Progress());
    // The pages have to be filled before MoveAt() can open one of them.
    view->SetData(VipModel::VipClasses());
    // The index of the next level's page equals the current level. With a maximum of 10, level 3
    // opens index 3, the page of level 4; level 10 is limited to index 9, its own page.
    view->snapScrollRect->MoveAt(std::min(level, VipLevelMax() - 1), isImmediate);
  }

  void ShowBonus(bool canReceive) {
    view->dailyBonusReceiveButton->SetGrayout(!canReceive);
    const auto& log = *GetDataStore<UserVipDataStore>().UserVipDailyLog;
    // The level is tested too, since a player of level 0 can't receive a bonus tomorrow either and
    // would be shown a misleading time.
    const bool hasReceived = !canReceive && log && CurrentVipLevel();
    // Counts from the start of the day of receipt: after receiving at 15:30 on the 5th, the next
    // time is 0:00 on the 6th, not 15:30.
    view->nextAvaliableReceiveTime->text =
        hasReceived ? TextManager::Format("VIP_LABEL_NEXT_AVALIABLE_RECEIVE_TIME",
                                          DateTimeUtility::ConvertTextLimitTime(log->ReceiveDailyAt.Date().AddDays(1), Model::ServerNow()))
                    : "";
  }

  Task<> RequestDailyBonusReceive() {
    if (!CanReceive()) {
      // At level 0 the reason is the level; above it, today's bonus has already been received.
      OverLayText::Show(Text(CurrentVipLevel() ? "VIP_REWARD_RECEIVE_OVERLAY_RECEIVED" : "VIP_REWARD_RECEIVE_OVERLAY_LOW_LEVEL"));
      co_return;
    }
    // The request stores the new log itself, and the check made each frame in Initialize() then
    // updates the button and the remaining time, so neither is redrawn here.
    const auto received = co_await model->RequestReceiveVipDailyBonus();
    // An empty list can mean a failed request or a reply without new bonuses; both get the same
    // message.
    if (received.empty()) OverLayText::Show(Text("VIP_REWARD_RECEIVE_OVERLAY_CANT_RECEIVE"));
    else co_await CustomDialog<VipDailyRewardReceiveDialogView>::Show(VipDailyRewardReceiveDialogParameter{received});
  }
};

// VIP screen: the player's level, and the rewards and benefits of all levels.
class VipScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, VipScene);
};

}  // namespace Velnor
