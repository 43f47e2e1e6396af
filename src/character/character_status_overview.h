#pragma once
#include "datastore/character_data.h"
#include "ui/facts.h"
#include "unit/status_overview.h"

namespace Velnor {

class CharacterStatusOverviewView : public StatusOverview<CharacterDataSender, Model::Character::CharacterData> {
 public:
  LAYOUT_OF(StatusOverview, CharacterStatusOverviewView);
};

}  // namespace Velnor
