/*
 * Answers the calls for message windows without opening one: the show functions and
 * GetMessageWindow() give back an empty Live, and isMessageWindowActive() is false. Callbacks and
 * actions passed in are dropped unrun, so a caller that goes on only from its callback doesn't go
 * on here, and one that uses the returned window has to test it first. No state is kept from one
 * call to the next.
 */
#include "Kelvo/ui/MessageWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MessageWindow)

Live<MessageWindow> MessageWindow::ShowNotice(const Text&) { return {}; }
Live<MessageWindow> MessageWindow::ShowOk(const Text&, MessageWindowCallback, const FormatArgs&) { return {}; }
Live<MessageWindow> MessageWindow::ShowOk(const Text&, const Text&, MessageWindowCallback, const FormatArgs&) {
  return {};
}
Live<MessageWindow> MessageWindow::ShowOkMsg(const Text&, MessageWindowCallback) { return {}; }
Live<MessageWindow> MessageWindow::ShowYesNo(const Text&, MessageWindowCallback, const FormatArgs&) { return {}; }
Live<MessageWindow> MessageWindow::ShowPriceYesNo(const PriceInfo&, const Text&, MessageWindowCallback,
                                                  const FormatArgs&) {
  return {};
}
Live<MessageWindow> MessageWindow::ShowPriceYesNo(const StorePriceInfo&, const Text&, MessageWindowCallback,
                                                  const FormatArgs&) {
  return {};
}
Live<MessageWindow> MessageWindow::ShowYesOtherNo(const Text&, MessageWindowCallback, MessageWindowCallback,
                                                  const Text&, const FormatArgs&) {
  return {};
}
void MessageWindow::ShowConfirmWindowIf(bool, const Text&, Callback<>, const FormatArgs&) {}
void MessageWindow::CloseWnd() {}
bool MessageWindow::isMessageWindowActive() { return {}; }
Live<MessageWindow> MessageWindow::GetMessageWindow() { return {}; }

}  // namespace Kelvo
