/*
 * Redraws the node's Image with its alpha scaled, so that a slanted band seems to glide over it.
 * draw() turns the time since `start_` into a band position and passes a BandPen to the image
 * twice, for a wide band and a narrow glint. BandPen cuts each shape into strips and forwards them
 * to the real pen; it ignores glyphs.
 */
#include "engine/ui/LightSweep.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/FillPen.h"
#include "engine/view/Material.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(LightSweep)

namespace {

// Draws only a slanted band of a picture. It is opaque in the middle, and fades towards both edges.
struct BandPen : Pen {
  BandPen(Pen& pen, float centre, float halfWidth, float softness, float alpha)
      : pen(pen), centre(centre), halfWidth(halfWidth), core(halfWidth * (1 - softness)), alpha(alpha) {}

  // Measures across the slanted band: (10, 5) gives 10 + 5 * 0.4 = 12, as does (12, 0).
  static float along(const Vector2& pos) { return pos.x + pos.y * slant; }

  void shape(const Texture* texture, std::span<const Corner> corners) override {
    // With halfWidth 100 and softness 0.25, core is 75: light rises from -100 to -75, stays level
    // until 75 and falls to 0 at 100.
    const float edges[] = {-halfWidth, -core, core, halfWidth}, light[] = {0, alpha, alpha, 0};
    for (int i = 0; i < 3; ++i) {
      float from = edges[i], to = edges[i + 1];
      // Softness 0 leaves the outer strips without width, and softness 1 the middle one. Skipping
      // them also avoids a division by zero below.
      if (to - from < 1e-3f) continue;
      auto part = FillPen::Cut{{centre + from, 0}, {1, slant}}.of(corners);
      part = FillPen::Cut{{centre + to, 0}, {-1, -slant}}.of(part);
      for (auto& corner : part) {
        float at = std::clamp((along(corner.pos) - centre - from) / (to - from), 0.f, 1.f);
        corner.colour.a *= mix(light[i], light[i + 1], at);
      }
      if (part.size() > 2) pen.shape(texture, part);
    }
  }
  void glyph(const Glyph&, const Vector2&, float, const Colour&) override {}

  static constexpr float slant = 0.4f;
  Pen& pen;
  float centre, halfWidth, core, alpha;
};

}  // namespace

void LightSweep::onWake() {
  static const auto white = make<Material>(Material::white);
  if (!material) material = white;
}

void LightSweep::draw(Pen& pen) {
  constexpr float seconds = 0.9f, pause = 1.6f;
  auto image = node().get<Image>();
  // A cycle lasts 2.5 s: after 0.45 s `at` is 0.5, and from 0.9 s on it exceeds 1, which is the
  // pause. The remainder is taken in double, so that long running times don't make the motion
  // jerky.
  float at = float(std::fmod(frameTime.sinceStart - start_, double(seconds + pause))) / seconds;
  if (!image || at > 1) return;
  auto box = rect().box();
  // Since the slant is positive, these two corners are the extremes. A box of 100 x 50 measures
  // 120 across the band, so width 0.5 gives a half width of 30.
  float low = BandPen::along(box.min()), high = BandPen::along(box.max()), half = (high - low) * width / 2;
  // Starts and ends half a band outside the box, so the light doesn't pop in or out.
  float centre = mix(low - half, high + half, at);
  for (auto [size, light] : {std::pair(half, brightness), {half * 0.4f, gloss * 0.5f}}) {
    BandPen band(pen, centre, size, std::clamp(softness, 0.f, 1.f), colour.a * std::clamp(light, 0.f, 1.f));
    image->draw(band);
  }
}

}  // namespace engine
