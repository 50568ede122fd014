#pragma once
#include "Kelvo/ui/game/PetBtn.h"

namespace Kelvo {

// Pop-up that asks for a pet's name.
class InputBoxWidget : public Component {
 public:
  Live<PetBtn> petIcon;
  Live<TextInput> input;
  Live<Node> Btn_Confirm, Btn_Close;
  FIELDS(petIcon, input, Btn_Confirm, Btn_Close)

  void Show(const Ref<PetSchema>& pet, Callback<Text> onConfirm, Callback<> onCancel);
  void Hide() { node().setActive(false); }
  Text message() const;

  void onWake() override;
  void onDestroy() override;

 private:
  void OnConfirm();  // does nothing if the name is blank
  void OnClose();
  Callback<Text> onConfirmCallback_;
  Callback<> onCancelCallback_;
};

// Limits the number of lines in a multi-line text input.
class InputFieldLineControl : public Component {
 public:
  int LineLimit = 3;
  FIELDS(LineLimit)

  void onWake() override;

 private:
  void OnChanged(const Text& text);  // rejects a typed line break beyond the limit
  void OnEnd(const Text& text);      // cuts off extra lines, which may have been pasted
  Live<TextInput> field_;
  Text before_ = "";
};

}  // namespace Kelvo
