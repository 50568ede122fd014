#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A small menu over a battle.
class BattleGameMenuWidget : public Component {
 public:
  Live<Button> Btn_Resume, Btn_Exit;
  FIELDS(Btn_Resume, Btn_Exit)
  void Resume();
  void Exit() {}  // only makes its sound
  void onWake() override;
};

}  // namespace Kelvo
