/*
 * Fills and opens the dialogs that follow a battle: the player's level up and the quest missions.
 * ShowPlayerLevelUp passes two levels, and the view looks up the limits that belong to each and
 * hands every pair to a Status, which decides how to highlight it. ShowQuestMissions passes
 * ready-made rows, which the view spreads over the fixed slots of its layout.
 */
#include "dialog/result_dialogs.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "datastore/player_levels.h"

namespace Velnor {

// Dims the limits that haven't changed.
void BattleResultPlayerLvUpDialogView::Status::Show(int before, int after) {
  previous->text = std::to_string(before);
  current->text = std::to_string(after);
  // Only a rise counts as a change: 100 to 105 gets the increase color and full opacity, while 50
  // to 50 stays white at 0.4.
  current->color = GetColor(before < after ? ColorType::Increase : ColorType::CommonWhiteText);
  object->Get<CanvasGroup>()->alpha = before < after ? 1 : 0.4f;
}

void BattleResultPlayerLvUpDialogView::SetParameters(const BattleResultPlayerLvUpDialogParameter& parameter) {
  levelText->text = std::to_string(parameter.CurrentPlayerLevel);
  // The parameter carries only the levels; all ten limits shown below come from these two records.
  const auto before = PlayerLevelsExtensions::FindRecordFromLevel(parameter.PrevPlayerLevel);
  const auto after = PlayerLevelsExtensions::FindRecordFromLevel(parameter.CurrentPlayerLevel);
  actionPointStatus->Show(before->MaxActionPoint, after->MaxActionPoint);
  pvpStatus->Show(before->MaxPvpMember, after->MaxPvpMember);
  vuvoStatus->Show(before->MaxVuvoLevel, after->MaxVuvoLevel);
  characterStatus->Show(before->MaxCharacterCount, after->MaxCharacterCount);
  stillStatus->Show(before->MaxStillCount, after->MaxStillCount);
}

Task<> ShowPlayerLevelUp(int before, int after) {
  if (after > before) co_await CustomDialog<BattleResultPlayerLvUpDialogView>::Show({before, after});
}

// ---------------------------------------------------------------- missions

void QuestMissionRewardItem::SetData(const ListItemData& row) {
  missionNameText->text = row.Name;
  rewardItemText->text = TextManager::Format("COMMON_CROSS", RewardUtility::MakeDispItemName(row.Reward), row.Reward.ItemCount);
  rewardIconView->Refresh(row.Reward, false);
  // The mask and the two stars follow the same flag, so exactly one star is visible, also when a
  // row is set again.
  clearMaskObj->SetActive(row.IsClear);
  starOn->SetActive(row.IsClear);
  starOff->SetActive(!row.IsClear);
}

void QuestMissionDetailsDialogView::SetParameters(const QuestMissionDetailsDialogParameter& parameter) {
  // Runs over the slots, not the data, so that unused slots get hidden. With two missions and
  // three slots, i = 2 hides the last one.
  for (size_t i = 0; i < QuestMissionRewardItems.size(); ++i) {
    const bool isThere = i < parameter.ListItemData.size();
    QuestMissionRewardItems[i]->object->SetActive(isThere);
    if (isThere) QuestMissionRewardItems[i]->SetData(parameter.ListItemData[i]);
  }
  completeRewardItem->object->SetActive(parameter.CompleteMissionData.has_value());
  if (parameter.CompleteMissionData) completeRewardItem->SetData(*parameter.CompleteMissionData);
}

Task<> ShowQuestMissions(QuestMissionDetailsDialogParameter parameter) {
  return CustomDialog<QuestMissionDetailsDialogView>::Show(std::move(parameter));
}

}  // namespace Velnor
