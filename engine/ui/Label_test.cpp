/*
 * Checks what labels measure, shorten, find and draw. Sizes and layouts are queried straight after
 * a change, without running a frame, because the label rebuilds its layout when asked. The link
 * test works with screen positions around the centre of the canvas, and the drawing test passes a
 * pen that records corners and colours.
 */
#include "engine/ui/Label.h"

#include "engine/assets/Sprite.h"
#include "engine/ui/Pen.h"
#include "engine/ui/TextSprites.h"

#include "engine/ui/TestFinger.h"

namespace engine {
namespace {

TEST_F(FingerTest, LabelMeasuresItsTextImmediately) {
  auto& label = addGraphic("label", canvas.node(), {100, 40}).add<Label>();
  // Measuring must work on an inactive node, too.
  label.node().setActive(false);
  label.setText("<size=200%>one</size> two three");
  float width = label.preferredWidth(), height = label.preferredHeight();
  EXPECT_GT(width, 100);
  label.rect().setSize(Axis::Horizontal, width);
  // The text was wider than 100 and wrapped at first; at its preferred width it no longer has to.
  EXPECT_LT(label.preferredHeight(), height) << "the text must fit on one line";
  label.setWraps(false);
  label.rect().setSize(Axis::Horizontal, 10);
  // The node is only 10 wide, but without wrapping its width doesn't count. The tallest word sets
  // the height: 200% of the default size 24 is 48.
  EXPECT_FLOAT_EQ(label.preferredHeight(), 48 * Font::builtIn()->height());
  label.setSize(12);
  EXPECT_FLOAT_EQ(label.preferredWidth(), width / 2);

  auto& plain = addGraphic("plain", canvas.node(), {100, 40}).add<PlainLabel>();
  plain.setText("<u>a");
  EXPECT_EQ(plain.layout().text().text, "<u>a");
}

TEST_F(FingerTest, LabelShortensALongLine) {
  auto& label = addGraphic("label", canvas.node(), {100, 40}).add<Label>();
  label.setWraps(false);
  label.setShortens(true);
  auto shown = [&](const Text& text, float width) {
    label.setText(text);
    label.rect().setSize(Axis::Horizontal, width);
    return label.layout().text().text;
  };
  // The comma sets the text before its width is measured.
  float whole = (label.setText("Meet at the <u>gate</u>"), label.preferredWidth());
  EXPECT_EQ(shown("Meet at the <u>gate</u>", whole), "Meet at the gate");
  EXPECT_EQ(shown("Meet at the <u>gate</u>  ", whole), "Meet at the gate");
  EXPECT_EQ(shown("Meet at the <u>gate</u>", whole - 1), "Meet at the ga…");
  EXPECT_EQ(label.layout().text().runs.size(), 3u) << "the rest of the word must stay underlined";
  // The node is one unit too narrow here, yet the preferred width is still that of the whole text.
  EXPECT_EQ(label.preferredWidth(), whole);
  // Only the first line is shown, and the ellipsis stands for the rest although the width would
  // suffice.
  EXPECT_EQ(shown("Meet\nat the gate", whole), "Meet…");
  EXPECT_EQ(shown("Meet", 1), "…");
  EXPECT_EQ(shown("", 1), "");
}

TEST_F(FingerTest, LabelFindsLinksByScreenPosition) {
  auto& label = addGraphic("label", canvas.node(), {400, 100}).add<Label>();
  label.setText("See <u><link=guild>The Few</link></u> now\nor <link=chr>Ann</link>");
  label.side = TextSide::Centre;
  auto seen = [&](float x, float y) {
    auto link = label.linkAt(centre + Vector2(x, y));
    return link ? link->id.str() + ":" + link->text.str() : "";
  };
  // Two lines, centred vertically, meet at the centre of the canvas, so half a line above or below
  // it is the middle of a line.
  float line = 24 * Font::builtIn()->height();
  EXPECT_EQ(seen(0, line / 2), "guild:The Few");
  EXPECT_EQ(seen(-90, line / 2), "") << "there is no link to the left of the text";
  EXPECT_EQ(seen(20, -line / 2), "chr:Ann");
  EXPECT_EQ(seen(0, line * 1.5f), "") << "there is no link above the text";
  canvas.scale = 2;
  frame();
  // At twice the scale, the same link lies twice as far from the centre as (20, -line / 2) above.
  EXPECT_EQ(seen(40, -line), "chr:Ann");
}

TEST_F(FingerTest, LabelDrawsItsSpritesAndColours) {
  struct Recorder : Pen {
    void shape(const Texture* texture, std::span<const Corner> corners) override {
      // Only sprites are drawn with a texture here, so a shape without one is the underline.
      if (texture)
        sprite = corners[0];
      else
        line = corners[0];
    }
    void glyph(const Glyph&, const Vector2&, float, const Colour& colour) override { colours.push_back(colour); }
    Corner sprite, line;
    std::vector<Colour> colours;
  } drawn;
  auto sheet = make<SpriteAtlas>();
  sheet->texture = make<Texture>(100, 100);
  sheet->sprites = {{.name = "coin", .x = 20, .y = 10, .width = 10, .height = 10}};
  // The label has no sheet of its own and falls back to this global one, which is put back at the
  // end for the other tests.
  auto before = std::exchange(textSprites, sheet);
  auto& label = addGraphic("label", canvas.node(), {400, 100}).add<Label>();
  label.setText("a<color=#ff0000><u>b</u></color><sprite=coin>");
  label.colour = {0, 1, 0, 0.5f};
  label.draw(drawn);
  EXPECT_EQ(drawn.colours, (std::vector{Colour{0, 1, 0, 0.5f}, Colour{1, 0, 0, 0.5f}})) << "coloured words fade, too";
  // The lower left corner of the coin is at 20 / 100 and 1 - (10 + 10) / 100.
  EXPECT_EQ(drawn.sprite.picture, Vector2(0.2f, 0.8f)) << "sprites count from the top, textures from the bottom";
  auto& cells = label.layout().cells();
  // The text starts at the left edge of the 400 wide label, at -200, and the underline follows the
  // first letter.
  EXPECT_FLOAT_EQ(drawn.line.pos.x, -200 + cells[0].width);
  EXPECT_FLOAT_EQ(drawn.sprite.pos.x, -200 + cells[0].width + cells[1].width);
  textSprites = before;
}

}  // namespace
}  // namespace engine
