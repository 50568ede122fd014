/*
 * Presses the keys of a plain NumPad by raising their click events, and checks the resulting
 * value, the label and what the listeners are told. The fixture records the two notifications in
 * changed and confirmed, where -1 means that none has arrived.
 */
#include "Kelvo/ui/controls/NumPad.h"

#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

struct NumPadTest : UiTest {
  // Presses a key for each character: '<' is backspace, '^' is "MAX".
  int64_t press(std::string_view keys) {
    for (char key : keys) {
      auto button = key == '<'   ? pad.Btn_Backspace
                    : key == '^' ? pad.Btn_Max
                                 : pad.btnParents->findBelow(std::string(1, key))->get<Button>();
      // Raising the event directly needs no finger, layout or frame.
      button->onClick.raise();
    }
    return pad.value();
  }
  void show(int64_t value, int64_t maxVal) {
    pad.Show(
        pad, [this](NumPad&, int64_t value) { changed = value; }, [this](NumPad&, int64_t value) { confirmed = value; },
        value, maxVal);
  }
  NumPad& pad = addPlainCopy<NumPad>(canvas.node());
  int64_t changed = -1, confirmed = -1;
};

TEST_F(NumPadTest, LimitsInputToTheMaximum) {
  struct Case {
    int64_t shown, maxVal;
    std::string keys;
    int64_t value;
  };
  // In "375<" the 5 would make 375, so the value becomes 100, and backspace then leaves 10. The
  // row of nines checks that the value stays at the limit without overflowing.
  for (auto& c : std::vector<Case>{
           {25, 100, "3", 3},
           {25, 100, "37", 37},
           {25, 100, "375", 100},
           {25, 100, "375<", 10},
           {25, 100, "<", 2},
           {25, 100, "<7", 7},  // the first digit replaces the value even after a backspace
           {25, 3, "5", 3},
           {0, INT64_MAX, "99999999999999999999999", INT64_MAX},
           {1, 1500, "^", 1500},
       }) {
    show(c.shown, c.maxVal);
    EXPECT_EQ(press(c.keys), c.value) << c.keys;
    EXPECT_EQ(changed, c.value) << c.keys;
  }
  // The last case left 1500. The label groups its digits, while the caption of the MAX key,
  // checked below, does not.
  EXPECT_EQ(pad.num->text(), "1,500");
  pad.SetValue(20);
  // The 3 replaces 20 and the 4 is appended.
  EXPECT_EQ(press("34"), 34) << "the first digit must replace a value set by code";
  EXPECT_EQ(pad.Btn_Max->node().getBelow<PlainLabel>(true).front()->text(), "MAX\n(1500)");
}

TEST_F(NumPadTest, ReportsTheValueOnlyIfConfirmed) {
  show(5, 10);
  pad.Btn_Cancel->onClick.raise();
  EXPECT_FALSE(pad.node().active());
  EXPECT_EQ(confirmed, -1);
  show(5, 10);
  // The 8 replaces the default 5 and is within the maximum of 10.
  press("8");
  pad.Btn_Confirm->onClick.raise();
  EXPECT_EQ(confirmed, 8);
  EXPECT_FALSE(pad.node().active());
}

}  // namespace
}  // namespace Kelvo
