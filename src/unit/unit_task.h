#pragma once
#include "common/scene_name.h"
#include "ui/grid/data_list.h"

namespace Velnor {

// For whom one is picked: the screen that goes on with the one.
struct SelectArguments {
  SceneName next;
};

// What can be done with one character or still, each on a screen of its own.
template <class Data, class Key>
struct UnitTask {
  SceneName NextScene;
  const char* Message;  // the key of what a player is asked
  Key OrderFilterKey;
  std::vector<Refusal<Data>> SelectableChecks;  // who can't have it done

  const Refusal<Data>* WhyNot(const Data& unit) const {  // or none
    const auto found = std::ranges::find_if(SelectableChecks, [&](auto& refusal) { return refusal.holds(unit); });
    return found == SelectableChecks.end() ? nullptr : &*found;
  }
};

}  // namespace Velnor
