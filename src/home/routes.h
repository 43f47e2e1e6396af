#pragma once
#include "common/scene_number.h"
#include "engine/core/task.h"

namespace Velnor {

// Opens the screen that a banner, offer or mission links to. `referenceId` selects what it shows, e.g. a shop, a gacha or an episode.
// Returns false if there is no such screen.
Engine::Task<bool> ChangeSceneFromNumber(Server::Const::MasterConst::SceneNumber sceneNumber, int referenceId);

}  // namespace Velnor
