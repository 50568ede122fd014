#pragma once
#include "Kelvo/ui/PopUpBase.h"

namespace Kelvo {

class HeroController;

// Tells how far the hero still walks by himself.
class AlertAutoMovePopUp : public PopUpBase {
 public:
  void Show(Ref<HeroController> heroController);
};

}  // namespace Kelvo
