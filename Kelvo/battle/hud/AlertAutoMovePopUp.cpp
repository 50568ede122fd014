#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"

namespace Kelvo {

void AlertAutoMovePopUp::Show(Ref<HeroController>) {}

}  // namespace Kelvo
