#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Shows messages and questions before the game's own windows are available. A new message replaces the previous one and
// its callback.
class LoginMessageWindow : public Component {
 public:
  Live<Button> Btn_Ok, Btn_Yes, Btn_No;
  Live<Label> tmp_msg;
  FIELDS(Btn_Ok, Btn_Yes, Btn_No, tmp_msg)

  // The callback receives true for OK and Yes.
  void Show(const Text& key, Callback<bool> callback, const FormatArgs& args = {});
  void ShowYesNo(const Text& key, Callback<bool> callback, const FormatArgs& args = {});
  void ShowError(const Text& key, Callback<bool> callback, const FormatArgs& args = {});
  void ShowErrorMsg(const Text& text, Callback<bool> callback);  // the text itself, not a key

  void onWake() override;

 private:
  void open(bool yesno, const Text& text, Callback<bool> callback);
  void answer(bool yes);
  Callback<bool> callback_;
};

}  // namespace Kelvo
