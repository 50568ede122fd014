#pragma once
#include "TovakCoreLib/base/DateTime.h"

namespace TovakCoreLib {

// The device's time zone, which follows TZ. Where clocks are changed, the hour that comes twice or never counts as
// standard time.

// The instant that a date and time means: UTC, or else read from the device's clock.
DateOffset toOffset(const DateTime& time);
// The same instant on the device's clock.
DateOffset toLocal(const DateOffset& time);

}  // namespace TovakCoreLib
