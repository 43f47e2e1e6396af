#pragma once
#include "datastore/item_data.h"
#include "quest/quest_model_base.h"

namespace Velnor {

int ActionPointsOf(const Model::Item::ItemData& item, int count);  // that so many of it bring back

// When the stamina is short: by an item, or by rubies and crystals. Whether any came back.
Task<bool> ShowRecoverStaminaConfirmDialog(Ref<QuestModelBase> model);

}  // namespace Velnor
