#pragma once
#include "TovakCoreLib/base/DateTime.h"

namespace TovakCoreLib {

// Conversions for the device's time zone, which TZ can override. When daylight saving time starts or ends, the skipped
// or repeated hour counts as standard time.

// Returns the point in time of a date, which is in local time unless its kind is Utc.
DateOffset toOffset(const DateTime& time);
// Returns the same point in time in the device's time zone.
DateOffset toLocal(const DateOffset& time);

}  // namespace TovakCoreLib
