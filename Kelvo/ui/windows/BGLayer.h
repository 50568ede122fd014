#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The background picture of full-screen windows.
class BGLayer : public Component {
 public:
  Live<Image> img;
  Live<Camera> cam;
  List<Live<Node>> lineEffects = empty;
  List<Text> shouldShowLineEffectSprites = empty;  // names of the sprites shown with line effects
  FIELDS(img, cam, lineEffects, shouldShowLineEffectSprites)

  void Set(const Ref<Sprite>& sprite);  // null hides the layer
};

}  // namespace Kelvo
