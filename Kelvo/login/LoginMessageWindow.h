#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Tells and asks before the game has its own windows. The next text takes the place of the last, with its callback.
class LoginMessageWindow : public Component {
 public:
  Live<Button> Btn_Ok, Btn_Yes, Btn_No;
  Live<Label> tmp_msg;
  FIELDS(Btn_Ok, Btn_Yes, Btn_No, tmp_msg)

  // The callback gets true for OK and yes.
  void Show(const Text& key, Callback<bool> callback, const FormatArgs& args = {});
  void ShowYesNo(const Text& key, Callback<bool> callback, const FormatArgs& args = {});
  void ShowError(const Text& key, Callback<bool> callback, const FormatArgs& args = {});
  void ShowErrorMsg(const Text& text, Callback<bool> callback);  // as it stands

  void onWake() override;

 private:
  void open(bool yesno, const Text& text, Callback<bool> callback);
  void answer(bool yes);
  Callback<bool> callback_;
};

}  // namespace Kelvo
