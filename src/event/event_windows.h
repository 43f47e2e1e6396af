#pragma once
#include "quest/quest_model_base.h"

// Dialogs of an event's page. Each task completes when its dialog is closed.
namespace Velnor {

struct EventRankingWindowPresenter {  // top positions, and those around the player
  static Task<> OpenWindow(Ref<QuestModelBase> model, Models::EventQuestSchedule schedule);
};
struct EventRewardWindowPresenter {  // rewards for points and for the final rank
  static Task<> OpenWindow(Models::EventQuestSchedule schedule);
};

}  // namespace Velnor
