#pragma once
#include "engine/base/date_time.h"

// Converts times of master tables, which are seconds since 1970 in UTC. A DateTime argument is read as Japanese time (+09:00), whatever its
// kind; a returned one is in the device's time zone. Periods include their start, but not their end.
namespace Velnor::MasterUtility {

int ToMasterDateTime(Engine::DateTime dateTime);
int ToMasterDateTime(Engine::DateTimeOffset dateTimeOffset);
Engine::DateTime DateTimeFromMaster(int masterDateTime);
Engine::DateTimeOffset DateTimeOffsetFromMaster(int masterDateTime);

inline bool WithinPeriod(int value, int startAt, int endAt) { return value >= startAt && value < endAt; }
inline bool WithinPeriod(auto value, int startAt, int endAt) { return WithinPeriod(ToMasterDateTime(value), startAt, endAt); }
inline bool HasPeriodSpecified(int startAt, int endAt) { return startAt < endAt; }

}  // namespace Velnor::MasterUtility
