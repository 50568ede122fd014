/*
 * Drives the text widgets frame by frame and compares what their labels show. The fixture's single
 * label is handed to the widget under test, and texts() records it after each frame, so the
 * expected strings show when a change happens as well as what it is. Steps within a test build on
 * each other: several rely on the text, the settings or the unfinished routine that an earlier
 * step left behind.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/social/chat/SimpleTextWidget.h"
#include "Kelvo/ui/text/CountingWidget.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/TextList.h"
#include "Kelvo/ui/text/TextWithBg.h"
#include "Kelvo/ui/text/TypingEffect.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/text/UITextLocal.h"
#include "Kelvo/ui/text/UpdownText.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

struct TextWidgetsTest : UiTest {
  Label& label = create("label", &canvas.node()).add<Label>();
  std::string text() const { return label.text().str(); }
  // Returns the text after each of the next frames.
  std::string texts(int frames, float seconds = 0.1f) {
    // The text is read after the frame, so whatever a call shows at once must be checked before
    // texts().
    std::string all;
    for (int i = 0; i < frames; ++i) {
      frame(seconds);
      all += text() + " ";
    }
    return all;
  }
};

TEST_F(TextWidgetsTest, LabelSetByCodeKeepsItsText) {
  withTexts({{"ui", "price", "Price"}});
  auto& format = label.node().add<LabelLocalFormat>();
  format.category = "ui";
  format.stringkey = "price";
  format.refreshUI();
  EXPECT_EQ(text(), "Price");

  auto& widget = create("widget", &canvas.node()).add<UILabel>();
  // Discards earlier messages, so that the comparison below sees those of the next three calls.
  log.take();
  UILabelUtil::SetText(widget, "none");
  UILabelUtil::SetText(nullptr, "none");
  UILabelUtil::setInt(nullptr, 3, true);
  // Three calls leave two entries: the widget has no label yet, the second call has no widget, and
  // setInt() with true stays silent.
  EXPECT_EQ(log.take(), (std::vector<std::string>{"W label.text is null", "W label is null"}));

  label.node().setParent(&widget.node(), false);
  widget.setWidth = widget.layout_height = true;
  UILabelUtil::SetText(widget, "12 gold");
  // The key would bring back "Price" here if SetText() hadn't turned it off.
  format.refreshUI();
  EXPECT_EQ(text(), "12 gold");
  EXPECT_FLOAT_EQ(Rect::of(widget.node()).size().x, label.preferredWidth());
  // setWidth changes the width of the rect, while layout_height leaves the rect alone and shows up
  // in preferredSize() below.
  EXPECT_EQ(Rect::of(widget.node()).size().y, 100);
  EXPECT_EQ(widget.preferredSize(Axis::Horizontal), -1);
  EXPECT_EQ(widget.preferredSize(Axis::Vertical), label.preferredHeight());

  struct Case {
    float rate;
    const char* text;
  };
  // Small rates get more decimal places, and 1.5 is capped at 100%.
  for (auto [rate, expected] :
       {Case{0.0012f, "0.12%"}, {0.05f, "5%"}, {0.5f, "50%"}, {1.5f, "100%"}, {0.012f, "1.2%"}}) {
    UILabelUtil::setPercentWithAutoPlaces(widget, rate, true);
    EXPECT_EQ(text(), expected);
    EXPECT_TRUE(widget.node().active());
  }
  UILabelUtil::setPercentWithAutoPlaces(widget, 0, true);
  EXPECT_EQ(text(), "0%");
  // A rate of 0 still writes its text but hides the node.
  EXPECT_FALSE(widget.node().active());
  UILabelUtil::setRate(widget, 3, 10);
  EXPECT_EQ(text(), "3 / 10");
}

TEST_F(TextWidgetsTest, ShowsLocalizedTexts) {
  withTexts({{"ui", "sell", "Sell"}, {"toasts", "full", "The bag is full"}, {"ui", "of", "{0} of {1} {4}"}});
  auto& local = label.node().add<UITextLocal>();
  // A key may carry its category before "@". The empty key comes last to show that the previous
  // text stays.
  for (auto [key, expected] :
       {std::pair("sell", "Sell"), {"toasts@full", "The bag is full"}, {"", "The bag is full"}}) {
    local.stringKey = key;
    local.doRefreshUIText();
    EXPECT_EQ(text(), expected);
  }
  auto& plain = create("plain").add<PlainLabel>();
  auto& format = plain.node().add<UITextLocalFormat>();
  format.stringKey = "of";
  format.doRefreshUIText();
  // Without arguments the placeholders are shown as they are.
  EXPECT_EQ(plain.text(), "{0} of {1} {4}");
  format.args = {1, 2, 3, 4, 5};
  format.doRefreshUIText();
  // There are five arguments, but {4} isn't replaced.
  EXPECT_EQ(plain.text(), "1 of 2 {4}");
}

TEST_F(TextWidgetsTest, TypesWholeLetters) {
  int ends = 0;
  auto end = [&] { ++ends; };
  // Three letters in 0.3 seconds make 0.1 for each. The first one appears at once, and the
  // callback comes a frame after the last.
  TypingEffect::begin(label, "a\U0001F600한", 0.3f, end);
  EXPECT_EQ(text(), "a");
  EXPECT_EQ(texts(2), "a\U0001F600 a\U0001F600한 ");
  EXPECT_EQ(ends, 0);
  frame();
  EXPECT_EQ(ends, 1);

  TypingEffect::begin(label, "never", 1, end);
  frame();
  // Replaces "never" before it ends, so that its callback doesn't run. The callback of "xy" starts
  // another text itself, which must survive the end of the old one. Hence `ends` grows by one, for
  // "z".
  TypingEffect::begin(label, "xy", 0.2f, [&] { TypingEffect::begin(label, "z", 0.1f, end); });
  EXPECT_EQ(texts(3), "xy z z ");
  EXPECT_EQ(ends, 2);
  TypingEffect::begin(label, "", 1, end);
  // An empty text ends within the call, without a frame.
  EXPECT_EQ(ends, 3);
  EXPECT_EQ(text(), "");
}

TEST_F(TextWidgetsTest, CountsInStepsOrEvenly) {
  auto& widget = create("widget").add<CountingWidget>();
  widget.tmp_labelNumber = label;
  // Zero and negative numbers get no plus sign.
  for (auto [value, expected] : {std::pair(5, "+5"), {0, "0"}, {-3, "-3"}}) {
    widget.Set(value);
    EXPECT_EQ(text(), expected);
  }
  widget.useSign = false;
  widget.interval = 0.3f;
  widget.BeginCounting(0, 10, 1);
  // Four frames pass within the delay of 0.5 seconds, and the fifth shows the first step. Steps of
  // 3 follow every three frames, the last one shortened to reach 10. It is done one interval
  // later, at 1.7 seconds.
  EXPECT_EQ(texts(18), "0 0 0 0 3 3 3 6 6 6 9 9 9 10 10 10 10 10 ");
  EXPECT_TRUE(widget.IsDone());

  widget.delay = 0;
  widget.interval = 0.1f;
  widget.BeginCounting(3, 0, 100);
  // Without a delay the first step happens inside BeginCounting(). The computed step of -0.003 is
  // widened to -1.
  EXPECT_EQ(text(), "2");
  widget.BeginCounting(100, 110, 0.5f);  // the old count ends at its next step
  EXPECT_FALSE(widget.IsDone());
  // The new count has shown 102 at once and goes on in steps of 2. In this frame the old one wakes
  // up, finds another id and ends without touching the label.
  EXPECT_EQ(texts(1), "104 ");
  EXPECT_TRUE(widget.IsDone()) << "the end of the old count must set IsDone()";
  EXPECT_EQ(texts(4), "106 108 110 110 ");

  widget.interval = 0;
  widget.BeginCounting(0, 10, 0.4f);
  // Fractions are cut off: 2.5 shows as 2 and 7.5 as 7.
  EXPECT_EQ(texts(4), "2 5 7 10 ");
  EXPECT_TRUE(widget.IsDone());
  // A duration of 0 skips the counting with either kind of interval and shows the end value at
  // once.
  for (float interval : {0.0f, 0.5f}) {
    widget.interval = interval;
    widget.BeginCounting(0, 7, 0);
    EXPECT_EQ(text(), "7");
    EXPECT_TRUE(widget.IsDone());
  }
  widget.delay = 0.5f;
  // Equal numbers wait for the delay of 0.5 seconds and a quarter of the duration, 1 second in
  // total. Nine frames are too few, eleven are enough.
  widget.BeginCounting(10, 10, 2);
  texts(9);
  EXPECT_FALSE(widget.IsDone());
  texts(2);
  EXPECT_TRUE(widget.IsDone());
}

TEST_F(TextWidgetsTest, CountsToTheNewValueBesideTheResultMark) {
  auto& widget = create("widget").add<UpdownText>();
  widget.txt = label;
  widget.up = create("up", &canvas.node()).add<Image>();
  widget.down = create("down", &canvas.node()).add<Image>();
  widget.ease = Ease::Linear;
  widget.duration = 1;
  widget.Set(1'000, 2'000, ArenaResult::Lose);
  EXPECT_EQ(text(), "1,000");
  EXPECT_TRUE(widget.down->node().active());
  EXPECT_FALSE(widget.up->node().active());
  EXPECT_LT(widget.down->rect().anchoredPos().x, label.rect().anchoredPos().x);
  texts(5);
  // Half of the time has passed, so a linear count is near 1,500. The wide bounds leave room for
  // the exact frame.
  EXPECT_GT(widget.getCur(), 1'300);
  EXPECT_LT(widget.getCur(), 1'700);
  // Starts while the first count is still running, which mustn't write its numbers over the new
  // ones.
  widget.Set(0, 10, ArenaResult::Draw);
  texts(12);
  EXPECT_EQ(text(), "10");
}

TEST_F(TextWidgetsTest, SizesFollowTheText) {
  auto& simple = create("simple", &canvas.node()).add<SimpleTextWidget>();
  simple.text = label;
  auto height = [&](float least, float most, const Text& text) {
    auto& rect = Rect::of(simple.node());
    // Each case starts from a height of 100, so the order of the cases doesn't matter.
    rect.setSize({100, 100});
    simple.minHeight = least;
    simple.maxHeight = most;
    simple.Set(text);
    return rect.size().y;
  };
  const Text high = "1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12\n13\n14\n15\n16";
  // The tall text is limited to 300 and the short one raised to 150. With a maximum of 0, or one
  // below the minimum, the height stays at 100.
  EXPECT_EQ(height(0, 300, high), 300);
  EXPECT_EQ(height(0, 300, "low"), 100);
  EXPECT_EQ(height(0, 0, high), 100);
  EXPECT_EQ(height(150, 300, "low"), 150);
  EXPECT_EQ(height(300, 150, high), 100);

  auto& element = label.node().add<TextSizeElement>();
  element.tmp = label;
  EXPECT_EQ(element.preferredSize(Axis::Vertical), label.preferredHeight());
  label.setText("");
  element.baseHeight = 200;
  // An empty text leaves the base height.
  EXPECT_EQ(element.preferredSize(Axis::Vertical), 200);

  auto& ground = create("ground", &canvas.node()).add<Image>().rect();
  ground.setSize(label.rect().size() + Vector2(20, 6));
  auto& bubble = label.node().add<TextWithBg>();
  bubble.rectBg = ground;
  bubble.setText("a longer text than before");
  // The ground began 20 wider and 6 higher than the label. The height keeps its margin of 6, while
  // the width ends up with 30.
  EXPECT_FLOAT_EQ(ground.size().x, label.preferredWidth() + 30);
  EXPECT_FLOAT_EQ(ground.size().y, label.preferredHeight() + 6);
}

TEST_F(TextWidgetsTest, ChatsShowALineForEachEntry) {
  auto& simple = create("simple", &canvas.node()).add<SimpleTextWidget>();
  simple.text = label;
  auto whispers = make<WhisperManager::WhisperContainer>();
  // Sender 0 marks a line that no player wrote. It turns yellow below, but only once someone is
  // signed in.
  for (auto [sender, msg] : {std::pair(7, "hi"), {0, "He has left"}}) {
    auto line = make<ChatLog>();
    line->senderId = sender;
    line->msg = msg;
    whispers->chatLogs.add(line);
  }
  simple.Set(whispers);
  EXPECT_EQ(text(), "hi\nHe has left");
  signIn();
  simple.Set(whispers);
  EXPECT_EQ(text(), "hi\n<color=yellow>He has left</color>");
  // A null container empties the label.
  simple.Set(Ref<WhisperManager::WhisperContainer>());
  EXPECT_EQ(text(), "");
  Session::release();

  auto& list = create("list").add<TextList>();
  // Adds 101 lines, from "0" to "100", so exactly the oldest one has to go.
  for (int i = 0; i <= list.MaxCount; ++i) list.Add(std::to_string(i));
  EXPECT_EQ(list.msgs.size(), 100);
  EXPECT_EQ(list.msgs.first(), "1");
}

}  // namespace
}  // namespace Kelvo
