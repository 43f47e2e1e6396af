#pragma once
#include "common/constants/missions.h"

namespace Velnor {

// The missions are entered with this, or with nothing.
struct MissionTopSceneArguments {
  Server::Const::ServerConst::MissionCategory MissionCategory{};  // the tab that is open
};

}  // namespace Velnor
