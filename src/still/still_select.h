#pragma once
#include "datastore/still_data.h"
#include "unit/unit_task.h"

namespace Velnor {

using Model::Still::StillData;

// Reasons why a still can't be selected. Each list uses those that apply to it, in order of priority.
using IStillSelectableCheck = Refusal<StillData>;
extern const IStillSelectableCheck StillSelectableCheckFavorite, StillSelectableCheckEquip, StillSelectableCheckLock,
    StillSelectableCheckLevelMax, StillSelectableCheckDrawEffect;

// Actions that start with the selection of a still.
using StillTask = UnitTask<StillData>;
const std::vector<StillTask>& StillTasks();

// Arguments of the screen that upgrades a still.
struct StillArguments {
  UserStillId id;
};

}  // namespace Velnor
