/*
 * Converts between engine times and the whole seconds stored in master tables, going through UTC
 * in both directions.
 */
#include "masterdata/master_utility.h"

#include <algorithm>

namespace Velnor::MasterUtility {

using namespace Engine;

int ToMasterDateTime(DateTime dateTime) { return ToMasterDateTime(DateTimeOffset{dateTime, {9 * TimeSpan::perHour}}); }

int ToMasterDateTime(DateTimeOffset dateTimeOffset) {
  const int64_t seconds = dateTimeOffset.ToUniversalTime().ticks / TimeSpan::perSecond - unixEpoch.ticks / TimeSpan::perSecond;
  // Clamps rather than wraps: a time after January 2038 becomes INT32_MAX, so it still compares as
  // later than ordinary dates.
  return static_cast<int>(std::clamp<int64_t>(seconds, INT32_MIN, INT32_MAX));
}

DateTimeOffset DateTimeOffsetFromMaster(int masterDateTime) {
  return {unixEpoch + TimeSpan{masterDateTime * TimeSpan::perSecond}, {}};
}
DateTime DateTimeFromMaster(int masterDateTime) { return DateTimeOffsetFromMaster(masterDateTime).ToLocalTime(); }

}  // namespace Velnor::MasterUtility
