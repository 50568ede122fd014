/*
 * Logs an event if its name occurs in eventsToReceive, which is searched as plain text, so the
 * kind of separator doesn't matter.
 */
#include "Kelvo/devtools/workbenches/LifeCycleLogger.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(LifeCycleLogger)

void LifeCycleLogger::log(std::string_view event) const {
  if (eventsToReceive.view().find(event) != std::string_view::npos)
    Logger::log(format("[LifeCycleLogger] {0} {1} {2} ", node().name, DebugText, event));
}

}  // namespace Kelvo
