#pragma once
#include "engine/base/named_enum.h"

namespace Velnor::Model {

// State of an entry in a selection list. Limited: not selected, and the maximum number is reached.
NAMED_ENUM(SelectableState, NotSelected = 0, Selected, Unselectable, Limited)

struct ISelectableData {
  SelectableState State = SelectableState::NotSelected;
};

}  // namespace Velnor::Model
