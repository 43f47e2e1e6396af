#pragma once
#include "quest/quest_model_base.h"

// The windows of an event's page. Each function ends when its window is closed.
namespace Velnor {

Task<> ShowEventRanking(Ref<QuestModelBase> model, Models::EventQuestSchedule schedule);  // who leads, and where the player stands
Task<> ShowEventRewards(Models::EventQuestSchedule schedule);                             // for points, and for the rank in the end

}  // namespace Velnor
