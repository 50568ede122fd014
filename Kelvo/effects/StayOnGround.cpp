/*
 * Defines `add` with an empty body, so a call changes nothing.
 */
#include "Kelvo/effects/StayOnGround.h"

namespace Kelvo {

void StayOnGround::add(Node&, Live<Node>, float) {}

}  // namespace Kelvo
