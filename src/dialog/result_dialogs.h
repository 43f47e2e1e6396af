#pragma once
#include "dialog/dialog.h"
#include "ui/reward.h"

// Dialogs about the results of battles.
namespace Velnor {

// ---------------------------------------------------------------- level up of the player

struct BattleResultPlayerLvUpDialogParameter {
  int PrevPlayerLevel = 0, CurrentPlayerLevel = 0;
};

class BattleResultPlayerLvUpDialogView : public ClosableDialogViewBase<BattleResultPlayerLvUpDialogParameter> {
 public:
  // One of the player's limits, e.g. the maximum stamina, before and after the level up.
  class Status : public ViewBase {
   public:
    Ref<Label> previous, current;
    LAYOUT_OF(ViewBase, Status, previous, current);
    void Show(int before, int after);
  };
  LAYOUT_OF(ClosableDialogViewBase, BattleResultPlayerLvUpDialogView, levelText, actionPointStatus, pvpStatus, vuvoStatus, characterStatus,
            stillStatus);

 protected:
  void SetParameters(const BattleResultPlayerLvUpDialogParameter& parameter) override;

 private:
  Ref<Label> levelText;
  Ref<Status> actionPointStatus, pvpStatus, vuvoStatus, characterStatus, stillStatus;
};
Task<> ShowPlayerLevelUp(int before, int after);  // does nothing if the level hasn't risen

// ---------------------------------------------------------------- quest missions

class QuestMissionRewardItem : public ViewBase {
 public:
  struct ListItemData {
    std::string Name;
    CommonItem Reward;
    bool IsClear = false;
  };
  Ref<Object> starOn, starOff, clearMaskObj;
  Ref<Label> missionNameText, rewardItemText;
  Ref<RewardIconView> rewardIconView;
  LAYOUT_OF(ViewBase, QuestMissionRewardItem, starOn, starOff, clearMaskObj, missionNameText, rewardItemText, rewardIconView);
  void SetData(const ListItemData& row);
};

struct QuestMissionDetailsDialogParameter {
  std::vector<QuestMissionRewardItem::ListItemData> ListItemData;           // up to three
  std::optional<QuestMissionRewardItem::ListItemData> CompleteMissionData;  // for clearing all of them
};

class QuestMissionDetailsDialogView : public ClosableDialogViewBase<QuestMissionDetailsDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, QuestMissionDetailsDialogView, QuestMissionRewardItems, completeRewardItem);

 protected:
  void SetParameters(const QuestMissionDetailsDialogParameter& parameter) override;

 private:
  std::vector<Ref<QuestMissionRewardItem>> QuestMissionRewardItems;
  Ref<QuestMissionRewardItem> completeRewardItem;
};
Task<> ShowQuestMissions(QuestMissionDetailsDialogParameter parameter);

}  // namespace Velnor
