#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Promotion of an app store: the player's code, and a button that opens the store's page. The template calls Show().
class OneStoreEventWnd : public Component {
 public:
  Live<Label> pin;
  Live<Button> Btn_Apply;
  FIELDS(pin, Btn_Apply)

  void Show();  // requests the code, and appears with the reply
  void onWake() override;

 private:
  Text url_ = "";
};

}  // namespace Kelvo
