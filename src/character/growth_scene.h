#pragma once
#include "character/character_unit.h"
#include "unit/growth_scene.h"

namespace Velnor {

using GrowthSceneBase = UnitGrowthScene<CharacterUnit>;

}  // namespace Velnor
