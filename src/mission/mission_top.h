#pragma once
#include "common/constants/missions.h"

namespace Velnor {

// Arguments of the mission screen; optional.
struct MissionTopSceneArguments {
  Server::Const::ServerConst::MissionCategory MissionCategory{};  // tab that is open first
};

}  // namespace Velnor
