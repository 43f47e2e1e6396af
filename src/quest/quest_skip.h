#pragma once
#include "battle/result/result_views.h"
#include "datastore/character_data.h"
#include "dialog/dialog.h"
#include "framework/infinite_scroll_view.h"
#include "quest/quest_model_base.h"
#include "ui/reward.h"

namespace Velnor {

struct StoryQuestSkipDialogParameter {
  int NeedStamina = 0;  // per play
  MasterItemId SkipTicketId;
  std::optional<int> PlayableCount;  // plays left today; empty: limited only by stamina
};

// Dialog that asks how many times to skip a quest, and shows the cost.
class StoryQuestSkipDialogView : public VelnorDialogViewBase<StoryQuestSkipDialogParameter> {
 public:
  Ref<VelnorButton> closeButton, skipButton, maxSkipButton, resetButton;
  std::vector<Ref<VelnorButton>> stepButtons;  // -10, -1, +1, +10
  Ref<Label> skipCountText, useStaminaBeforeText, useStaminaAfterText, useSkipTicketBeforeText, useSkipTicketAfterText, vipCountBeforeText,
      vipCountAfterText, playableBeforeText, playableAfterText, skipBonusText;
  Ref<Object> vipArea, playableArrowObject;
  Ref<RewardIconView> skipTicketIcon;
  LAYOUT_OF(CustomDialogViewBase, StoryQuestSkipDialogView, closeButton, skipButton, maxSkipButton, resetButton, stepButtons, skipCountText,
            useStaminaBeforeText, useStaminaAfterText, useSkipTicketBeforeText, useSkipTicketAfterText, vipCountBeforeText,
            vipCountAfterText, playableBeforeText, playableAfterText, skipBonusText, vipArea, playableArrowObject, skipTicketIcon);

  void OnStart() override;
  Task<int> Answer() const;  // number of plays; 0: canceled
  int MaxPlayableCount() const { return maxCount; }
  static int CalculateActionPoint(int skipCount, int needActionPoint);

 protected:
  void SetParameters(const StoryQuestSkipDialogParameter& parameter) override;

 private:
  void UpdateMaxCount();
  void Show();
  StoryQuestSkipDialogParameter parameter;
  int skipCount = 0, maxCount = 0, freeSkips = 0, tickets = 0, ticketValue = 1;
};

int FreeSkipsLeft();                          // today; granted by the VIP level
MasterItemId SkipTicketOf(AppConst::QuestType type);
int GetSkipTicketCount(MasterItemId ticket);  // owned by the player
int SkipsLeft(MasterItemId ticket);           // free ones, and those that the player's tickets pay for

struct StoryQuestSkipRoundResultData {
  int Round = 0;
  std::vector<CommonItem> Items;
};
class StoryQuestSkipResultDialogScrollItemView : public TypedViewBase<StoryQuestSkipRoundResultData> {
 public:
  Ref<Label> roundText;
  std::vector<Ref<RewardIconView>> rewardViews;
  Ref<Object> nothing;
  LAYOUT_OF(ViewBase, StoryQuestSkipResultDialogScrollItemView, roundText, rewardViews, nothing);
  void Refresh(const StoryQuestSkipRoundResultData& round) override;
};

struct StoryQuestSkipResultDialogParameter {
  std::vector<Model::Character::CharacterData> PrevCharacterData, AfterCharacterData;  // deck members
  std::vector<StoryQuestSkipRoundResultData> QuestDropItems;
  bool IsActiveRetryButton = false, IsActiveRetryGrayoutButton = false;  // the latter: grayed out, since a play must be bought first
};

// Dialog with the drops and the experience from skipped plays.
class StoryQuestSkipResultDialogView : public VelnorDialogViewBase<StoryQuestSkipResultDialogParameter> {
 public:
  Ref<VelnorButton> closeButton, retryButton;
  Ref<Orsik::InfiniteScrollView> scrollView;
  Ref<Label> playerLvText, playerExpText;
  Ref<Slider> playerExpGaugeSlicer;
  Ref<Battle::ResultWinExpView> resultWinView;
  LAYOUT_OF(CustomDialogViewBase, StoryQuestSkipResultDialogView, closeButton, retryButton, scrollView, playerLvText, playerExpText,
            playerExpGaugeSlicer, resultWinView);
  Task<bool> Answer() const;  // true: skip again

 protected:
  void SetParameters(const StoryQuestSkipResultDialogParameter& parameter) override;
};

struct EventQuestSkipResultDialogParameter {
  int Point = 0, TotalPoint = 0, NextRewardPoint = 0;
  std::vector<CommonItem> Rewards;  // unlocked by the points
  bool IsActiveRetryButton = true;
};

// Second result dialog, only for quests of an event: points, and the rewards that they have unlocked.
class EventQuestSkipResultDialogView : public VelnorDialogViewBase<EventQuestSkipResultDialogParameter> {
 public:
  Ref<Label> scoreText, totalScoreText, nextRewardScoreText;
  Ref<Orsik::InfiniteScrollView> rewardsScrollView;
  Ref<Object> rewardsScrollViewEmpty;
  Ref<VelnorButton> closeButton, retryButton;
  LAYOUT_OF(CustomDialogViewBase, EventQuestSkipResultDialogView, scoreText, totalScoreText, nextRewardScoreText, rewardsScrollView,
            rewardsScrollViewEmpty, closeButton, retryButton);
  Task<bool> Answer() const {  // true: skip again
    return Merge(retryButton->OnClick().As(true), Merge(closeButton->OnClick(), OnClickModal()).As(false)).First();
  }

 protected:
  void SetParameters(const EventQuestSkipResultDialogParameter& parameter) override;
};

// Skip flow: asks how many times, skips, shows the results, and starts again if the player wants to.
Task<> SkipQuest(Ref<QuestModelBase> model, QuestOrigin origin, int deckIndex);

}  // namespace Velnor
