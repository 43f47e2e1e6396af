#pragma once
#include "core/scene_name.h"
#include "net/constants.h"

namespace Velnor::SceneNumberExtensions {
SceneName ToSceneName(Server::Const::MasterConst::SceneNumber sceneNumber);  // some numbers have no screen: an error
}  // namespace Velnor::SceneNumberExtensions
