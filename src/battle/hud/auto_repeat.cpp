/*
 * Shows the auto-repeat panel with the player's action points and the quest's cost, refreshed at
 * each Initialize.
 */
#include "battle/hud/auto_repeat.h"

#include "common/constants/quests.h"
#include "datastore/user_data_store.h"

namespace Velnor::Battle {

void AutoRepeatView::Initialize(ControlType controlType, const QuestOrigin& origin) {
  object->SetActive(controlType == ControlType::AutoRepeat);
  const auto quest = FindQuest(origin);
  // Daily quests are limited by free plays instead.
  const int cost = quest && origin.Type != AppConst::QuestType::DailyQuestStory ? quest->ActionPoint : 0;
  // A cost of 0 hides the stamina display, which covers an unknown quest as well as daily ones.
  staminaRoot->SetActive(cost > 0);
  SetActionPoint(*Model::GetDataStore<Model::UserDataStore>().ActionPoint, cost);
}

void AutoRepeatView::SetActionPoint(int actionPoint, int questActionPointAmount) {
  staminaNumImage->SetNum(actionPoint);
  gainNumImage->SetNum(questActionPointAmount);
}

}  // namespace Velnor::Battle
