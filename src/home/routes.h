#pragma once
#include "common/scene_number.h"
#include "engine/core/task.h"

namespace Velnor {

// Where banners, offers and missions lead: the number of a screen, and the id of what is opened there. Whether that is another
// screen; what doesn't exist yet says so.
Engine::Task<bool> ChangeSceneFromNumber(Server::Const::MasterConst::SceneNumber sceneNumber, int referenceId);

}  // namespace Velnor
