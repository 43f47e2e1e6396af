#pragma once

namespace Velnor {

// The page of one event is entered with this.
struct EventOverviewArguments {
  int EventScheduleId = 0;
  bool IsBanner = false;  // whether the events have to be loaded first
};

void PlayEventMusic(int scheduleId);  // that of its first episode; none: what plays goes on

}  // namespace Velnor
