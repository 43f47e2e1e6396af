#pragma once
#include "common/scene_name.h"
#include "ui/grid/data_list.h"

namespace Velnor {

// Arguments of the selection screen: the screen that follows it.
struct SelectArguments {
  SceneName next;
};

// Action on one character or still, which has a screen of its own.
template <class Data>
struct UnitTask {
  SceneName NextScene;
  const char* Message;  // text key of the instructions
  const char* ListName;  // for its saved sort order and filter
  std::vector<Refusal<Data>> SelectableChecks;  // units that can't be selected

  const Refusal<Data>* FindRefusal(const Data& unit) const {  // null: selectable
    const auto found = std::ranges::find_if(SelectableChecks, [&](auto& refusal) { return refusal.holds(unit); });
    return found == SelectableChecks.end() ? nullptr : &*found;
  }
};

}  // namespace Velnor
