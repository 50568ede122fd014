#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/ui/Control.h"
#include "engine/ui/FillPen.h"
#include "engine/ui/Look.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Image, RawImage)

namespace {

constexpr float largestDisc = 128;

// Returns the texture of a white disc whose soft edge is one pixel wide. Large radii use a larger texture, since the
// small one would look blurred.
const Ref<Texture>& disc(float radius) {
  static const auto make = [](int size) {
    Bytes pixels;
    pixels.resize(size * size * 4);
    for (int i = 0; i < size * size; ++i) {
      float x = float(i % size) + 0.5f - size / 2, y = float(i / size) + 0.5f - size / 2;
      float cover = std::clamp(size / 2 + 0.5f - std::hypot(x, y), 0.f, 1.f);
      for (int k = 0; k < 3; ++k) pixels.data()[i * 4 + k] = 255;
      pixels.data()[i * 4 + 3] = uint8_t(cover * 255 + 0.5f);
    }
    return TovakCoreLib::make<Texture>(size, size, std::move(pixels));
  };
  static const Ref<Texture> small = make(64);
  if (radius <= 32) return small;
  static const Ref<Texture> large = make(int(2 * largestDisc));
  return large;
}

// Draws a rounded box that is too large for the texture of a disc. `colourAt` returns the colour at a height.
template <class F>
void drawLarge(Pen& pen, const Box& box, float radius, const F& colourAt) {
  constexpr int steps = 64;  // of each rounded corner
  constexpr float edge = 1;  // width of the soft edge
  std::vector<Pen::Corner> inner, outer;
  for (int i = 0; i < 4 * (steps + 1); ++i) {
    int corner = i / (steps + 1);  // clockwise from the upper right one
    float angle = float(i - corner) / steps * std::numbers::pi_v<float> / 2;
    Vector2 way(std::sin(angle), std::cos(angle));
    Vector2 centre(corner < 2 ? box.max().x - radius : box.x + radius,
                   corner % 3 == 0 ? box.max().y - radius : box.y + radius);
    auto colour = colourAt(centre.y + way.y * radius);
    inner.push_back({centre + way * (radius - edge), {}, colour});
    outer.push_back({centre + way * radius, {}, {colour.r, colour.g, colour.b, 0}});
  }
  pen.shape(nullptr, inner);
  for (size_t i = 0, next = 1; i < inner.size(); ++i, next = (i + 1) % inner.size())
    pen.shape(nullptr, std::array{inner[i], outer[i], outer[next], inner[next]});
}

// Returns the positions that separate the borders from the middle. If the size is too small for both borders, they
// shrink and the middle disappears.
std::array<float, 4> edges(float size, float first, float last) {
  float scale = first + last > size ? size / (first + last) : 1;
  return {0, first * scale, size - last * scale, size};
}

// Draws the borders in their own size and stretches the parts between them. Draws nothing while the atlas is loading.
void drawSprite(Pen& pen, Sprite& sprite, const Box& box, const Colour& colour) {
  auto* texture = sprite.texture().get();
  if (!texture) return;
  auto& s = sprite.shape();
  auto width = float(texture->width()), height = float(texture->height());
  auto x = edges(box.width, s.left, s.right), y = edges(box.height, s.bottom, s.top);
  auto u = edges(s.width, s.left, s.right), v = edges(s.height, s.bottom, s.top);
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      Box place{box.x + x[column], box.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      Box part{(s.x + u[column]) / width, 1 - (s.y + s.height - v[row]) / height, (u[column + 1] - u[column]) / width,
               (v[row + 1] - v[row]) / height};
      if (place.width > 0 && place.height > 0) pen.box(place, colour, texture, part);
    }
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

void Image::draw(Pen& pen) {
  if (fillKind == FillKind::None || fill >= 1) return drawWhole(pen);
  FillPen seen(pen, fillKind, fill, place());
  drawWhole(seen);
}

// Returns the area that the image fills.
Box Image::place() const {
  auto box = rect().box();
  if (!keepsShape || !sprite_) return box;
  auto& shape = sprite_->shape();
  if (shape.width <= 0 || shape.height <= 0) return box;  // the atlas is still loading
  float scale = std::min(box.width / shape.width, box.height / shape.height);
  float width = shape.width * scale, height = shape.height * scale;
  return {box.x + (box.width - width) / 2, box.y + (box.height - height) / 2, width, height};
}

void Image::drawWhole(Pen& pen) const {
  if (sprite_)
    drawSprite(pen, *sprite_, place(), colour);
  else
    drawBare(pen);
}

void Image::drawBare(Pen& pen) const {
  auto box = rect().box();
  auto control = node().get<Control>();
  bool isDisabled = control && (!control->interactable || control->looksDisabled);
  auto shown = colour * (isDisabled && bare.a > 0 ? look.disabled : bare);  // an invisible area for touches stays so
  float r = std::min({round, box.width / 2, box.height / 2});
  if (r < 1) return pen.box(box, shown);
  auto lit = [&](float y) {  // slightly lighter at the top than at the bottom
    float light = 1 + look.shine * ((y - box.y) / box.height * 2 - 1);
    return shown * Colour{light, light, light, 1};
  };
  if (r > largestDisc) return drawLarge(pen, box, r, lit);
  // Draws a disc in nine parts, and stretches those in the middle.
  float xs[] = {box.x, box.x + r, box.max().x - r, box.max().x},
        ys[] = {box.y, box.y + r, box.max().y - r, box.max().y};
  constexpr float parts[] = {0, 0.5f, 0.5f, 1};
  for (int x = 0; x < 3; ++x)
    for (int y = 0; y < 3; ++y)
      pen.shape(disc(r).get(),
                std::array<Pen::Corner, 4>{{{{xs[x], ys[y]}, {parts[x], parts[y]}, lit(ys[y])},
                                            {{xs[x], ys[y + 1]}, {parts[x], parts[y + 1]}, lit(ys[y + 1])},
                                            {{xs[x + 1], ys[y + 1]}, {parts[x + 1], parts[y + 1]}, lit(ys[y + 1])},
                                            {{xs[x + 1], ys[y]}, {parts[x + 1], parts[y]}, lit(ys[y])}}});
}

void RawImage::draw(Pen& pen) {
  if (texture) pen.box(rect().box(), colour, texture.get(), part);
}

}  // namespace engine
