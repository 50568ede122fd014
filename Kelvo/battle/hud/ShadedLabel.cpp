/*
 * Draws a label twice: first through a pen that turns each glyph into a ring of dark copies, then
 * normally on top.
 */
#include "Kelvo/battle/hud/ShadedLabel.h"

#include <cmath>
#include <numbers>

#include "engine/ui/Pen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShadedLabel)

namespace {

struct EdgePen : Pen {
  explicit EdgePen(Pen& pen) : pen(pen) {}
  // Only glyphs get an outline; other shapes are dropped in this pass.
  void shape(const Texture*, std::span<const Corner>) override {}
  void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) override {
    bool isLarge = size >= 40;  // four copies of a large letter would look separate
    // A size of 26 gives 4 diagonal copies at a distance of 2; a size of 40 gives 24 copies, also
    // at 2.
    int copies = isLarge ? 24 : 4;
    float opacity = isLarge ? 0.9f : 0.75f, width = size / (isLarge ? 20 : 13);
    for (int i = 0; i < copies; ++i) {
      float angle = (float(i) + 0.5f) / float(copies) * 2 * std::numbers::pi_v<float>;
      // The outline fades before the text.
      pen.glyph(glyph, base + Vector2(std::cos(angle), std::sin(angle)) * width, size,
                {0, 0, 0, opacity * colour.a * colour.a});
    }
  }
  Pen& pen;
};

}  // namespace

void ShadedLabel::draw(Pen& pen) {
  EdgePen edge(pen);
  Label::draw(edge);
  Label::draw(pen);
}

}  // namespace Kelvo
