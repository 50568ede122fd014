#include "Kelvo/battle/hud/ShadedLabel.h"

#include "engine/ui/Pen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShadedLabel)

namespace {

struct EdgePen : Pen {
  explicit EdgePen(Pen& pen) : pen(pen) {}
  void shape(const Texture*, std::span<const Corner>) override {}
  void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) override {
    constexpr float opacity = 0.4f;  // of each of the four overlapping copies
    float width = size / 18;
    for (auto& way : {Vector2(1, 1), Vector2(1, -1), Vector2(-1, 1), Vector2(-1, -1)})
      // The outline fades before the text.
      pen.glyph(glyph, base + way * width, size, {0, 0, 0, opacity * colour.a * colour.a});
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
