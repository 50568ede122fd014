#pragma once

namespace TovakCoreLib::TimeUtil {

// From now on this thread goes by the device's clock, whatever the others synchronise: for a server that runs beside a
// client.
void useOwnClock();
bool hasOwnClock();

}  // namespace TovakCoreLib::TimeUtil
