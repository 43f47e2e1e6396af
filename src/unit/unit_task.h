#pragma once
#include "common/scene_name.h"
#include "ui/grid/data_list.h"

namespace Velnor {

// Arguments of the selection screen: the screen that follows it.
struct SelectArguments {
  SceneName next;
};

// Action on one character or still, e.g. an upgrade. It has a screen of its own, which opens after the selection.
template <class Data>
struct UnitTask {
  SceneName NextScene;
  const char* Message;  // text key of the instructions
  const char* ListName;  // name under which sort order and filter of the selection are saved
  std::vector<Refusal<Data>> SelectableChecks;  // reasons why a unit can't be selected

  const Refusal<Data>* FindRefusal(const Data& unit) const {  // null: selectable
    const auto found = std::ranges::find_if(SelectableChecks, [&](auto& refusal) { return refusal.holds(unit); });
    return found == SelectableChecks.end() ? nullptr : &*found;
  }
};

}  // namespace Velnor
