/*
 * Declares three windows that each keep one callback and a static pointer to the open window.
 * Their buttons end in Close, which answers the callback once.
 */
#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Windows for accounts of the game's own, which no build offers now.
namespace Kelvo {

class LoginAccountWindow : public Component {
 public:
  Live<Label> tmp_labelId, tmp_labelPw;
  FIELDS(tmp_labelId, tmp_labelPw)
  static inline Live<LoginAccountWindow> instance;
  static void Show(Callback<bool> callback);  // passes true if the player has cancelled
  void Ok() {}
  void Cancel() { Close(true); }
  void Close(bool cancelled);

 private:
  Callback<bool> resultCallback_;
};

class AccountConfirmWindow : public Component {
 public:
  Live<Label> tmp_labelId, tmp_labelPw;
  FIELDS(tmp_labelId, tmp_labelPw)
  static inline Live<AccountConfirmWindow> instance;
  // Works on a window that exists already, while the static Show of the other two loads one.
  void ShowWindow(const Text& id, const Secret<Text>& pw, Callback<bool> callback);
  void Ok() { Close(true); }
  void Cancel() { Close(false); }
  // The callback receives true for Ok and false for Cancel; in LoginAccountWindow, Cancel passes
  // true.
  void Close(bool yes);

 private:
  Callback<bool> resultCallback_;
};

class FacebookLoginWindow : public Component {
 public:
  FIELDS()
  static inline Live<FacebookLoginWindow> instance;
  static void Show(Callback<> callback);
  void Login() {}
  void Close();

 private:
  Callback<> callback_;
};

}  // namespace Kelvo
