/*
 * Takes a sprite and leaves the layer as it is.
 */
#include "Kelvo/ui/BGLayer.h"

#include "engine/assets/Sprite.h"

namespace Kelvo {

void BGLayer::Set(const Ref<Sprite>&) {}

}  // namespace Kelvo
