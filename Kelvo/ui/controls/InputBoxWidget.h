#pragma once
#include "Kelvo/ui/game/PetBtn.h"

namespace Kelvo {

// Asks for the name of a pet.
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
  void OnConfirm();  // not without a name
  void OnClose();
  Callback<Text> onConfirmCallback_;
  Callback<> onCancelCallback_;
};

// Keeps a text of many lines at the number of them that there is room for.
class InputFieldLineControl : public Component {
 public:
  int LineLimit = 3;
  FIELDS(LineLimit)

  void onWake() override;

 private:
  void OnChanged(const Text& text);  // nobody types a line too many
  void OnEnd(const Text& text);      // and what was pasted is cut
  Live<TextInput> field_;
  Text before_ = "";
};

}  // namespace Kelvo
