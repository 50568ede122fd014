#include "engine/ui/Image.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Image, RawImage)

void Image::setSprite(Asset<Sprite> sprite) {
  if (sprite_ == sprite) return;
  sprite_ = std::move(sprite);
  markDirty(rect());
}

void Image::setNativeSize() {
  if (sprite_) rect().setSize({sprite_->shape().width, sprite_->shape().height});
}

float Image::preferredSize(Axis axis) {
  if (!sprite_) return -1;
  return axis == Axis::Horizontal ? sprite_->shape().width : sprite_->shape().height;
}

}  // namespace engine
