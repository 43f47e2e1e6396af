#pragma once
#include "common/constants.h"

namespace Velnor::Battle {

// The first fight, from the step that the player has reached.
struct TutorialBattleArguments {
  Server::Const::MasterConst::TutorialId TutorialId{};
};

}  // namespace Velnor::Battle
