#include "TovakCoreLib/base/Event.h"

#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib::detail {

void logHandlerFailure() { Logger::exception("Exception in an event handler"); }

}  // namespace TovakCoreLib::detail
