#pragma once
#include "quest/quest_model_base.h"

namespace Velnor {

// Offers to restore stamina with an item, or for rubies and crystals. Returns whether the player has done so.
Task<bool> ShowRecoverStaminaConfirmDialog(Ref<QuestModelBase> model);

}  // namespace Velnor
