#include "engine/ui/Image.h"

#include "engine/ui/FillPen.h"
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

void Image::draw(Pen& pen) {
  if (fillKind == FillKind::None || fill >= 1) return drawWhole(pen);
  FillPen seen(pen, fillKind, fill, rect().box());
  drawWhole(seen);
}

void Image::drawWhole(Pen& pen) const {
  if (sprite_)
    drawSprite(pen, *sprite_, rect().box(), colour);
  else
    pen.box(rect().box(), colour);
}

void RawImage::draw(Pen& pen) { pen.box(rect().box(), colour, texture.get(), part); }

}  // namespace engine
