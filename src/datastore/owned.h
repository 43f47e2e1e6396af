#pragma once
#include "common/constants.h"
#include "datastore/data_store.h"

namespace Velnor::Model {

// How much the player has of what can be a reward, a price or a material. Points of events aren't one sum: see EventQuestDataStore.
int CountOwned(AppConst::Category category, int referenceId);

}  // namespace Velnor::Model
