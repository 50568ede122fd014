#include "engine/ui/Label.h"

#include "engine/ui/TestFinger.h"

namespace engine {
namespace {

TEST_F(FingerTest, LabelMeasuresItsTextImmediately) {
  auto& label = addGraphic("label", canvas.node(), {100, 40}).add<Label>();
  label.node().setActive(false);
  label.setText("<size=200%>one</size> two three");
  float width = label.preferredWidth(), height = label.preferredHeight();
  EXPECT_GT(width, 100);
  label.rect().setSize(Axis::Horizontal, width);
  EXPECT_LT(label.preferredHeight(), height) << "the text must fit on one line";
  label.setWraps(false);
  label.rect().setSize(Axis::Horizontal, 10);
  EXPECT_FLOAT_EQ(label.preferredHeight(), 48 * Font::builtIn()->height());
  label.setSize(12);
  EXPECT_FLOAT_EQ(label.preferredWidth(), width / 2);

  auto& plain = addGraphic("plain", canvas.node(), {100, 40}).add<PlainLabel>();
  plain.setText("<u>a");
  EXPECT_EQ(plain.layout().text().text, "<u>a");
}

TEST_F(FingerTest, LabelFindsLinksByScreenPosition) {
  auto& label = addGraphic("label", canvas.node(), {400, 100}).add<Label>();
  label.setText("See <u><link=guild>The Few</link></u> now\nor <link=chr>Ann</link>");
  label.side = TextSide::Centre;
  auto seen = [&](float x, float y) {
    auto link = label.linkAt(centre + Vector2(x, y));
    return link ? link->id.str() + ":" + link->text.str() : "";
  };
  float line = 24 * Font::builtIn()->height();
  EXPECT_EQ(seen(0, line / 2), "guild:The Few");
  EXPECT_EQ(seen(-90, line / 2), "") << "there is no link to the left of the text";
  EXPECT_EQ(seen(20, -line / 2), "chr:Ann");
  EXPECT_EQ(seen(0, line * 1.5f), "") << "there is no link above the text";
  canvas.scale = 2;
  frame();
  EXPECT_EQ(seen(40, -line), "chr:Ann");
}

}  // namespace
}  // namespace engine
