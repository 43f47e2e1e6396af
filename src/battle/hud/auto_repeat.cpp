#include "battle/hud/auto_repeat.h"

#include "common/constants/quests.h"
#include "datastore/user_data_store.h"

namespace Velnor::Battle {

void AutoRepeatView::Initialize(ControlType controlType, const QuestOrigin& origin) {
  object->SetActive(controlType == ControlType::AutoRepeat);
  const auto quest = FindQuest(origin);
  const int cost = quest && origin.Type != AppConst::QuestType::DailyQuestStory ? quest->ActionPoint : 0;  // a day's plays end first
  staminaRoot->SetActive(cost > 0);
  SetActionPoint(*Model::GetDataStore<Model::UserDataStore>().ActionPoint, cost);
}

void AutoRepeatView::SetActionPoint(int actionPoint, int questActionPointAmount) {
  staminaNumImage->SetNum(actionPoint);
  gainNumImage->SetNum(questActionPointAmount);
}

}  // namespace Velnor::Battle
