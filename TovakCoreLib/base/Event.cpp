#include "TovakCoreLib/base/Event.h"

#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib::detail {

void logHandlerFailure() { Logger::exception("in an event's handler"); }

}  // namespace TovakCoreLib::detail
