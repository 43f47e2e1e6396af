#pragma once
#include "common/constants.h"
#include "common/scene_name.h"

namespace Velnor::SceneNumberExtensions {
SceneName ToSceneName(Server::Const::MasterConst::SceneNumber sceneNumber);  // some numbers have no screen: an error
}  // namespace Velnor::SceneNumberExtensions
