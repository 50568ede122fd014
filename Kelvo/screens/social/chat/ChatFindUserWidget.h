#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Finds another player by name, and shows his details.
class ChatFindUserWidget : public WidgetBase {
 public:
  Live<TextInput> input;
  Live<Button> Btn_Find;
  FIELDS(input, Btn_Find)
  void plain(Node& node);

  Event<> onFound;
  void Clear();
  void onWake() override;

 private:
  void find();
  Text teamName_ = "";
};

}  // namespace Kelvo
