#pragma once

namespace TovakCoreLib::TimeUtil {

// Makes this thread use the device's clock, whatever other threads synchronize. For a server that runs in the same
// process as a client.
void useThreadClock();
bool hasThreadClock();

}  // namespace TovakCoreLib::TimeUtil
