#pragma once
#include "engine/base/named_enum.h"

namespace Velnor::Model {

// How an entry of a list that the player chooses from is drawn.
NAMED_ENUM(SelectableState, NotSelected = 0, Selected, Unselectable, Limited)

struct ISelectableData {
  SelectableState State = SelectableState::NotSelected;
};

}  // namespace Velnor::Model
