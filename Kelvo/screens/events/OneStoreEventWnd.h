#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A promotion of an app market: the player's code for it, and the way to its page. Its template calls Show.
class OneStoreEventWnd : public Component {
 public:
  Live<Label> pin;
  Live<Button> Btn_Apply;
  FIELDS(pin, Btn_Apply)

  void Show();  // once the server has given the code
  void onWake() override;

 private:
  Text url_ = "";
};

}  // namespace Kelvo
