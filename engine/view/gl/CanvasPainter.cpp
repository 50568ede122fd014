/*
 * Projects the graphics of a draw list into clip space, cuts them at their masks and collects them
 * in a batch. For each item it doesn't skip, paint sets the fields with the item's axes, colour
 * and mask edges, then lets the graphic draw itself through shape and glyph. Both make corners and
 * hand them to add, which clips them and passes on what remains. The fields hold for one item at a
 * time, so shape and glyph rely on paint having set them. Corners still in the batch when paint
 * ends aren't flushed there.
 */
#include "engine/view/gl/CanvasPainter.h"

#include <algorithm>
#include <cmath>

#include "engine/view/Camera.h"
#include "engine/view/Material.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

void CanvasPainter::paint(const DrawList& list, const DrawList::Part& part, const Matrix& viewProjection,
                          const Vector2& pixels, const Camera* camera) {
  pixels_ = pixels;
  // Clip numbers and edges fit only one list and one projection, so none may carry over from an
  // earlier call.
  clip_ = -1;
  edges_.clear();
  for (auto& item : part.items) {
    if (item.alpha <= 0 || (camera && !camera->sees(item.graphic->node()))) continue;
    auto seen = viewProjection * matrixOf(item.transform);
    // Graphics are flat, so only columns 0, 1 and 3 of the matrix are needed: the x axis, the y
    // axis and the origin in clip space.
    std::copy_n(seen.begin(), 4, right_.begin());
    std::copy_n(seen.begin() + 4, 4, up_.begin());
    std::copy_n(seen.begin() + 12, 4, origin_.begin());
    if (origin_[3] <= 0) continue;  // behind the camera
    // Consecutive items with the same clip share their edges. Otherwise, each mask up the chain
    // adds four, and a shape must be inside all of them.
    if (item.clip != clip_) {
      edges_.clear();
      clip_ = item.clip;
      for (int clip = clip_; clip >= 0; clip = list.clips()[clip].above) addEdges(list, clip, viewProjection);
    }
    // Turns clip coordinates into pixels. With an image 1080 pixels high, w = 1 and up_ = (0,
    // 0.01), a unit is 540 * 0.01 = 5.4 pixels.
    auto half = pixels / 2 / origin_[3];
    unit_ = std::hypot(up_[0] * half.x, up_[1] * half.y);
    // The w parts must vanish too: if w changed across the graphic, one shift couldn't align all
    // letters.
    upright_ = std::abs(up_[0]) + std::abs(right_[1]) + std::abs(right_[3]) + std::abs(up_[3]) < 1e-6f &&
               right_[0] > 0 && up_[1] > 0;
    colour_ = {1, 1, 1, item.alpha};
    grey_ = white_ = 0;
    bool adds = false;
    if (auto& material = item.graphic->material) {
      colour_ = colour_ * material->get(Material::mainColour, Colour());
      colour_.a *= material->get("_Alpha", 1.f);
      if (material->shader == "Grayscale") grey_ = 255;
      if (material->shader == Material::white) grey_ = white_ = 255;
      adds = lower(material->shader).find("additive") != std::string::npos;
    }
    // The catch below also ensures that the usual blending returns if a graphic throws.
    if (adds) blend(GL_ONE);
    try {
      item.graphic->draw(*this);
    } catch (...) {
      Logger::exception("While painting " + item.graphic->hostName());
    }
    if (adds) blend(GL_ONE_MINUS_SRC_ALPHA);
  }
}

// Draws everything added so far, and sets what remains of the colours behind the following shapes.
void CanvasPainter::blend(GLenum behind) {
  batch.flush();
  gl.BlendFuncSeparate(GL_SRC_ALPHA, behind, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// Adds the four sides of a mask, at which shapes are clipped.
void CanvasPainter::addEdges(const DrawList& list, int clip, const Matrix& viewProjection) {
  auto& [transform, rect, above] = list.clips()[clip];
  auto seen = viewProjection * matrixOf(transform);
  auto low = rect->box().min(), high = rect->box().max();
  auto at = [&](float x, float y) {
    Vector3 p;  // x, y and w
    for (auto [row, to] : {std::pair(0, &p.x), {1, &p.y}, {3, &p.z}})
      *to = seen[row] * x + seen[4 + row] * y + seen[12 + row];
    return p;
  };
  std::array corners{at(low.x, low.y), at(low.x, high.y), at(high.x, high.y), at(high.x, low.y)};
  auto centre = (corners[0] + corners[2]) / 2;
  for (int i = 0; i < 4; ++i) {
    // The cross product of two corners is the line through them, and its sign tells the sides
    // apart. For (0, 0, 1) and (0, 1, 1) it is (-1, 0, 0). With the centre (0.5, 0.5, 1) that
    // gives -0.5, so it is negated and keeps x >= 0.
    auto side = Vector3::Cross(corners[i], corners[(i + 1) % 4]);
    if (Vector3::Dot(side, centre) < 0) side = -side;
    edges_.push_back({side.x, side.y, side.z});
  }
}

CanvasPainter::Point CanvasPainter::place(const Vector2& at) const {
  Point point;
  for (int i = 0; i < 4; ++i) point[i] = right_[i] * at.x + up_[i] * at.y + origin_[i];
  return point;
}

void CanvasPainter::shape(const Texture* texture, std::span<const Corner> corners) {
  kept_.clear();
  bool seen = false;
  for (auto& corner : corners) {
    auto colour = packed(corner.colour * colour_);
    seen |= colour[3] > 0;
    // Shapes without a texture read one fixed spot of the glyph atlas, so they use the same
    // texture as letters.
    constexpr float white = 2.f / GlyphAtlas::size;
    float u = texture ? corner.picture.x : white, v = texture ? 1 - corner.picture.y : white;
    kept_.push_back({place(corner.pos), u, v, colour, 0, grey_, white_});
  }
  // Keeps half a pixel away from the edges of a texture, which would be blended with the opposite ones.
  auto inside = [](auto& corner) { return corner.u >= 0 && corner.u <= 1 && corner.v >= 0 && corner.v <= 1; };
  // Coordinates beyond 0 to 1 stay as they are, because clamping them would distort the picture.
  // For a width of 64, u is kept between 0.0078 and 0.9922.
  if (texture && std::all_of(kept_.begin(), kept_.end(), inside)) {
    float x = 0.5f / float(texture->width()), y = 0.5f / float(texture->height());
    for (auto& corner : kept_) {
      corner.u = std::clamp(corner.u, x, 1 - x);
      corner.v = std::clamp(corner.v, y, 1 - y);
    }
  }
  if (seen) add(texture ? gpuCopyOf(*texture) : glyphs_.picture(), kept_);
}

void CanvasPainter::glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) {
  constexpr float largest = 200;  // larger letters are scaled up from this size
  float pixels = std::min(size * unit_, largest), unit = pixels / size;
  // Written this way round, the test also rejects NaN.
  if (!(pixels >= 1)) return;

  // Letters are sharp if they are aligned to whole pixels. Horizontally, a quarter of a pixel is precise enough.
  auto at = base;
  int quarter = 0;
  if (upright_ && unit == unit_) {
    auto point = place(base);
    Vector2 half = pixels_ / 2 / point[3], pixel{point[0] * half.x + pixels_.x / 2, point[1] * half.y + pixels_.y / 2};
    // For pixel.x = 10.3, left is 10.25 and quarter is 1. The letter moves to the whole pixel 10,
    // and the picture for that quarter supplies the rest.
    float left = std::floor(pixel.x * 4 + 0.5f) / 4;
    quarter = int((left - std::floor(left)) * 4);
    at += Vector2(std::floor(left) - pixel.x, std::floor(pixel.y + 0.5f) - pixel.y) / unit;
  }
  auto* picture = glyphs_.find(glyph, pixels, quarter);
  if (!picture) {
    // Waiting corners refer to places in the atlas, so they must be drawn before it is cleared.
    batch.flush();
    glyphs_.clear();
    picture = glyphs_.find(glyph, pixels, quarter);
  }
  if (!picture || picture->width == 0) return;

  float left = at.x + float(picture->left) / unit, right = left + float(picture->width) / unit;
  float top = at.y + float(picture->top) / unit, bottom = top - float(picture->height) / unit;
  constexpr float pixel = 1.f / GlyphAtlas::size;
  float u = float(picture->x) * pixel, v = float(picture->y) * pixel;
  float u2 = u + float(picture->width) * pixel, v2 = v + float(picture->height) * pixel;
  auto ink = packed(colour * colour_);
  add(glyphs_.picture(), std::array<ShapeBatch::Corner, 4>{{{place({left, top}), u, v, ink, 0, grey_, white_},
                                                            {place({right, top}), u2, v, ink, 0, grey_, white_},
                                                            {place({right, bottom}), u2, v2, ink, 0, grey_, white_},
                                                            {place({left, bottom}), u, v2, ink, 0, grey_, white_}}});
}

void CanvasPainter::add(GLuint texture, std::span<const ShapeBatch::Corner> corners) {
  // The corners from shape are already in kept_, and a vector mustn't be assigned from its own
  // elements.
  if (corners.data() != kept_.data()) kept_.assign(corners.begin(), corners.end());
  // Each edge cuts what the previous ones left. This needs corners in order around a convex
  // outline.
  for (auto& edge : edges_) {
    int inside = 0;
    for (auto& corner : kept_) inside += edge * corner.pos >= 0;
    if (inside == int(kept_.size())) continue;
    if (inside == 0) return;
    cut_.clear();
    for (size_t i = 0; i < kept_.size(); ++i) {
      auto &from = kept_[i], &to = kept_[(i + 1) % kept_.size()];
      float a = edge * from.pos, b = edge * to.pos;
      if (a >= 0) cut_.push_back(from);
      if ((a >= 0) == (b >= 0)) continue;
      // The signs of a and b differ here, so the divisor isn't 0. For a = 3 and b = -1, the new
      // corner is at 0.75 of the way. Working before the division by w keeps pictures right in
      // perspective.
      float t = a / (a - b);
      auto corner = from;
      for (int k = 0; k < 4; ++k) {
        corner.pos[k] = mix(from.pos[k], to.pos[k], t);
        corner.colour[k] = uint8_t(mix(from.colour[k], to.colour[k], t) + 0.5f);
      }
      corner.u = mix(from.u, to.u, t);
      corner.v = mix(from.v, to.v, t);
      cut_.push_back(corner);
    }
    kept_.swap(cut_);
  }
  batch.add(texture, kept_);
}

}  // namespace engine
