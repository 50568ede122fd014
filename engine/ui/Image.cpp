#include "engine/ui/Image.h"

#include "engine/ui/Pen.h"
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
  auto box = rect().box();
  Box part{0, 0, 1, 1};
  const Texture* texture = nullptr;
  if (sprite_) {
    texture = sprite_->texture().get();
    if (!texture) return;  // its atlas is on the way
    auto& shape = sprite_->shape();
    Vector2 size{float(texture->width()), float(texture->height())};
    part = {shape.x / size.x, 1 - (shape.y + shape.height) / size.y, shape.width / size.x, shape.height / size.y};
  }
  if (fillKind == FillKind::Horizontal) {
    box.width *= fill;
    part.width *= fill;
  } else if (fillKind == FillKind::Vertical) {
    box.height *= fill;
    part.height *= fill;
  }
  pen.box(box, colour, texture, part);
}

void RawImage::draw(Pen& pen) { pen.box(rect().box(), colour, texture.get(), part); }

}  // namespace engine
