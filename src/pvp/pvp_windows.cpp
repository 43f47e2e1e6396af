/*
 * Builds the PvP dialogs for the team, the ranking, the match history and the daily rewards. The
 * Show functions settle the data first, such as the order of matches or the player's newest rank,
 * and hand it to CustomDialog; the view then fills its widgets in SetParameters. The ranking and
 * reward windows have two tabs: SetParameters keeps a copy in parameter and calls ChangeType(0),
 * which builds its rows from that copy, so the copy must be stored first. History and reward rows
 * keep what their input handlers need from their latest Refresh.
 */
#include "pvp/pvp_windows.h"

#include "common/color_type.h"
#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/api_access_data_store.h"
#include "datastore/player_levels.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/event_window.h"
#include "dialog/reward_dialogs.h"
#include "home/profile.h"
#include "masterdata/master_data_manager.h"
#include "pvp/pvp_parts.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"
#include "ui/ranking.h"

namespace Velnor {

using Model::GetDataStore;
using Model::UserDataStore;

// ---------------------------------------------------------------- team

class PvpBattleMemberDialogView : public ClosableDialogViewBase<PvpData> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, PvpBattleMemberDialogView, nextAddCountMessage, battlePower, items);

 protected:
  void SetParameters(const PvpData& data) override;

 private:
  static std::vector<int> GetBattleMemberBaseList();
  static std::string GetMemberMessage();

  Ref<Label> nextAddCountMessage, battlePower;
  std::vector<Ref<PvpBattleMemberIconView>> items;
};

// Returns the player level that unlocks each slot.
std::vector<int> PvpBattleMemberDialogView::GetBattleMemberBaseList() {
  // Extends the list up to a row's MaxPvpMember, giving the new slots that row's level. Rows at
  // levels 1, 2 and 5 with limits 2, 2 and 3 yield {1, 1, 5}; the second adds nothing. The rows
  // must come in ascending level order, or a slot would show a later level than the one that first
  // unlocks it.
  std::vector<int> levels;
  for (auto& row : MasterDataManager::Get<MasterData::PlayerLevels>())
    while (std::ssize(levels) < row.MaxPvpMember) levels.push_back(row.Level);
  return levels;
}

std::string PvpBattleMemberDialogView::GetMemberMessage() {
  using namespace PlayerLevelsExtensions;
  const int level = *GetDataStore<UserDataStore>().Level;
  const auto now = FindRecordFromLevel(level), next = FindNextMaxPvpMemberExpFromLevel(level);
  // The difference below needs both records. If either lookup finds none, the message stays empty.
  // With limits of 3 now and 4 next, the number put into the text is 1.
  if (!now || !next) return "";
  const std::string more = TextManager::Format("COMMON_PLUS", next->MaxPvpMember - now->MaxPvpMember);
  return TextManager::Format("PVP_BATTLEMEMBER_ADD", next->Level, AddColorTag(more, ColorType::Positive));
}

void PvpBattleMemberDialogView::SetParameters(const PvpData& data) {
  nextAddCountMessage->text = GetMemberMessage();
  battlePower->text = data.GetBattlePowerText();
  // Sorted in a copy because data is const. The strongest comes first, so that member i goes to
  // slot i.
  auto members = data.CharacterDatas;
  std::ranges::sort(members, std::greater(), &Model::Character::CharacterData::BattlePower);
  const auto levels = GetBattleMemberBaseList();
  const int level = *GetDataStore<UserDataStore>().Level;
  for (std::size_t i = 0; i < items.size(); ++i) {
    // The layout can hold more icons than the master data has slots. The surplus is hidden and
    // gets no data, since levels[i] would be out of range.
    items[i]->object->SetActive(i < levels.size());
    // A null member marks a slot with nobody in it, open or locked. Other pointers lead into the
    // local vector, so they are valid just until this method returns.
    if (i < levels.size()) items[i]->SetData(levels[i], level >= levels[i], i < members.size() ? &members[i] : nullptr);
  }
}

Task<> ShowBattleMemberDialog(PvpData data) { return CustomDialog<PvpBattleMemberDialogView>::Show(std::move(data)); }

// ---------------------------------------------------------------- ranking

struct PvpRankingWindowParameter {
  Models::GetPvpRankingResponse Rankings;
  PvpData Data;
};

class PvpRankingWindowView : public EventWindowViewBase<PvpRankingWindowParameter> {
 public:
  LAYOUT_OF(EventWindowViewBase, PvpRankingWindowView);

  void OnStart() override {
    EventWindowViewBase::OnStart();
    // Rows can be NPCs or users, whose ids come from different fields. The profile scene therefore
    // gets isNpc along with the id, to know which kind it has to look up.
    scrollView->OnClickItem<RankingScrollItemView>([](auto& row) {
      const auto& clicked = row.Shown();
      const bool isNpc = clicked.NpcRankingId != 0, isOwn = clicked.UserId == *GetDataStore<UserDataStore>().UserId;
      GameManager::ChangeScene(SceneName::Profile, ProfileSceneArguments{isNpc ? clicked.NpcRankingId : clicked.UserId, isOwn, isNpc});
    });
  }

 protected:
  void SetParameters(const PvpRankingWindowParameter& next) override {
    parameter = next;
    // Sorts the lists inside the stored copy once, so switching tabs needs no further sorting.
    for (auto* rankings : {&parameter.Rankings.TopPvpRankings, &parameter.Rankings.MyPvpRankings})
      std::ranges::sort(*rankings, {}, &Models::PvpRanking::Rank);
    myPointText->text = TextManager::Format("PVP_RANKING_OWN", next.Data.GetRankingText(), next.Data.TotalWin);
    ChangeType(0);
  }
  void ChangeType(int index) override {  // 0: top positions; 1: those around the player
    tabs->Select(index);
    const auto& rankings = index ? parameter.Rankings.MyPvpRankings : parameter.Rankings.TopPvpRankings;
    ShowRows(std::vector<RankingScrollItemData>(rankings.begin(), rankings.end()));
    // The player's row is found by rank, not by user id, so Ranking has to match the response. If
    // no row has that rank, the index equals the row count. The result is used just for the second
    // tab.
    const auto ownRow = std::ranges::find(rankings, parameter.Data.Ranking, &Models::PvpRanking::Rank);
    if (index) ScrollToOwn(static_cast<int>(ownRow - rankings.begin()), static_cast<int>(rankings.size()));
  }

 private:
  PvpRankingWindowParameter parameter;
};

Task<> PvpRankingWindowScene::ShowWindow(Models::GetPvpRankingResponse rankings, PvpData data) {
  // Both the text with the player's own position and the search for the own row use this value.
  // Without a UserPvpRanking in the response, the rank already in data is kept. It must be read
  // before rankings is moved away.
  if (rankings.UserPvpRanking) data.Ranking = rankings.UserPvpRanking->Rank;  // other matches may have changed it since
  return CustomDialog<PvpRankingWindowView>::Show({std::move(rankings), std::move(data)});
}

// ---------------------------------------------------------------- match history

class PvpHistoryScrollItemView : public TypedViewBase<Models::PvpMatchHistory> {
 public:
  Ref<Image> profileIcon, arrowImage;
  Ref<Label> nameText, historyDate, message, oldRanking, newRanking;
  Ref<Object> changeRankingAreaObj, winObject;
  LAYOUT_OF(ViewBase, PvpHistoryScrollItemView, profileIcon, arrowImage, nameText, historyDate, message, oldRanking, newRanking,
            changeRankingAreaObj, winObject);
  using TypedViewBase::Refresh;
  void Refresh(const Models::PvpMatchHistory& match) override;

  void OnStart() override {
    TypedViewBase::OnStart();
    // Subscribed once per view, while the row can be refreshed with other matches. The handler
    // reads opponent at the time of the click, so it opens the profile for the match shown then.
    object->Get<VelnorButton>()->OnClick().Subscribe([this] { GameManager::ChangeScene(SceneName::Profile, opponent); }).AddTo(*this);
  }

 private:
  // Set by Refresh from the side of the match that isn't the player.
  ProfileSceneArguments opponent;
  Subscription imageLoad;
};

void PvpHistoryScrollItemView::Refresh(const Models::PvpMatchHistory& match) {
  TypedViewBase::Refresh(match);
  const int me = *GetDataStore<UserDataStore>().UserId;
  const bool isAttacker = match.AttackerUserId == me, isWin = match.WinUserId == me;
  // Without a user id, the opponent was an NPC.
  const int userId = isAttacker ? match.DefenderUserId.value_or(0) : match.AttackerUserId;
  // A DefenderUserId is optional, and a missing one becomes 0 above. The profile is then opened by
  // the defender's ranking id, with IsNpc set. When the player was the defender, the attacker's
  // user id is used.
  opponent = userId ? ProfileSceneArguments{.SelectUserId = userId}
                    : ProfileSceneArguments{.SelectUserId = match.DefenderPvpRankingId, .IsNpc = true};
  nameText->text = isAttacker ? match.DefenderNickname : match.AttackerNickname;
  historyDate->text = DateTimeUtility::ToYMDHM(match.MatchAt);
  // The text key is put together from role and result: an attack that was lost gives
  // PVP_HISTORY_ACTIVE_LOSE, a defense that was won PVP_HISTORY_PASSIVE_WIN.
  message->text = Text(std::string("PVP_HISTORY_") + (isAttacker ? "ACTIVE" : "PASSIVE") + (isWin ? "_WIN" : "_LOSE"));
  winObject->SetActive(isWin);

  // If the match changed the ranking, the two have swapped positions.
  const int now = isAttacker ? match.AttackerRank : match.DefenderRank, before = isAttacker ? match.DefenderRank : match.AttackerRank;
  // A smaller number is the better position. For an attacker with AttackerRank 5 and DefenderRank
  // 9, now is 5 and before is 9, which counts as a rise. The labels are filled in either case, but
  // seen just when the ranks changed.
  changeRankingAreaObj->SetActive(match.IsChangeRank);
  oldRanking->text = TextManager::Format("PROFILE_FORMAT_RANKING", before);
  newRanking->text = AddColorTag(TextManager::Format("PROFILE_FORMAT_RANKING", now),
                                 now < before ? ColorType::Increase : ColorType::Decrease);
  arrowImage->color = GetColor(now < before ? ColorType::Increase : ColorType::Decrease);
  // One arrow image serves both directions; a scale of -1 turns it upside down for a fall.
  arrowImage->object->transform.scale.y = now < before ? 1 : -1;

  // The icon has to come from the same side as the nickname above. Storing the load in imageLoad
  // replaces the one started for the match this row showed before.
  if (isAttacker)
    imageLoad = ProfileIconLoader::LoadProfileIcon(match.DefenderProfileIconReferenceId, match.DefenderProfileIconCategoryId, *profileIcon);
  else
    imageLoad = ProfileIconLoader::LoadProfileIcon(match.AttackerProfileIconReferenceId, match.AttackerProfileIconCategoryId, *profileIcon);
}

class PvpHistoryWindowView : public ClosableDialogViewBase<std::vector<Models::PvpMatchHistory>> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, PvpHistoryWindowView, scrollView, nothingTextObject);

 protected:
  void SetParameters(const std::vector<Models::PvpMatchHistory>& matches) override {
    nothingTextObject->SetActive(matches.empty());
    scrollView->Refresh(matches);
  }

 private:
  Ref<InfiniteScrollView> scrollView;
  Ref<Object> nothingTextObject;
};

Task<> PvpHistoryWindowScene::ShowWindow(std::vector<Models::PvpMatchHistory> matches) {
  // Newest first. Matches with the same time are ordered by the higher Id, which keeps their order
  // the same each time the window opens.
  std::ranges::sort(matches, std::greater(), [](auto& match) { return std::pair(match.MatchAt, match.Id); });
  return CustomDialog<PvpHistoryWindowView>::Show(std::move(matches));
}

// ---------------------------------------------------------------- daily rewards

// Daily rewards for a rank, or for a range of ranking positions.
struct PvpRewardScrollItemData {
  // A PvpRank other than 0 makes this a rank row, and the two limits are unused. With PvpRank 0
  // the row is for positions from MinRanking to MaxRanking, where a MaxRanking of 0 means that the
  // range has no end.
  int PvpRank = 0, MinRanking = 0, MaxRanking = 0;
  bool IsOwn = false;
  std::vector<CommonItem> RewardList;
};

class PvpRewardScrollItemView : public TypedViewBase<PvpRewardScrollItemData> {
 public:
  Ref<PvpRankIconImage> rank;
  Ref<RankingIconImageAndText> ranking;
  Ref<Object> frame;
  std::vector<Ref<RewardIconView>> rewardIconList;
  LAYOUT_OF(ViewBase, PvpRewardScrollItemView, rank, ranking, frame, rewardIconList);
  using TypedViewBase::Refresh;

  void Refresh(const PvpRewardScrollItemData& data) override {
    TypedViewBase::Refresh(data);
    rewards = data.RewardList;
    rank->object->SetActive(data.PvpRank);
    ranking->object->SetActive(!data.PvpRank);
    frame->SetActive(data.IsOwn);
    // A range of one position is shown as a single number: 1 to 1 calls SetRanking(1), while 11 to
    // 50 passes both limits. An open range passes its 0 on as the second limit.
    if (data.PvpRank) rank->SetIcon(data.PvpRank);
    else if (data.MinRanking == data.MaxRanking) ranking->SetRanking(data.MinRanking);
    else ranking->SetRanking(data.MinRanking, data.MaxRanking);
    for (std::size_t i = 0; i < rewardIconList.size(); ++i) {
      // Icons without a reward are switched off, which also keeps the long press handler from
      // using an index beyond rewards. Rewards beyond the number of icons aren't shown.
      rewardIconList[i]->object->SetActive(i < rewards.size());
      if (i < rewards.size()) rewardIconList[i]->Refresh(rewards[i]);
    }
  }
  void OnStart() override {
    TypedViewBase::OnStart();
    // The handlers capture the index and not the item, because the rewards change with each
    // Refresh while the subscriptions stay.
    for (std::size_t i = 0; i < rewardIconList.size(); ++i)
      rewardIconList[i]->object->Get<Button>()->OnLongPress().Subscribe([this, i] {
        RewardDialogs::ShowDetails(rewards[i]).Forget();
      }).AddTo(*this);
  }

 private:
  // Copy of the shown row's list, read by the long press handlers after Refresh has returned.
  std::vector<CommonItem> rewards;
};

struct PvpRewardWindowParameter {
  PvpData Data;
  bool IsReceivePvpReward = false;
};

class PvpRewardWindowView : public EventWindowViewBase<PvpRewardWindowParameter> {
 public:
  LAYOUT_OF(EventWindowViewBase, PvpRewardWindowView, message, acceptButton);
  Stream<> OnClickAcceptButton() const {
    // Lets a click through just when rewards can be claimed. For other clicks the subscription in
    // OnStart shows the reason and the dialog stays open. Both ask GetResultMessage at the time of
    // the click, so the server time then decides, not that of opening.
    return acceptButton->OnClick().Where([this](auto&) { return GetResultMessage().empty(); });
  }
  void OnStart() override {
    EventWindowViewBase::OnStart();
    acceptButton->OnClick().Subscribe([this] {
      const std::string why = GetResultMessage();
      if (!why.empty()) OverLayText::Show(why);
    }).AddTo(*this);
  }

 protected:
  void SetParameters(const PvpRewardWindowParameter& next) override {
    // Has to come first: the texts, GetResultMessage and ChangeType below all read the member.
    parameter = next;
    myPointText->text = parameter.Data.IsPlayPvp()
                            ? TextManager::Format("PVP_REWARD_OWN", PvpRanksExtensions::NameOf(parameter.Data.PvpRank),
                                                  parameter.Data.GetRankingText())
                            : Text("PVP_USER_RANK_NONE");
    message->text = TextManager::Format("PVP_REWARD_MESSAGE", Constants::GetInt("PVP_REWARD_UPDATE_TIME"));
    acceptButton->SetGrayout(!GetResultMessage().empty());
    ChangeType(0);
  }
  // Index 0 lists the rewards by rank, any other index those by ranking position.
  void ChangeType(int index) override {
    tabs->Select(index);
    const auto rows = index ? CreateRankingRewardList() : CreateRankRewardList();
    // The iterator points into rows, which is const and lives to the end of the method, so it is
    // still good after ShowRows. Scrolling comes last because its index refers to the new rows. If
    // several rows are the player's, the first is chosen.
    const auto ownRow = std::ranges::find(rows, true, &PvpRewardScrollItemData::IsOwn);
    ShowRows(rows);
    if (ownRow != rows.end()) scrollView->ScrollTo(static_cast<int>(ownRow - rows.begin()));
  }

 private:
  // Reason why no rewards can be claimed; empty: they can.
  std::string GetResultMessage() const {
    if (!parameter.Data.IsPlayPvp()) return Text("PVP_REWARD_GET_NOTHING_MESSAGE");
    const DateTime now = Model::ServerNow();
    // Claimable if the caller says so, or if the update time has passed. The comparison is strict,
    // so at exactly NextRewardUpdatedAt the answer is still no.
    return parameter.IsReceivePvpReward || parameter.Data.NextRewardUpdatedAt < now ? "" : Text("PVP_REWARD_GET_NG_MESSAGE");
  }
  std::vector<PvpRewardScrollItemData> CreateRankRewardList() const {  // the highest first
    // Groups the master data by rank, since a rank with several rewards has a row for each of
    // them. The first access creates the entry, and later rows append their item to it.
    std::map<int, PvpRewardScrollItemData, std::greater<>> ranks;
    for (auto& row : MasterDataManager::Get<MasterData::PvpRankRewards>()) {
      ranks[row.PvpRank].PvpRank = row.PvpRank;
      // PvpRank counts just for those who have played; otherwise no row is marked as the player's.
      ranks[row.PvpRank].IsOwn = parameter.Data.IsPlayPvp() && row.PvpRank == parameter.Data.PvpRank;
      ranks[row.PvpRank].RewardList.push_back(ToItem(row));
    }
    return Values(ranks);
  }
  std::vector<PvpRewardScrollItemData> CreateRankingRewardList() const {
    std::map<std::pair<int, int>, PvpRewardScrollItemData> bands;
    for (auto& row : MasterDataManager::Get<MasterData::PvpRankingRewards>()) {
      // Rows with the same two limits share one entry. The map orders entries by UpperLimitRank,
      // then by LowerLimitRank, so the best positions come first.
      auto& band = bands[{row.UpperLimitRank, row.LowerLimitRank}];
      band.MinRanking = row.UpperLimitRank;
      band.MaxRanking = row.LowerLimitRank;
      const int ranking = parameter.Data.Ranking;
      // Both limits are inclusive, and UpperLimitRank is the smaller number. With limits 11 and
      // 50, ranking 50 belongs to the band and 51 doesn't. With 101 and 0, everything from 101 on
      // belongs to it.
      band.IsOwn = ranking >= row.UpperLimitRank && (!row.LowerLimitRank || ranking <= row.LowerLimitRank);
      band.RewardList.push_back(ToItem(row));
    }
    return Values(bands);
  }
  // Drops the keys and keeps the map's order, which is the display order. It is generic because
  // the two maps differ in key and comparison.
  static std::vector<PvpRewardScrollItemData> Values(const auto& groups) {
    std::vector<PvpRewardScrollItemData> rows;
    for (auto& [_, row] : groups) rows.push_back(row);
    return rows;
  }

  Ref<Label> message;
  Ref<VelnorButton> acceptButton;
  PvpRewardWindowParameter parameter;
};

Task<bool> PvpRewardWindowScene::ShowWindow(PvpData data, bool isReceivePvpReward) {
  // The answer is true for an accepted click and false for closing. The window just reports the
  // choice; it sends no claim itself.
  return CustomDialog<PvpRewardWindowView>::Ask({std::move(data), isReceivePvpReward}, [](PvpRewardWindowView& view) {
    return Merge(view.OnClickAcceptButton().As(true), view.OnClickClose().As(false));
  });
}

}  // namespace Velnor
