/*
 * Shows one reusable window for messages and yes-or-no questions. The public methods choose the
 * text and pass it to open(), which sets the buttons and keeps the callback. The buttons and the
 * back key all end in answer(), which hides the window and reports the choice.
 */
#include "Kelvo/login/LoginMessageWindow.h"

#include <climits>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LoginMessageWindow)

void LoginMessageWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Ok, *this, [](LoginMessageWindow& self) { self.answer(true); });
  GUIHelper::AddButtonHandler(Btn_Yes, *this, [](LoginMessageWindow& self) { self.answer(true); });
  GUIHelper::AddButtonHandler(Btn_No, *this, [](LoginMessageWindow& self) { self.answer(false); });
  // The back key means No for a question. A plain message has no active Btn_No, so there it means
  // OK.
  Layer::add(node(), *this, [](LoginMessageWindow& self) { self.answer(!self.Btn_No->node().active()); });
}

// Falls back to built-in texts, since the version check may fail before others are loaded.
static Text textOf(const Text& category, const Text& key, const FormatArgs& args) {
  if (!LocalStringMgr::Instance) return GUIHelper::fillText(LocalStringMgr::GetBuiltInMsg(key), args);
  if (category != "errormsgs" || LocalStringMgr::hasString(category, key))
    return LocalStringMgr::getFormat(category, key, args);
  // An error without a text shows the general message, with its key in small letters below, so
  // that it can still be identified.
  return LocalStringMgr::getString(category, "UnknownError") + "\n<size=12>" + key + "</size>";
}

void LoginMessageWindow::Show(const Text& key, Callback<bool> callback, const FormatArgs& args) {
  open(false, textOf("messagewindow", key, args), std::move(callback));
}
void LoginMessageWindow::ShowYesNo(const Text& key, Callback<bool> callback, const FormatArgs& args) {
  open(true, textOf("messagewindow", key, args), std::move(callback));
}
void LoginMessageWindow::ShowError(const Text& key, Callback<bool> callback, const FormatArgs& args) {
  open(false, textOf("errormsgs", key, args), std::move(callback));
}
void LoginMessageWindow::ShowErrorMsg(const Text& text, Callback<bool> callback) {
  open(false, text, std::move(callback));
}

void LoginMessageWindow::open(bool yesno, const Text& text, Callback<bool> callback) {
  node().setActive(true);
  // One window serves both kinds, so each call must set all three buttons.
  Btn_Ok->node().setActive(!yesno);
  Btn_Yes->node().setActive(yesno);
  Btn_No->node().setActive(yesno);
  tmp_msg->setText(text);
  callback_ = std::move(callback);
  node().setIndex(INT_MAX);  // in front of all siblings
}

void LoginMessageWindow::answer(bool yes) {
  // The window is hidden and callback_ emptied before the call, since the callback may show the
  // next message. In the reverse order, that message would be hidden at once.
  node().setActive(false);
  if (auto callback = std::exchange(callback_, nullptr)) callback(yes);
}

}  // namespace Kelvo
