#pragma once
#include "quest/quest_model_base.h"

// The windows of an event's page. Each function ends when its window is closed.
namespace Velnor {

struct EventRankingWindowPresenter {  // who leads, and where the player stands
  static Task<> OpenWindow(Ref<QuestModelBase> model, Models::EventQuestSchedule schedule);
};
struct EventRewardWindowPresenter {  // for points, and for the rank in the end
  static Task<> OpenWindow(Models::EventQuestSchedule schedule);
};

}  // namespace Velnor
