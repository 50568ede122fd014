#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The picture behind windows that fill the screen.
class BGLayer : public Component {
 public:
  Live<Image> img;
  Live<Camera> cam;
  List<Live<Node>> lineEffects = empty;
  List<Text> shouldShowLineEffectSprites = empty;  // the pictures that have them
  FIELDS(img, cam, lineEffects, shouldShowLineEffectSprites)

  void Set(const Ref<Sprite>& sprite);  // none hides it
};

}  // namespace Kelvo
