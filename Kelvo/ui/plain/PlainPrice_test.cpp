/*
 * Checks that a button's caption, icon and amount keep their order and stay inside the price row,
 * from a short number up to one far too wide for the button at normal size. The edges are read
 * after a frame, when the layout has followed the new number.
 */
#include "Kelvo/ui/plain/PlainPrice.h"

#include "engine/ui/Control.h"
#include "Kelvo/ScreenTest.h"

namespace Kelvo {
namespace {

struct PlainPriceTest : ScreenTest {
  // Returns the left and right edge of the node, measured from the parent's left edge.
  static std::pair<float, float> span(Node& node) {
    auto box = Rect::of(node).box();
    // Half the parent's width moves the origin from its middle to its left edge.
    float at = node.pos().x + Rect::of(*node.parent()).size().x / 2;
    return {at + box.x, at + box.max().x};
  }
};

TEST_F(PlainPriceTest, PriceFitsIntoItsButton) {
  auto& button = PlainParts::addTextButton(canvas.node(), "buy", {}, {166, 44}, "Buy");
  auto& price = PlainParts::addPriceTo(button);
  for (int64_t number : {5, 100'000, 1'250'000, 2'000'000'000}) {
    price.Set(RewardType::Gold, number);
    frame();
    auto words = span(*price.node().findBelow("words")), icon = span(price.icon->node()),
         digits = span(price.tmp_num->node());
    EXPECT_GE(words.first, -0.1f) << number;
    EXPECT_LE(words.second, icon.first) << number;
    EXPECT_LE(icon.second, digits.first) << number;
    EXPECT_LE(digits.second, Rect::of(price.node()).size().x + 0.1f) << number;
    // The digits must also fit into their own rect, which shows that the text size shrank along
    // with it.
    EXPECT_LE(price.tmp_num->preferredWidth(), digits.second - digits.first + 0.5f) << number;
  }
}

}  // namespace
}  // namespace Kelvo
