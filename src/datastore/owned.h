#pragma once
#include "common/constants.h"
#include "datastore/data_store.h"

namespace Velnor::Model {

// Returns how much the player owns of a reward, price or material. Throws for event points, which each event counts separately: see
// EventQuestDataStore.
int CountOwned(AppConst::Category category, int referenceId);

}  // namespace Velnor::Model
