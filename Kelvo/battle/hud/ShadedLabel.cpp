#include "Kelvo/battle/hud/ShadedLabel.h"

#include "engine/ui/Pen.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShadedLabel)

namespace {

struct EdgePen : Pen {
  explicit EdgePen(Pen& pen) : pen(pen) {}
  void shape(const Texture*, std::span<const Corner>) override {}
  void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) override {
    constexpr float opacity = 0.4f;  // of each of the four, which lie over each other
    float width = size / 18;
    for (auto& way : {Vector2(1, 1), Vector2(1, -1), Vector2(-1, 1), Vector2(-1, -1)})
      pen.glyph(glyph, base + way * width, size, {0, 0, 0, opacity * colour.a});
  }
  Pen& pen;
};

}  // namespace

void ShadedLabel::draw(Pen& pen) {
  EdgePen edge(pen);
  Label::draw(edge);
  Label::draw(pen);
}

Label& addShadedText(Node& parent, std::string name, const Vector2& pos, const Vector2& size, float letters) {
  auto& label = PlainParts::addPart(parent, std::move(name), pos, size).add<ShadedLabel>();
  label.side = TextSide::Centre;
  label.setWraps(false);
  label.setSize(letters);
  label.hitTarget = false;
  return label;
}

}  // namespace Kelvo
