#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Sprite;
}

namespace Kelvo {

// The picture behind windows that fill the screen.
class BGLayer : public Component {
 public:
  void Set(const Ref<Sprite>& sprite);  // none hides it
};

}  // namespace Kelvo
