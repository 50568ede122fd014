/*
 * Fits images to the proportions of their sprites and chooses sprites by build stage. Scaling
 * keeps one side of the image and derives the other from the sprite's shape.
 */
#include "Kelvo/ui/parts/ImageScaler.h"

#include "engine/ui/Image.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ImageScaler, LocalAutoChangeImage)

void ImageScaler::Apply(Image& image, bool alignToWidth) {
  if (!image.sprite()) return;
  auto& shape = image.sprite()->shape();
  if (shape.width <= 0 || shape.height <= 0) return;  // the atlas isn't loaded yet
  auto& rect = image.rect();
  // A sprite of 100 by 50 in an image 200 wide gives a height of 100.
  if (alignToWidth)
    rect.setSize(Axis::Vertical, rect.size().x / shape.width * shape.height);
  else
    rect.setSize(Axis::Horizontal, rect.size().y / shape.height * shape.width);
}

void ImageScaler::onEnable() {
  if (auto image = node().get<Image>()) Apply(*image, alignToWidth);
}

void LocalAutoChangeImage::refreshLocalImage() {
  if (!targetImg) return;
  // Returns a pointer so that a stage without its own sprite, as null, differs from a stage whose
  // sprite is merely unset. Both end up with the default sprite.
  auto own = [&]() -> const Asset<Sprite>* {
    switch (KelvoBuildSetting::runtimeStage()) {
      case BuildStage::INTERNAL:
      case BuildStage::TOVAK:
        return nullptr;
      case BuildStage::STAGE2:
        return &sprite_Thai;
      case BuildStage::STAGE9:
        return &sprite_Ph;
      case BuildStage::STAGE10:
        return &sprite_Sg;
      case BuildStage::STAGE11:
        return &sprite_My;
      default:
        return &sprite_Kor;
    }
  }();
  // If the default is unset too, the image keeps the sprite it has.
  if (own && *own)
    targetImg->setSprite(*own);
  else if (defSprite)
    targetImg->setSprite(defSprite);
}

}  // namespace Kelvo
