#pragma once
#include "quest/quest_model_base.h"

namespace Velnor {

// When the stamina is short: by an item, or by rubies and crystals. Whether any came back.
Task<bool> ShowRecoverStaminaConfirmDialog(Ref<QuestModelBase> model);

}  // namespace Velnor
