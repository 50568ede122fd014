#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Gives the image on the same node the aspect ratio of its sprite.
class ImageScaler : public Component {
 public:
  bool alignToWidth = true;  // keeps the width; otherwise the height
  FIELDS(alignToWidth)
  static void Apply(Image& image, bool alignToWidth);
  void onEnable() override;
};

// An image with a different sprite for some build stages.
class LocalAutoChangeImage : public Component {
 public:
  Live<Image> targetImg;
  Asset<Sprite> defSprite, sprite_Kor, sprite_Thai, sprite_Ph, sprite_Sg, sprite_My;
  FIELDS(targetImg, defSprite, sprite_Kor, sprite_Thai, sprite_Ph, sprite_Sg, sprite_My)
  void refreshLocalImage();
  void onBegin() override { refreshLocalImage(); }
};

}  // namespace Kelvo
