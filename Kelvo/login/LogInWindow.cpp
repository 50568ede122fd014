#include "Kelvo/login/LogInWindow.h"

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LogInWindow)

void LogInWindow::Show() {}

}  // namespace Kelvo
