#pragma once
#include <any>

#include "character/character_kind.h"
#include "common/scene_number.h"
#include "unit/unit_task.h"

namespace Velnor {

// Arguments of the upgrade screens and the still board.
struct CharacterArguments {
  UserCharacterId id;
};

using CharacterSelectArguments = SelectArguments;
using CharacterTask = UnitTask<CharacterData>;
const CharacterTask& CharacterTaskFor(SceneName next);
bool IsReady(const CharacterTask& task, const CharacterData& character);  // shown as a badge: an evolution or limit break is possible now

// Opens the screen that master data or the server refer to, e.g. for a mission. Upgrade screens are preceded by the selection of a unit.
void ChangeSceneDefault(Server::Const::MasterConst::SceneNumber sceneNumber);

}  // namespace Velnor
