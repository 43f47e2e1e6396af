#pragma once
#include "character/character_unit.h"
#include "unit/growth_presenter.h"

namespace Velnor {

using CharacterGrowthPresenter = UnitGrowthPresenter<CharacterUnit>;

}  // namespace Velnor
