#pragma once

namespace Velnor {

// Arguments of an event's page.
struct EventOverviewArguments {
  int EventScheduleId = 0;
  bool IsBanner = false;  // opened from a banner or mission: the events have to be loaded first
};

void PlayEventMusic(int scheduleId);  // of its first episode; without one, the current music continues

}  // namespace Velnor
