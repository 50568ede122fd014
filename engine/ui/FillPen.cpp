/*
 * Cuts shapes down to the filled part of an image before passing them to another pen. The
 * constructor turns the fill into one or two convex areas, each bounded by lines, and shape()
 * clips every polygon against them.
 */
#include "engine/ui/FillPen.h"

#include <cmath>
#include <numbers>

namespace engine {

FillPen::FillPen(Pen& pen, FillKind kind, float fill, const Box& whole) : pen_(pen) {
  // Written this way to catch NaN as well. Without parts nothing is drawn, not even glyphs.
  if (!(fill > 0)) return;
  if (kind == FillKind::Horizontal) {
    parts_ = {{{{whole.x + whole.width * fill, 0}, {-1, 0}}}};
  } else if (kind == FillKind::Vertical) {
    parts_ = {{{{0, whole.y + whole.height * fill}, {0, -1}}}};
  } else {
    // The angle runs clockwise from the top. A fill of 0.25 keeps the upper right quarter; 0.75
    // needs the right half plus the lower left quarter, since cuts alone can't enclose an area
    // that isn't convex.
    float angle = fill * 2 * std::numbers::pi_v<float>;
    auto centre = whole.centre();
    Cut hand{centre, {-std::cos(angle), std::sin(angle)}}, right{centre, {1, 0}}, left{centre, {-1, 0}};
    parts_ = {{right}};
    if (fill <= 0.5f)
      parts_[0].push_back(hand);
    else
      parts_.push_back({left, hand});
  }
}

std::vector<Pen::Corner> FillPen::Cut::of(std::span<const Corner> corners) const {
  std::vector<Corner> kept;
  for (size_t i = 0; i < corners.size(); ++i) {
    auto &from = corners[i], &to = corners[(i + 1) % corners.size()];
    float a = Vector2::Dot(from.pos - point, inwards), b = Vector2::Dot(to.pos - point, inwards);
    if (a >= 0) kept.push_back(from);
    if ((a >= 0) == (b >= 0)) continue;
    // The signs differ here, so a - b isn't 0. With a = 3 and b = -1, the crossing is at 0.75 of
    // the edge.
    float t = a / (a - b);
    kept.push_back({Vector2::Lerp(from.pos, to.pos, t), Vector2::Lerp(from.picture, to.picture, t),
                    mix(from.colour, to.colour, t)});
  }
  return kept;
}

void FillPen::shape(const Texture* texture, std::span<const Corner> corners) {
  for (auto& cuts : parts_) {
    std::vector<Corner> seen(corners.begin(), corners.end());
    for (auto& cut : cuts) seen = cut.of(seen);
    if (seen.size() > 2) pen_.shape(texture, seen);
  }
}

void FillPen::glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) {
  if (!parts_.empty()) pen_.glyph(glyph, base, size, colour);
}

}  // namespace engine
