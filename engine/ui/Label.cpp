/*
 * Lays out the text of a label on demand, and measures, draws and searches it from the stored
 * result. wholeLayout() builds the layout from read(), which Label overrides to parse tags, and
 * layout() derives a shortened one if needed. A change of the text or its style only drops
 * layout_; the next query rebuilds it.
 */
#include "engine/ui/Label.h"

#include "engine/assets/Sprite.h"
#include "engine/ui/Pen.h"
#include "engine/ui/TextSprites.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(PlainLabel, Label)

void PlainLabel::refresh() {
  layout_.reset();
  markDirty(rect());
}

StyledText PlainLabel::read() const {
  auto text = shown();
  StyledText styled{text.str(), {}, {}};
  if (!text.isEmpty()) styled.runs.push_back({text.byteCount(), {.size = size_}});
  return styled;
}

const SpriteAtlas* Label::sprites() const { return sheet_ ? sheet_.get() : textSprites.get(); }

StyledText Label::read() const { return readTags(shown(), size(), sprites()); }

const TextLayout& PlainLabel::wholeLayout() const {
  if (!layout_) {
    layout_.emplace(read(), size_, font(), sprites());
    // change() and refresh() don't drop the shortened layout themselves. This is enough, because
    // layout() comes through here before using it.
    shortLayout_.reset();
  }
  return *layout_;
}

const TextLayout& PlainLabel::layout() const {
  auto& whole = wholeLayout();
  if (!shortens_ || wraps_) return whole;
  // The exchange also records the width when there is no short layout yet, as the next line builds
  // it with shortWidth_.
  bool isOld = std::exchange(shortWidth_, rect().size().x) != rect().size().x;
  if (!shortLayout_ || isOld) shortLayout_.emplace(whole.shortened(shortWidth_), size_, font(), sprites());
  return *shortLayout_;
}

// Measures the whole text even if a shortened one is shown, so that a narrow label still asks for
// the space it needs.
float PlainLabel::preferredWidth() const { return TextLayout::sizeOf(wholeLayout().lines(INFINITY)).x; }
float PlainLabel::preferredHeight() const { return TextLayout::sizeOf(layout().lines(width())).y; }

std::vector<TextLayout::Line> PlainLabel::lines() const {
  auto lines = layout().lines(width());
  TextLayout::place(lines, rect().size(), side, height);
  return lines;
}

void PlainLabel::draw(Pen& pen) {
  auto& layout = this->layout();
  auto& font = *this->font();
  Vector2 corner{rect().box().x, rect().box().max().y};
  for (auto& line : lines()) {
    // Lowers the top of the line to its baseline, by the share that the ascent has in the height
    // of the font.
    auto base = corner + line.pos + Vector2(0, -line.height * font.ascent() / font.height());
    for (int i = line.first; i < line.end; ++i) {
      auto& cell = layout.cells()[i];
      auto& style = layout.text().runs[cell.run].style;
      auto colour = this->colour;
      // The colour of a tag replaces that of the label but keeps its alpha, so that both fade
      // together.
      if (style.colour) colour = *style.colour * Colour{1, 1, 1, colour.a};
      if (style.sprite >= 0) drawSprite(pen, style.sprite, base, cell.width, style.size);
      float x = base.x;
      for (int g = cell.firstGlyph; g < cell.firstGlyph + cell.glyphs; ++g) {
        auto& glyph = layout.glyphs()[g];
        pen.glyph(glyph, {x + glyph.offset.x * style.size, base.y + glyph.offset.y * style.size}, style.size, colour);
        x += glyph.advance * style.size;
      }
      // At size 24 the line is 1.5 thick and lies between 1.5 and 3 below the baseline.
      float thick = style.size / 16;
      if (style.underlined) pen.box({base.x, base.y - 2 * thick, cell.width, thick}, colour);
      base.x += cell.width;
    }
  }
}

void PlainLabel::drawSprite(Pen& pen, int index, const Vector2& base, float width, float size) {
  auto* sheet = sprites();
  if (!sheet || !sheet->texture || index >= sheet->sprites.size()) return;
  auto& shape = sheet->sprites[index];
  Vector2 whole{float(sheet->texture->width()), float(sheet->texture->height())};
  // Sprites count from the top of the sheet and textures from the bottom: y = 10 and height = 10
  // of 100 start at 1 - 0.2 = 0.8.
  Box part{shape.x / whole.x, 1 - (shape.y + shape.height) / whole.y, shape.width / whole.x, shape.height / whole.y};
  float height = size * font()->height();
  pen.box({base.x, base.y - size * font()->descent(), width, height}, {1, 1, 1, colour.a}, sheet->texture.get(), part);
}

int PlainLabel::cellAt(const Vector2& screen) const {
  auto canvas = this->canvas();
  Vector2 place;
  if (!screenToLocal(rect(), screen, canvas ? canvas->viewCamera().get() : nullptr, place)) return -1;
  place -= Vector2(rect().box().min().x, rect().box().max().y);
  for (auto& line : lines()) {
    // y is negative below the upper edge. Only one of the two limits is included, so a point
    // between adjoining lines belongs to one of them.
    if (place.y > line.pos.y || place.y <= line.pos.y - line.height) continue;
    float x = line.pos.x;
    for (int i = line.first; i < line.end; x += layout().cells()[i++].width)
      if (place.x >= x && place.x < x + layout().cells()[i].width) return i;
  }
  return -1;
}

Box PlainLabel::placeOf(int start) const {
  Box place;
  for (auto& line : lines()) {
    // Stops at the first line that starts behind the offset, which leaves `place` on the line
    // before it. An offset at the end of the text thus ends up behind the last cell.
    if (line.first > 0 && layout().startOf(line.first) > start) break;
    place = {line.pos.x, line.pos.y, 0, line.height};
    for (int i = line.first; i < line.end && layout().startOf(i) < start; ++i) place.x += layout().cells()[i].width;
  }
  return place;
}

Ptr<const TextLink> Label::linkAt(const Vector2& screen) const {
  int cell = cellAt(screen);
  if (cell < 0) return nullptr;
  auto& text = layout().text();
  // The cell leads to its run, whose style holds an index into the links, or a negative number
  // without a link.
  int link = text.runs[layout().cells()[cell].run].style.link;
  return link < 0 ? nullptr : &text.links[link];
}

}  // namespace engine
