#include "Kelvo/login/ReconnectWindow.h"

namespace Kelvo {

bool ReconnectWindow::Show() { return {}; }
bool ReconnectWindow::CheckReconnectable() { return {}; }

}  // namespace Kelvo
