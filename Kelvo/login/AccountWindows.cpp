/*
 * Loads, shows and closes the account windows. The two static Show methods go through load, which
 * records the window as the open instance before its callback is stored; each Close goes through
 * the shared close helper, which hands the answer to that callback.
 */
#include "Kelvo/login/AccountWindows.h"

#include "engine/ui/Label.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LoginAccountWindow, AccountConfirmWindow, FacebookLoginWindow)

// Destroys the window before calling back, so that the callback can open the next one.
template <class Window, class Answer, class... Values>
static void close(Window& window, Answer& callback, Values... values) {
  // Moves the callback into a local first, since the member goes away with the window.
  auto answer = std::exchange(callback, nullptr);
  Window::instance = nullptr;
  destroy(window.node());
  if (answer) answer(values...);
}

// Gives null and clears instance if nothing is loaded; Show then drops its callback uncalled.
template <class Window>
static Live<Window> load(const Text& path) {
  auto made = ResourceLoadHelper::LoadByPath(path, true, nullptr);
  return Window::instance = made ? made->get<Window>() : nullptr;
}

void LoginAccountWindow::Show(Callback<bool> callback) {
  if (auto window = load<LoginAccountWindow>("ui/Login_LoginID")) window->resultCallback_ = std::move(callback);
}
void LoginAccountWindow::Close(bool cancelled) { close(*this, resultCallback_, cancelled); }

void AccountConfirmWindow::ShowWindow(const Text& id, const Secret<Text>& pw, Callback<bool> callback) {
  resultCallback_ = std::move(callback);
  tmp_labelId->setText(id);
  // Shows one asterisk per unit of length, so a length of 5 gives "*****".
  tmp_labelPw->setText(std::string(pw.reveal().length(), '*'));
  instance = *this;
}
void AccountConfirmWindow::Close(bool yes) { close(*this, resultCallback_, yes); }

void FacebookLoginWindow::Show(Callback<> callback) {
  if (auto window = load<FacebookLoginWindow>("ui/Facebook_Login")) window->callback_ = std::move(callback);
}
void FacebookLoginWindow::Close() { close(*this, callback_); }

}  // namespace Kelvo
