#pragma once
#include <any>

#include "character/character_kind.h"
#include "common/scene_number.h"
#include "unit/unit_task.h"

namespace Velnor {

// All that growth screens and the still board are told.
struct CharacterArguments {
  UserCharacterId id;
};

using CharacterSelectArguments = SelectArguments;
using CharacterTask = UnitTask<CharacterData, OrderFilterKey>;
const CharacterTask& CharacterTaskFor(SceneName next);
bool IsReady(const CharacterTask& task, const CharacterData& character);  // all that it takes is there: a badge says so

// Where master data and the server send a player: a mission, an offer. Growth asks first for whom.
void ChangeSceneDefault(Server::Const::MasterConst::SceneNumber sceneNumber);

}  // namespace Velnor
