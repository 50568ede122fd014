#include "engine/ui/Image.h"

#include <cmath>
#include <numbers>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Image, RawImage)

namespace {

using Corner = GraphicShape::Corner;
using Surface = std::vector<Corner>;

// Keeps what lies to one side of a line.
struct Cut {
  Vector2 point, inwards;

  Surface of(const Surface& surface) const {
    Surface kept;
    for (size_t i = 0; i < surface.size(); ++i) {
      auto &from = surface[i], &to = surface[(i + 1) % surface.size()];
      float a = Vector2::Dot(from.pos - point, inwards), b = Vector2::Dot(to.pos - point, inwards);
      if (a >= 0) kept.push_back(from);
      if ((a >= 0) == (b >= 0)) continue;
      float t = a / (a - b);
      kept.push_back({Vector2::Lerp(from.pos, to.pos, t), Vector2::Lerp(from.uv, to.uv, t), from.colour});
    }
    return kept;
  }
};

// What is seen, as places that lie between lines.
std::vector<std::vector<Cut>> filled(FillKind kind, float fill, const Box& box) {
  if (kind == FillKind::None || fill >= 1) return {{}};
  if (!(fill > 0)) return {};
  if (kind == FillKind::Horizontal) return {{{{box.x + box.width * fill, 0}, {-1, 0}}}};
  if (kind == FillKind::Vertical) return {{{{0, box.y + box.height * fill}, {0, -1}}}};
  float angle = fill * 2 * std::numbers::pi_v<float>;
  auto centre = box.centre();
  Cut hand{centre, {-std::cos(angle), std::sin(angle)}}, right{centre, {1, 0}}, left{centre, {-1, 0}};
  if (fill <= 0.5f) return {{right, hand}};
  return {{right}, {left, hand}};
}

// Where the parts between the borders begin and end. A rectangle smaller than its borders has these alone.
std::array<float, 4> edges(float size, float first, float last) {
  float scale = first + last > size ? size / (first + last) : 1;
  return {0, first * scale, size - last * scale, size};
}

}  // namespace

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

void Image::draw(GraphicShape& shape) const {
  auto box = rect().box();
  GraphicShape whole;
  if (!sprite_) {
    whole.add(box, colour);
  } else {
    shape.texture = sprite_->texture();
    if (!shape.texture) return;  // its atlas is on the way
    auto& s = sprite_->shape();
    float width = float(shape.texture->width()), height = float(shape.texture->height());
    auto x = edges(box.width, s.left, s.right), y = edges(box.height, s.bottom, s.top);
    auto u = edges(s.width, s.left, s.right), v = edges(s.height, s.bottom, s.top);
    for (int row = 0; row < 3; ++row)
      for (int column = 0; column < 3; ++column) {
        Box place{box.x + x[column], box.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
        Box part{(s.x + u[column]) / width, 1 - (s.y + s.height - v[row]) / height, (u[column + 1] - u[column]) / width,
                 (v[row + 1] - v[row]) / height};
        if (place.width > 0 && place.height > 0) whole.add(place, part, colour);
      }
  }
  for (auto& cuts : filled(fillKind, fill, box))
    for (size_t first = 0; first < whole.corners.size(); first += 4) {
      Surface surface(whole.corners.begin() + first, whole.corners.begin() + first + 4);
      for (auto& cut : cuts) surface = cut.of(surface);
      shape.add(surface);
    }
}

void RawImage::draw(GraphicShape& shape) const {
  shape.texture = texture;
  shape.add(rect().box(), part, colour);
}

}  // namespace engine
