#pragma once

namespace Velnor {

// The page of one event is entered with this.
struct EventOverviewArguments {
  int EventScheduleId = 0;
  bool IsBanner = false;  // whether the events have to be loaded first
};

}  // namespace Velnor
