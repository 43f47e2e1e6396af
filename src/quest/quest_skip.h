#pragma once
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

// How often a quest is skipped, and what that takes.
class StoryQuestSkipDialogView : public VelnorDialogViewBase<StoryQuestSkipDialogParameter> {
 public:
  Ref<VelnorButton> closeButton, skipButton, maxSkipButton;
  std::vector<Ref<VelnorButton>> stepButtons;  // -10, -1, +1, +10
  Ref<Label> skipCountText, useStaminaBeforeText, useStaminaAfterText, useSkipTicketBeforeText, useSkipTicketAfterText, playableText;
  Ref<RewardIconView> skipTicketIcon;
  LAYOUT_OF(DialogView, StoryQuestSkipDialogView, closeButton, skipButton, maxSkipButton, stepButtons, skipCountText, useStaminaBeforeText,
            useStaminaAfterText, useSkipTicketBeforeText, useSkipTicketAfterText, playableText, skipTicketIcon);

  void OnStart() override;
  Task<int> Answer() const;  // how many plays; 0: none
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
int SkipTicketCount(MasterItemId ticket);  // that the player has

struct StoryQuestSkipRoundResultData {
  int Round = 0;
  std::vector<CommonItem> Items;
};
class StoryQuestSkipResultDialogScrollItemView : public TypedViewBase<StoryQuestSkipRoundResultData> {
 public:
  Ref<Label> roundText;
  std::vector<Ref<RewardIconView>> rewardViews;
  LAYOUT_OF(ViewBase, StoryQuestSkipResultDialogScrollItemView, roundText, rewardViews);
  void Refresh(const StoryQuestSkipRoundResultData& round) override;
};

struct StoryQuestSkipResultDialogParameter {
  std::vector<StoryQuestSkipRoundResultData> QuestDropItems;
  bool IsActiveRetryButton = false;
};

// What the skipped rounds have brought.
class StoryQuestSkipResultDialogView : public VelnorDialogViewBase<StoryQuestSkipResultDialogParameter> {
 public:
  Ref<VelnorButton> closeButton, retryButton;
  Ref<Orsik::InfiniteScrollView> scrollView;
  Ref<Label> playerLvText, playerExpText;
  Ref<Slider> playerExpGaugeSlicer;
  LAYOUT_OF(DialogView, StoryQuestSkipResultDialogView, closeButton, retryButton, scrollView, playerLvText, playerExpText, playerExpGaugeSlicer);
  Task<bool> Answer() const;  // whether once more

 protected:
  void SetParameters(const StoryQuestSkipResultDialogParameter& parameter) override;
};

// Asks how often, skips, and shows the spoils; again, while the player wants it.
Task<> SkipQuest(Ref<QuestModelBase> model, QuestOrigin origin, int deckIndex, std::optional<int> playableCount = {});

}  // namespace Velnor
