#pragma once
#include "engine/base/date_time.h"

// Master tables count time in seconds since 1970 in UTC. A date-time handed in is read as a clock at +09:00, whatever its kind;
// one handed out shows the device's clock. A period holds its start but not its end.
namespace Velnor::MasterUtility {

int ToMasterDateTime(Engine::DateTime dateTime);
int ToMasterDateTime(Engine::DateTimeOffset dateTimeOffset);
Engine::DateTime DateTimeFromMaster(int masterDateTime);
Engine::DateTimeOffset DateTimeOffsetFromMaster(int masterDateTime);

inline bool WithinPeriod(int value, int startAt, int endAt) { return value >= startAt && value < endAt; }
inline bool WithinPeriod(auto value, int startAt, int endAt) { return WithinPeriod(ToMasterDateTime(value), startAt, endAt); }
inline bool HasPeriodSpecified(int startAt, int endAt) { return startAt < endAt; }

}  // namespace Velnor::MasterUtility
