#pragma once
#include "datastore/still_data.h"
#include "unit/unit_task.h"

namespace Velnor {

using Model::Still::StillData;

// Why one can't be chosen. A list takes those that hold for it, in the order in which they count.
using IStillSelectableCheck = Refusal<StillData>;
extern const IStillSelectableCheck StillSelectableCheckFavorite, StillSelectableCheckEquip, StillSelectableCheckLock,
    StillSelectableCheckLevelMax, StillSelectableCheckDrawEffect;

// What can be done with one still that is picked first.
using StillTask = UnitTask<StillData, StillOrderFilterKey>;
const std::vector<StillTask>& StillTasks();

// All that the screen is told that makes one stronger.
struct StillArguments {
  UserStillId id;
};

}  // namespace Velnor
