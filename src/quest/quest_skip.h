#pragma once
#include "battle/result/result_views.h"
#include "datastore/character_data.h"
#include "dialog/dialog.h"
#include "framework/infinite_scroll_view.h"
#include "quest/quest_model_base.h"
#include "ui/reward.h"

namespace Velnor {

struct StoryQuestSkipDialogParameter {
  int NeedStamina = 0;  // of one play
  MasterItemId SkipTicketId;
  std::optional<int> PlayableCount;  // none: as often as the player can pay for
};

// The window that asks how often a quest is skipped, and shows what that takes.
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
  Task<int> Answer() const;  // how many plays; 0: none
  int MaxPlayableCount() const { return most; }
  static int CalculateActionPoint(int skipCount, int needActionPoint);

 protected:
  void SetParameters(const StoryQuestSkipDialogParameter& parameter) override;

 private:
  void Count();  // anew what is possible
  void Show();
  StoryQuestSkipDialogParameter parameter;
  int skipCount = 0, most = 0, freeSkips = 0, tickets = 0, ticketValue = 1;
};

int FreeSkipsLeft();                       // today, by the VIP level
MasterItemId SkipTicketOf(AppConst::QuestType type);
int GetSkipTicketCount(MasterItemId ticket);  // that the player has
int SkipsLeft(MasterItemId ticket);        // that he can pay for, with free ones and tickets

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
  std::vector<Model::Character::CharacterData> PrevCharacterData, AfterCharacterData;  // the party
  std::vector<StoryQuestSkipRoundResultData> QuestDropItems;
  bool IsActiveRetryButton = false, IsActiveRetryGrayoutButton = false;  // the latter: first a play has to be bought
};

// The window with what the skipped rounds have brought.
class StoryQuestSkipResultDialogView : public VelnorDialogViewBase<StoryQuestSkipResultDialogParameter> {
 public:
  Ref<VelnorButton> closeButton, retryButton;
  Ref<Orsik::InfiniteScrollView> scrollView;
  Ref<Label> playerLvText, playerExpText;
  Ref<Slider> playerExpGaugeSlicer;
  Ref<Battle::ResultWinExpView> resultWinView;
  LAYOUT_OF(CustomDialogViewBase, StoryQuestSkipResultDialogView, closeButton, retryButton, scrollView, playerLvText, playerExpText,
            playerExpGaugeSlicer, resultWinView);
  Task<bool> Answer() const;  // whether once more

 protected:
  void SetParameters(const StoryQuestSkipResultDialogParameter& parameter) override;
};

struct EventQuestSkipResultDialogParameter {
  int Point = 0, TotalPoint = 0, NextRewardPoint = 0;
  std::vector<CommonItem> Rewards;  // that the points have reached
  bool IsActiveRetryButton = true;
};

// The one after it, with their points in an event.
class EventQuestSkipResultDialogView : public VelnorDialogViewBase<EventQuestSkipResultDialogParameter> {
 public:
  Ref<Label> scoreText, totalScoreText, nextRewardScoreText;
  Ref<Orsik::InfiniteScrollView> rewardsScrollView;
  Ref<Object> rewardsScrollViewEmpty;
  Ref<VelnorButton> closeButton, retryButton;
  LAYOUT_OF(CustomDialogViewBase, EventQuestSkipResultDialogView, scoreText, totalScoreText, nextRewardScoreText, rewardsScrollView,
            rewardsScrollViewEmpty, closeButton, retryButton);
  Task<bool> Answer() const {  // whether once more
    return Merge(retryButton->OnClick().As(true), Merge(closeButton->OnClick(), OnClickModal()).As(false)).First();
  }

 protected:
  void SetParameters(const EventQuestSkipResultDialogParameter& parameter) override;
};

// Asks how often, skips, and shows the spoils; again, while the player wants it.
Task<> SkipQuest(Ref<QuestModelBase> model, QuestOrigin origin, int deckIndex);

}  // namespace Velnor
