/*
 * Tests text layout, tags and fonts, mostly with the built-in font at size 20. layOut() runs a
 * text through readTags() and TextLayout as a label's text would need, and linesOf() writes the
 * resulting lines as one string, so that a failure shows every break at once. The expected breaks
 * depend on the widths of the built-in glyphs, so another font may need other expectations. The
 * Font tests look at single glyphs, because the face and shape chosen can depend on the
 * surrounding text.
 */
#include "engine/ui/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/assets/Archive.h"
#include "engine/assets/Sprite.h"
#include "engine/Classes.h"

namespace engine {
namespace {

// The sheet is passed twice: readTags() resolves sprite names with it, and the layout takes the
// sprites' sizes from it.
TextLayout layOut(std::string_view text, const SpriteAtlas* sprites = nullptr) {
  return {readTags(text, 20, sprites), 20, Font::builtIn(), sprites};
}

// Joins the lines with "|". Spaces and line feeds remain visible at the end of the line that they
// belong to. The width check suits only texts in which no single cell is wider than `width`.
std::string linesOf(const TextLayout& layout, float width) {
  std::string all;
  auto& text = layout.text().text;
  for (auto& line : layout.lines(width)) {
    EXPECT_LE(line.width, width + 0.1f);
    if (!all.empty()) all += "|";
    int start = layout.startOf(line.first);
    all += text.substr(start, layout.startOf(line.end) - start);
  }
  return all;
}

TEST(TextLayout, BreaksLinesByTheRulesOfTheLanguage) {
  struct {
    const char *text, *lines;
  } cases[] = {
      {"", ""},
      {"Hello, brave world", "Hello, brave |world"},
      {"Trap-door of 10/20 and -50%!", "Trap-door of |10/20 and |-50%!"},
      {"Incomprehensibilities", "Incomprehensi|bilities"},  // no allowed break fits
      {"a\n\nb\r\n", "a\n|\n|b \n|"},
      {"장비를 정말 강화합니까?", "장비를 정말 |강화합니까?"},
      {"您确定要强化（装备）吗？", "您确定要强化|（装备）吗？"},
      {"คุณต้องการเสริมพลังอุปกรณ์", "คุณต้องการเสริม|พลังอุปกรณ์"},
      {"เลือกเครื่องประดับ", "เลือก|เครื่องประดับ"},
      {"<color=red>one</color>two <u>three</u>four", "onetwo |threefour"},
  };
  // At this width, Korean breaks at spaces, Chinese between letters and Thai between words. In
  // "b\r\n" the return becomes a space, and the final feed adds an empty line, hence the "|" at
  // the end. A change of style alone allows no break, as "threefour" shows.
  for (auto& [text, lines] : cases) EXPECT_EQ(linesOf(layOut(text), 145), lines) << text;
}

TEST(TextLayout, HasGlyphsForAllLanguages) {
  for (auto* text : {"Añçéãõ ß €5", "가힣뷁", "中国龍龙體", "ก้ำ ฐาน", "ไทย 中文 한국어 español"}) {
    auto layout = layOut(text);
    // Glyph 0 is what a font draws for a letter that it lacks.
    for (auto& glyph : layout.glyphs()) EXPECT_NE(glyph.id, 0u) << text << " at " << glyph.start;
    auto whole = TextLayout::sizeOf(layout.lines(INFINITY));
    EXPECT_GT(whole.x, 20) << text;
    // Laying out at exactly the measured width must not wrap, which the tolerance in TextLayout
    // ensures despite rounding.
    EXPECT_EQ(layout.lines(whole.x).size(), 1u) << text << " has the width that it asked for";
  }
  EXPECT_EQ(layOut("ก้").cells().size(), 1u) << "a mark must be in the same cell as its letter";
}

TEST(TextLayout, ReadsTags) {
  SpriteAtlas sheet;
  sheet.sprites = {{.name = "coin", .width = 10, .height = 10}, {.name = "wide", .width = 40, .height = 10}};

  // The tags overlap instead of nesting: the colour ends while size and underline go on.
  auto text = readTags(
      "a<color=#ff000080>b<size=50%><u>c</color>d</size></u> <link=guild>The "
      "<color=yellow>Few</color></link><sprite=1>",
      20, &sheet);
  EXPECT_EQ(text.text, "abcd The Few\uFFFC");
  // Describes each run by its end, size and style: "3:10ru" ends at byte 3, has size 10 and is red
  // and underlined. The last run ends at 15 because U+FFFC, the sprite's placeholder, takes three
  // bytes after the 12 of the text.
  std::string takeStory;
  for (auto& [end, style] : text.runs) {
    takeStory += std::to_string(end) + ":" + std::to_string(int(style.size));
    if (style.colour) takeStory += style.colour->b == 0 && style.colour->g == 1 ? "y" : "r";
    if (style.underlined) takeStory += "u";
    if (style.link >= 0) takeStory += "l";
    if (style.sprite >= 0) takeStory += "s" + std::to_string(style.sprite);
    takeStory += " ";
  }
  EXPECT_EQ(takeStory, "1:20 2:20r 3:10ru 4:10u 5:20 9:20l 12:20yl 15:20s1 ");
  // Hexadecimal 80 is 128 of 255, about 0.502.
  EXPECT_NEAR(readTags("<color=#ff000080>b", 20, nullptr).runs[0].style.colour->a, 0.5f, 0.01f);
  ASSERT_EQ(text.links.size(), 1u);
  EXPECT_EQ(text.links[0].id, "guild");
  EXPECT_EQ(text.links[0].text, "The Few");

  float height = 20 * Font::builtIn()->height();
  EXPECT_FLOAT_EQ(layOut("<sprite=wide>", &sheet).lines(500)[0].width, 4 * height);
  EXPECT_FLOAT_EQ(layOut("<sprite=9>").lines(500)[0].width, 0);

  // Whatever isn't a valid tag stays in the text unchanged, whereas closing tags without an
  // opening one disappear.
  for (auto* shown :
       {"1 < 2 > 0", "<b", "<color=nocolour>", "<size=inf>", "<size=-1>", "<size=5000>", "<Tom>", "<u=1>", "<"})
    EXPECT_EQ(readTags(shown, 20, nullptr).text, shown);
  EXPECT_EQ(readTags("</color></size></u></link>x", 20, nullptr).text, "x");
}

TEST(TextLayout, AlignsLines) {
  auto layout = layOut("wide line\nx");
  auto lines = layout.lines(INFINITY);
  // Both lines have the same height h. At the bottom, the first is at 2h - 100 and the second at h
  // - 100; in the middle, the first is at half of 2h - 100.
  float height = lines[0].height, free = 200 - lines[1].width;
  TextLayout::place(lines, {200, 100}, TextSide::Right, TextHeight::Bottom);
  EXPECT_FLOAT_EQ(lines[1].pos.x, free);
  EXPECT_FLOAT_EQ(lines[1].pos.y, height - 100);
  TextLayout::place(lines, {200, 100}, TextSide::Centre, TextHeight::Middle);
  EXPECT_FLOAT_EQ(lines[1].pos.x, free / 2);
  EXPECT_FLOAT_EQ(lines[0].pos.y, height - 50);
}

TEST(Font, LoadsFromAnArchiveAndFallsBackToTheBuiltInFaces) {
  addEngineClasses();
  // Reads a system folder, so the test needs these Thai fonts installed on the machine.
  auto font = Archive::ofFolder("/usr/share/fonts/truetype/tlwg", "assets/font/")->load<Font>("assets/font/loma");
  ASSERT_TRUE(font);
  // The text has 5 bytes, three of them for the Korean letter. Only that letter may come from the
  // built-in face; the font must return to its own for "B".
  auto own = font->shape("A강B", 0, 5), builtIn = Font::builtIn()->shape("A강B", 0, 5);
  ASSERT_EQ(own.size(), 3);
  EXPECT_NE(own[0].face, builtIn[0].face);
  EXPECT_EQ(own[1].face, builtIn[1].face);
  EXPECT_EQ(own[2].face, own[0].face);
}

TEST(Font, EllipsisIsOnTheBaselineExceptInChinese) {
  auto font = Font::builtIn();
  // Shapes the whole text, because the letters before the ellipsis decide its form, and examines
  // the last glyph.
  auto isLow = [&](std::string_view text) {
    auto dots = font->shape(text, 0, int(text.size())).last();
    return dots.face->picture(dots.id, 100, 0).top < 25;
  };
  EXPECT_TRUE(isLow("Making …"));
  EXPECT_TRUE(isLow("กำลังทำ …"));
  EXPECT_FALSE(isLow("制作中…"));
}

TEST(Font, QuotesAreNarrowExceptInChinese) {
  auto widthOf = [](std::string_view quote, std::string_view text) {
    int at = int(text.find(quote));
    // Shapes only the quote but passes all of the text as its context. Advances are for size 1, so
    // a full-width quote has exactly 1.
    return Font::builtIn()->shape(text, at, at + int(quote.size()))[0].advance;
  };
  EXPECT_LT(widthOf("’", "don’t"), 0.4f);
  EXPECT_LT(widthOf("“", "แตะ “อัญเชิญ”"), 0.5f);
  EXPECT_EQ(widthOf("“", "点“召唤”"), 1);
}

TEST(Font, ThrowsForInvalidFiles) {
  EXPECT_THROW(make<FontFace>(Bytes{1, 2, 3}), Error);
  EXPECT_THROW(make<FontFace>("/nowhere.ttf"), Error);
}

}  // namespace
}  // namespace engine
