#include "Kelvo/login/LoginMessageWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LoginMessageWindow)

void LoginMessageWindow::Show(const Text&, Callback<bool>, const FormatArgs&) {}
void LoginMessageWindow::ShowYesNo(const Text&, Callback<bool>, const FormatArgs&) {}
void LoginMessageWindow::ShowError(const Text&, Callback<bool>, const FormatArgs&) {}
void LoginMessageWindow::ShowErrorMsg(const Text&, Callback<bool>) {}

}  // namespace Kelvo
