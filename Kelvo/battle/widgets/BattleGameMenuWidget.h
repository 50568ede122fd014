#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A small menu that is shown during a battle.
class BattleGameMenuWidget : public Component {
 public:
  Live<Button> Btn_Resume, Btn_Exit;
  FIELDS(Btn_Resume, Btn_Exit)
  void Resume();
  void Exit() {}  // only plays the sound of the button
  void onWake() override;
};

}  // namespace Kelvo
