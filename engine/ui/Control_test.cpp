/*
 * Drives buttons, toggles, sliders, text fields and dropdowns with simulated taps, drags and keys,
 * and checks what they report. Listeners made by tells() append to one shared story; takeStory()
 * returns and empties it, so a check covers just the events since the last one. Steps build on
 * each other: value, selection and caret carry over, so moving or removing a step can change later
 * expectations.
 */
#include "engine/ui/Control.h"

#include "engine/platform/Device.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Plain.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TestFinger.h"
#include "engine/ui/TextInput.h"

namespace engine {
namespace {

struct ControlTest : FingerTest {
  // The story outlives each test, and tearing down the previous one may have added to it.
  ControlTest() { story.clear(); }
  static inline std::string story;  // static, since destroying the scene may end an edit, which still adds to it
  // Makes a listener for events with any number of values: tells("a") adds "a on, " when raised
  // with true. `what` is captured by value, since the listener outlives this call.
  static auto tells(std::string what) {
    return [what](Component&, auto... v) {
      story += what;
      ((story += " " + toText(v)), ...);
      story += ", ";
    };
  }
  static std::string takeStory() { return std::exchange(story, {}); }
  static std::string toText(bool v) { return v ? "on" : "off"; }
  static std::string toText(int v) { return std::to_string(v); }
  // Floats are told in rounded hundredths, so 0.25 reads 25 and 15 reads 1500.
  static std::string toText(float v) { return std::to_string(int(std::round(v * 100))); }
  static std::string toText(const Text& v) { return v.str(); }

  template <class T>
  T& control(const char* name, Vector2 pos = {}, Vector2 size = {200, 40}) {
    auto& node = addGraphic(name, canvas.node(), size);
    node.setPos(pos);
    return node.add<T>();
  }
};

TEST_F(ControlTest, ButtonIsClickableWhileInteractable) {
  auto& button = control<Button>("ok");
  button.onClick.add(button, tells("one"));
  button.onClick.add(button, tells("two"));
  tap(button.node());
  EXPECT_EQ(takeStory(), "one, two, ");
  EXPECT_TRUE(button.isSelected());
  button.interactable = false;
  tap(button.node());
  EXPECT_EQ(takeStory(), "");
  // The button is still selected from the taps; deactivating its node must clear that through
  // onDisable().
  button.node().setActive(false);
  EXPECT_EQ(events.selected(), nullptr);
}

TEST_F(ControlTest, OnlyOneToggleOfAGroupIsOn) {
  auto& group = create("group").add<ToggleGroup>();
  auto& a = control<Toggle>("a", {0, 100});
  auto& b = control<Toggle>("b");
  a.mark = create("mark", &a.node());
  a.onChanged.add(a, tells("a"));
  b.onChanged.add(b, tells("b"));

  tap(a.node());
  EXPECT_EQ(takeStory(), "a on, ");
  EXPECT_TRUE(a.mark->active());
  a.setOn(false);
  a.setOn(false);
  EXPECT_EQ(takeStory(), "a off, ") << "code must raise the event, too, but only for a change";
  EXPECT_FALSE(a.mark->active());

  a.group = b.group = group;
  a.setOn(true);
  // `a` reports off before b reports on, since setOn() switches off the others before it raises
  // its own event.
  tap(b.node());
  EXPECT_EQ(takeStory(), "a on, a off, b on, ");
  tap(b.node());
  b.setOn(false);
  EXPECT_EQ(takeStory(), "") << "one toggle of the group must stay on";
  group.mayBeEmpty = true;
  tap(b.node());
  EXPECT_EQ(takeStory(), "b off, ");

  for (auto* toggle : {&a, &b}) {  // as in a template in which both are on
    toggle->node().setActive(false);
    // Without a group both can be on. Assigning the group later doesn't go through setOn(), so the
    // conflict lasts until the nodes become active. Which of the two then stays on is left open.
    toggle->group = nullptr;
    toggle->setOn(true);
  }
  a.group = b.group = group;
  for (auto* toggle : {&a, &b}) toggle->node().setActive(true);
  EXPECT_NE(a.on(), b.on());
}

TEST_F(ControlTest, SliderRaisesOnChangedBeforeTheSetterReturns) {
  auto& slider = control<Slider>("slider");
  slider.onChanged.add(slider, tells("now"));
  slider.fill = Rect::of(create("fill", &slider.node()));
  slider.fill->fill();
  slider.handle = Rect::of(create("handle", &slider.node()));

  // The slider is 200 wide: a quarter fills 50, and the handle sits at -100 + 50 = -50 from the
  // centre.
  slider.setValue(0.25f);
  EXPECT_EQ(takeStory(), "now 25, ");
  EXPECT_FLOAT_EQ(slider.fill->size().x, 50);
  EXPECT_FLOAT_EQ(slider.handle->node().pos().x, -50);
  // 7 is clamped to 1, so the second call changes nothing and one event remains.
  slider.setValue(7);
  slider.setValue(1);
  EXPECT_EQ(takeStory(), "now 100, ");
  // The old value 1 lies below the new range and becomes 10; NAN must not add another event.
  slider.setRange(10, 20);
  slider.setValue(NAN);
  EXPECT_EQ(takeStory(), "now 1000, ");
  slider.setWholeNumber(true);

  tap(centre);
  EXPECT_EQ(takeStory(), "now 1500, ");
  // One unit is 200 / 10 = 20 pixels here. 34 pixels are 1.7 units, and 16.7 rounds to 17.
  drag(centre, centre + Vector2(34, 0));
  EXPECT_EQ(takeStory(), "now 1600, now 1700, ") << "the value must change in whole steps";
  events.dragThreshold = 50;
  // Pressing the centre first sets 15 again; -23 pixels then give 13.85, which rounds to 14. The
  // drag is shorter than the threshold of 50.
  drag(centre, centre + Vector2(-23, 0));
  EXPECT_EQ(takeStory(), "now 1500, now 1400, ") << "the slider must follow the finger without a drag threshold";
  tap(centre + Vector2(99, 0));
  EXPECT_EQ(takeStory(), "now 2000, ");
  // An empty range must not make share() divide by zero.
  slider.setRange(5, 5);
  EXPECT_EQ(takeStory(), "now 500, ");
  EXPECT_EQ(slider.share(), 0);
  slider.interactable = false;
  slider.setRange(0, 10);
  EXPECT_EQ(slider.handle->anchorMin().x, 0.5f);
  tap(centre);
  EXPECT_EQ(slider.value(), 5);

  auto& track = Rect::of(create("track", &slider.node()));
  track.setSize({100, 40});
  slider.handle->node().setParent(&track.node(), false);
  slider.interactable = true;
  // The handle's parent now defines the track: 50 + 20 of its 100 pixels give 7, while the
  // slider's own width would give 6.
  tap(centre + Vector2(20, 0));
  EXPECT_EQ(slider.value(), 7) << "the handle must be below the finger";

  auto& sweep = slider.fill->node().add<Image>();
  // With a radial fill, the share goes into the image's `fill`: 2 of 10 is 0.2.
  sweep.fillKind = FillKind::Radial;
  slider.setValue(2);
  EXPECT_FLOAT_EQ(sweep.fill, 0.2f);
}

TEST_F(ControlTest, SliderLeavesDragsAcrossItToTheScrollView) {
  auto& view = addGraphic("view", canvas.node(), {200, 100}).add<ScrollView>();
  view.content = Rect::of(addGraphic("content", view.node(), {200, 400}));
  auto& slider = addGraphic("slider", view.content->node(), {200, 40}).add<Slider>();
  // This drag is mostly vertical, so it scrolls the content and leaves the value at 0. The one
  // below is mostly horizontal and does the opposite.
  drag(centre, centre + Vector2(8, -60));
  EXPECT_EQ(slider.value(), 0);
  EXPECT_LT(view.content->node().pos().y, -20);

  view.setNormalized({0, 0.5f});
  engine.step(fingerFrame);
  drag(centre, centre + Vector2(50, 20));
  // 0.5 from the centre plus 50 / 200.
  EXPECT_FLOAT_EQ(slider.value(), 0.75f);
  EXPECT_NEAR(view.content->node().pos().y, 0, 0.01f);
  tap(centre);
  EXPECT_FLOAT_EQ(slider.value(), 0.5f);
}

struct TextInputTest : ControlTest {
  // `input` has a default initialiser, so it exists before this body adds children to it.
  TextInputTest() {
    input.label = addGraphic("label", input.node(), {200, 40}).add<PlainLabel>();
    input.hint = addGraphic("hint", input.node(), {200, 40});
    input.onChanged.add(input, tells("is"));
    input.onSubmit.add(input, tells("submit"));
    input.onEnd.add(input, tells("end"));
  }
  TextInput& input = control<TextInput>("input");
};

TEST_F(TextInputTest, TypingChangesTheText) {
  // Nothing is being edited yet, so these keys must not reach the field.
  type("lost");
  EXPECT_TRUE(input.hint->active());
  tap(input.node());
  EXPECT_TRUE(input.isEditing());
  type("añ한");
  type(Key::Backspace);
  // The caret moves before ñ, so b is inserted in the middle. The line break is ignored in a field
  // with a single line.
  type(Key::Left);
  type("b\n");
  EXPECT_EQ(takeStory(), "is añ한, is añ, is abñ, ");
  EXPECT_EQ(input.label->text(), "abñ");
  EXPECT_FALSE(input.hint->active());
  // The first Delete removes ñ. The second, at the end, and the Backspace at the start find
  // nothing to remove, so one event is told.
  type(Key::Delete);
  type(Key::Delete);
  type(Key::Home);
  type(Key::Backspace);
  EXPECT_EQ(takeStory(), "is ab, ");
  type(Key::Enter);
  EXPECT_EQ(takeStory(), "submit ab, end ab, ");
  type("lost");
  EXPECT_EQ(input.text(), "ab");

  tap(input.node());
  type("c");
  // Back restores the text from before the edit and ends it without onSubmit.
  type(Key::Back);
  EXPECT_EQ(takeStory(), "is abc, is ab, end ab, ");
  tap(input.node());
  tap({5, 5});
  EXPECT_EQ(takeStory(), "end ab, ");
  tap(input.node());
  input.node().setActive(false);
  EXPECT_EQ(takeStory(), "end ab, ");

  input.node().setActive(true);
  input.interactable = false;
  tap(input.node());
  type("lost");
  EXPECT_EQ(takeStory(), "");
  EXPECT_EQ(events.selected(), nullptr);
}

TEST_F(TextInputTest, AcceptsOnlyTextThatFits) {
  input.limit = 4;
  input.setText("12345");
  EXPECT_EQ(input.text(), "1234");
  input.setText("abc😀");
  EXPECT_EQ(input.text(), "abc") << "the limit must not split a surrogate pair";
  input.setText(nullptr);
  EXPECT_EQ(input.text(), "");
  takeStory();
  tap(input.node());
  // Six syllables are typed at once; the first four are accepted and reported together.
  type("한국어입니다");
  EXPECT_EQ(takeStory(), "is 한국어입, ");
  type("x");
  EXPECT_EQ(takeStory(), "");

  input.setText("");
  input.wholeNumber = true;
  // Only a leading minus and digits pass. The result also just fits the limit of 4 that is still
  // set.
  type("-1-2.5x");
  EXPECT_EQ(input.text(), "-125");
  // 0 means no limit: the text below grows to five characters.
  input.limit = 0;
  input.wholeNumber = false;
  input.manyLines = true;
  input.setText("a");
  type(Key::Enter);
  // The tab and carriage return are dropped on pasting, while the line break stays.
  device().setClipboard("b\t\r\n");
  type(Key::Paste);
  type("c");
  EXPECT_EQ(input.text(), "a\nb\nc");
  takeStory();

  // setText() raises onChanged again from inside the listener. This ends because the second call
  // sets the same text, which is no change.
  input.onChanged.add(input, [](TextInput& self, const Text& now) { self.setText(now.length() > 6 ? "short" : now); });
  type("def");
  EXPECT_EQ(input.text(), "short") << "a listener must be able to change the text";
  takeStory();
  input.setTextQuietly("macro");
  // An event would have added "is macro, " to the story and thus to this sum.
  EXPECT_EQ(input.text() + takeStory(), "macro");
}

TEST_F(TextInputTest, FirstDigitReplacesTheOldNumber) {
  input.wholeNumber = true;
  input.setText("1");
  tap(input.node());
  // A rejected character must not use up the replacement, so the 2 below still replaces the 1.
  type("x");
  EXPECT_EQ(input.text(), "1");
  type("2");
  type("5");
  EXPECT_EQ(input.text(), "25");
  tap(input.node());
  type(Key::End);
  type("0");
  EXPECT_EQ(input.text(), "250") << "after moving the caret, a digit must not replace the number";
  type(Key::Enter);
  // A new edit starts here, so pasting replaces the whole number, as a typed digit does.
  tap(input.node());
  device().setClipboard("73");
  type(Key::Paste);
  EXPECT_EQ(input.text(), "73");
}

TEST_F(TextInputTest, TouchPlacesTheCaret) {
  input.caret = Rect::of(create("caret", &input.label->node()));
  input.setText("WWWW");
  // Four equal letters make each caret position a multiple of this width.
  float letter = input.label->preferredWidth() / 4;
  tap(input.node());
  EXPECT_FLOAT_EQ(input.caret->anchoredPos().x, 4 * letter) << "the caret must be at the end of the text";
  auto start = centre - Vector2(100, 0);
  // This hits the middle of the second letter, and the caret goes in front of it.
  tap(start + Vector2(1.5f * letter, 0));
  EXPECT_FLOAT_EQ(input.caret->anchoredPos().x, letter);
  type("i");
  EXPECT_EQ(input.text(), "WiWWW");
  EXPECT_TRUE(input.caret->node().active());
  type(Key::Enter);
  EXPECT_FALSE(input.caret->node().active());
}

TEST_F(TextInputTest, LongLineScrollsWithTheCaret) {
  auto& caret = Rect::of(create("caret", &input.label->node()));
  input.caret = caret;
  // Measured from the screen's centre, where the field lies, so its edges are at -100 and 100.
  auto seenAt = [&] { return caret.worldCorners()[0].x - centre.x; };
  tap(input.node());
  type("a long text that has no room in its field");
  EXPECT_EQ(input.label->lines().size(), 1u);
  EXPECT_NEAR(seenAt(), 100, 0.1f);
  type(Key::Home);
  EXPECT_NEAR(seenAt(), -100, 0.1f);
  type(Key::End);
  type(Key::Enter);
  EXPECT_EQ(input.label->node().pos().x, 0) << "after the edit, the start of the text must be visible";
}

TEST_F(TextInputTest, ManyLinesScrollWithTheCaret) {
  input.manyLines = true;
  auto& caret = Rect::of(create("caret", &input.label->node()));
  input.caret = caret;
  // Taken before typing, since scrolling moves the label and its corners with it.
  auto box = input.label->rect().worldCorners();
  tap(input.node());
  for (int i = 0; i < 9; ++i) {
    type("line");
    type(Key::Enter);
    EXPECT_GE(caret.worldCorners()[0].y, box[0].y - 0.1f) << i;
  }
  type(Key::Home);
  EXPECT_LE(caret.worldCorners()[2].y, box[2].y + 0.1f);
  // Enter adds a line here instead of ending the edit, so the selection is cleared.
  EventSystem::current()->select(nullptr);
  EXPECT_LE(input.label->lines()[0].pos.y + input.label->node().pos().y, 0.1f)
      << "after the edit, the start of the text must be visible";
}

TEST_F(ControlTest, LongDropdownListScrollsAndClosesWithTheBackKey) {
  auto& box = addPlain<Dropdown>(canvas.node(), "kind");
  List<Text> options = empty;
  for (int i = 0; i < 40; ++i) options.add(std::to_string(i));
  box.setOptions(options);
  box.setValue(1);
  tap(box.node());
  EXPECT_LE(box.list->rect()->size().y, 360) << "the list must be scrolled instead of leaving the screen";
  // Joins the texts of all entries marked as chosen, so a second mark would show up as well.
  std::string chosen;
  for (auto& button : box.list->getBelow<Button>(false))
    if (button->node().findBelow("Chosen")->active())
      chosen += button->node().findBelow("Text")->get<PlainLabel>()->text().str();
  EXPECT_EQ(chosen, "1");
  type(Key::Back);
  EXPECT_FALSE(box.isOpen());
  EXPECT_FALSE(input().backPressed) << "the key must not also close the window behind";
  // Setting options goes back to the first one, even if they are the same as before.
  box.setOptions(options);
  EXPECT_EQ(box.value(), 0);
  EXPECT_EQ(box.caption->text(), "0");
}

TEST_F(ControlTest, DropdownReportsOnlyChangedChoices) {
  auto& box = control<Dropdown>("box");
  auto& under = control<Button>("under", {0, -60});
  under.onClick.add(under, tells("under"));
  box.caption = addGraphic("caption", box.node(), {200, 40}).add<PlainLabel>();
  box.list = addGraphic("list", box.node(), {200, 40});
  // With its pivot at the top and an offset of -20, the list starts at the lower edge of the box.
  box.list->rect()->setPivot({0.5f, 1});
  box.list->rect()->setAnchoredPos({0, -20});
  auto& item = addGraphic("item", *box.list, {200, 40});
  item.rect()->setAnchors({0.5f, 1}, {0.5f, 1});
  item.rect()->setPivot({0.5f, 1});
  addGraphic("label", item, {200, 40}).add<PlainLabel>();
  box.item = item;
  box.list->setActive(false);
  box.onChanged.add(box, tells("chose"));
  box.setOptions({"red", "green", "blue"});
  EXPECT_EQ(box.caption->text(), "red");

  tap(box.node());
  ASSERT_TRUE(box.isOpen());
  auto labels = box.list->getBelow<PlainLabel>(false);
  // One label per option: the template item must not be counted.
  ASSERT_EQ(labels.size(), 3u);
  EXPECT_EQ(labels[2]->text(), "blue");
  // 20 reaches the edge of the box, and 100 is the middle of the third item, which spans 80 to
  // 120.
  tap(centre - Vector2(0, 20 + 100));
  EXPECT_EQ(takeStory(), "chose 2, ");
  EXPECT_FALSE(box.isOpen());
  EXPECT_EQ(box.caption->text(), "blue");
  // Renaming keeps the chosen index 2 and only changes its text.
  box.rename({"rojo", "verde", "azul"});
  EXPECT_EQ(box.caption->text(), "azul");

  tap(box.node());
  tap(centre - Vector2(0, 20 + 100));
  EXPECT_EQ(takeStory(), "") << "selecting the same option must not raise onChanged";
  tap(box.node());
  tap({5, 5});
  EXPECT_FALSE(box.isOpen());
  // This button lies where the open list was, from 40 to 80 below the centre.
  tap(under.node());
  EXPECT_EQ(takeStory(), "under, ") << "a closed list must not block touches";

  // The box now ends 10 pixels above the screen's lower edge, too little for three items of 40.
  box.node().setPos({0, -330});
  auto below = box.list->pos();
  tap(box.node());
  EXPECT_FLOAT_EQ(box.list->rect()->worldCorners()[0].y, 0)
      << "a list without room below must be moved onto the screen";
  box.close();
  EXPECT_EQ(box.list->pos(), below);

  // -1 means that nothing is chosen, while 9 is limited to the last index, 2.
  box.setValue(-1);
  EXPECT_EQ(box.caption->text(), "");
  box.setValue(9);
  EXPECT_EQ(takeStory(), "chose -1, chose 2, ");
  tap(box.node());
  box.node().setActive(false);
  EXPECT_FALSE(box.isOpen());
  box.node().setActive(true);
  box.interactable = false;
  tap(box.node());
  EXPECT_FALSE(box.isOpen());
}

}  // namespace
}  // namespace engine
