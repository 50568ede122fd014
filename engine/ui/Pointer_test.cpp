/*
 * Sends touches and key presses through input() and engine frames, then checks what the components
 * under the finger were told. Small recording components append "node.event" to one shared string,
 * so a single comparison covers both the calls and their order. The input is played out when
 * frames run, and takeStory() empties the string, so the next check starts from nothing. A test
 * can attach an action to an entry to change the event, throw, or destroy nodes in the middle of a
 * touch.
 */
#include "engine/ui/Pointer.h"

#include "engine/ui/TestFinger.h"

namespace engine {
namespace {

struct Recorder : Component {
  static inline std::string story;
  static inline std::map<std::string, std::function<void(PointerEvent&)>> acts;
  void record(const char* what, PointerEvent& event) {
    auto line = node().name + "." + what;
    story += line + " ";
    // The entry is written first and the action runs last, because an action may throw or destroy
    // this very component. No member may be touched after it.
    if (auto act = acts.find(line); act != acts.end()) act->second(event);
  }
};

// Makes a component that implements one handler interface and forwards its call to record(). With
// one class per hook, a test chooses exactly which events a node handles.
#define TELLS(Name, Handler, hook, what)                     \
  struct Name : Recorder, Handler {                          \
    void hook(PointerEvent& e) override { record(what, e); } \
  }
TELLS(Downs, DownHandler, onPointerDown, "down");
TELLS(Ups, UpHandler, onPointerUp, "up");
TELLS(Clicks, ClickHandler, onPointerClick, "click");
TELLS(Enters, EnterHandler, onPointerEnter, "enter");
TELLS(Exits, ExitHandler, onPointerExit, "exit");
TELLS(Begins, DragBeginHandler, onDragBegin, "begin");
TELLS(Drags, DragMoveHandler, onDrag, "drag");
TELLS(Ends, DragEndHandler, onDragEnd, "end");

struct Keys : Component, SelectHandler, KeyHandler {
  std::string typed;
  void onSelected(bool on) override { typed += on ? "[" : "]"; }
  void onKey(Key key) override { typed += "<" + std::string(toText(key)) + ">"; }
  void onText(const Text& text) override { typed += text; }
};

// A panel of 400 x 400 in the middle of the screen, with a button of 100 x 100 in its middle.
struct PointerTest : FingerTest {
  PointerTest() {
    Recorder::story.clear();
    Recorder::acts.clear();
  }
  template <class... T>
  static void listen(Node& node) {
    (node.add<T>(), ...);
  }
  static std::string takeStory() { return std::exchange(Recorder::story, {}); }
  void frames(int count) {
    for (int i = 0; i < count; ++i) engine.step(0.1f);
  }

  Node& panel = addGraphic("panel", canvas.node(), {400, 400});
  Node& button = addGraphic("button", panel, {100, 100});
};

TEST_F(PointerTest, TapClicksTheNearestHandler) {
  listen<Downs, Ups, Clicks, Enters, Exits>(button);
  listen<Clicks, Downs>(panel);
  tap(button);
  EXPECT_EQ(takeStory(), "button.enter button.down button.up button.click button.exit ");
  tap(centre + Vector2(100, 0));
  EXPECT_EQ(takeStory(), "panel.down panel.click ");
  tap({5, 5});
  EXPECT_EQ(takeStory(), "");

  // With its click handler disabled, the button still handles the release, and that keeps the
  // click from the panel. Further down, an action clears `used` on the release, and the click goes
  // up to the panel.
  button.get<Clicks>()->setEnabled(false);
  tap(button);
  EXPECT_EQ(takeStory(), "button.enter button.down button.up button.exit ")
      << "a release handled by the button must not click the panel";
  Recorder::acts["button.up"] = [](auto& event) { event.used = false; };
  tap(button);
  EXPECT_EQ(takeStory(), "button.enter button.down button.up panel.click button.exit ");
}

// Fingertips cover more than many buttons.
TEST_F(PointerTest, TouchBesideAButtonPressesIt) {
  listen<Downs, Ups, Clicks>(button);
  tap(centre + Vector2(-58, 0));
  EXPECT_EQ(takeStory(), "button.down button.up button.click ");
  tap(centre + Vector2(-70, 0));
  EXPECT_EQ(takeStory(), "") << "too far away";
  auto& next = addGraphic("next", panel, {100, 100});
  // This button reaches from 60 to 160 and the first one ends at 50. A touch at 53 is 3 away from
  // the first and 7 from the second; at 57 it is the other way round.
  next.rect()->setAnchoredPos({110, 0});
  listen<Clicks>(next);
  tap(centre + Vector2(53, 0));
  tap(centre + Vector2(57, 0));
  EXPECT_EQ(takeStory(), "button.down button.up button.click next.click ") << "the nearest one counts";
  listen<Clicks>(panel);
  tap(centre + Vector2(-58, 0));
  EXPECT_EQ(takeStory(), "panel.click ") << "the panel itself can be pressed there";
  // Without hitTarget the panel no longer counts as touched. Nothing of the UI is directly under
  // the finger then, and the button must not reach out for the touch.
  panel.get<Graphic>()->hitTarget = false;
  tap(centre + Vector2(-58, 0));
  EXPECT_EQ(takeStory(), "") << "a touch of the world beside the button belongs to the world";
}

TEST_F(PointerTest, MovedTouchIsNoClick) {
  listen<Ups, Downs, Clicks>(button);
  listen<Clicks>(panel);
  input().fingerDown(0, centre);
  frames(1);
  input().fingerMove(0, centre + Vector2(9, 0));
  input().fingerUp(0, centre + Vector2(9, 0));
  frames(1);
  EXPECT_EQ(takeStory(), "button.down button.up button.click ");

  drag(centre, centre + Vector2(20, 0));
  EXPECT_EQ(takeStory(), "button.down button.up ");

  // The threshold is now above the 40 units of this movement, so just the place of the release, 20
  // beyond the button's edge, can prevent the click.
  events.dragThreshold = 50;
  drag(centre + Vector2(30, 0), centre + Vector2(70, 0));
  EXPECT_EQ(takeStory(), "button.down button.up ") << "a release outside of the button must not click it";
}

TEST_F(PointerTest, DragTakesTheTouchFromTheButton) {
  listen<Downs, Ups, Clicks, Exits>(button);
  listen<Begins, Drags, Ends, Clicks>(panel);
  Vector2 moved;
  // Adds up the movement reported to the panel. The drag begins at 15 but counts from the position
  // before that, 8, so the three calls report 7, 305 and 10. That makes 322, not 330.
  Recorder::acts["panel.drag"] = [&](auto& event) { moved += event.moved; };
  input().fingerDown(0, centre);
  frames(1);
  input().fingerMove(0, centre + Vector2(0, 8));
  frames(1);
  EXPECT_EQ(takeStory(), "button.down ");
  input().fingerMove(0, centre + Vector2(0, 15));
  frames(2);
  EXPECT_EQ(takeStory(), "button.up panel.begin panel.drag ");
  // This is outside the panel too, which ends 200 from its centre, but a drag stays with the node
  // that began it.
  input().fingerMove(0, centre + Vector2(0, 320));
  frames(1);
  input().fingerUp(0, centre + Vector2(0, 330));
  frames(1);
  EXPECT_EQ(takeStory(), "button.exit panel.drag panel.drag panel.end ");
  EXPECT_EQ(moved, Vector2(0, 322));
}

TEST_F(PointerTest, EnteringAButtonAlsoEntersItsPanel) {
  listen<Enters, Exits>(panel);
  listen<Enters, Exits>(button);
  input().fingerDown(0, centre + Vector2(100, 0));
  // The touch starts on the panel, so "panel.enter" is already in the story when the loop begins.
  // Moving on to the button doesn't exit the panel, since the button is its child.
  frames(1);
  for (auto [x, story] : {std::pair(0, "panel.enter button.enter "), {100, "button.exit "}, {300, "panel.exit "}}) {
    input().fingerMove(0, centre + Vector2(float(x), 0));
    frames(1);
    EXPECT_EQ(takeStory(), story);
  }
  tap(button);
  EXPECT_EQ(takeStory(), "button.enter panel.enter button.exit panel.exit ");
}

TEST_F(PointerTest, HandlesFingersIndependently) {
  listen<Clicks>(button);
  listen<Drags>(panel);
  input().fingerDown(3, centre);
  input().fingerDown(5, centre + Vector2(100, 0));
  frames(1);
  EXPECT_EQ(input().touches().size(), 2u);
  input().fingerMove(5, centre + Vector2(150, 0));
  input().fingerUp(3, centre);
  frames(1);
  EXPECT_EQ(takeStory(), "button.click panel.drag ");
  EXPECT_EQ(input().touches().size(), 2u) << "a released touch must remain for one more frame";
  frames(1);
  EXPECT_EQ(input().touches().size(), 1u);
}

TEST_F(PointerTest, FrontmostCanvasReceivesTheTouch) {
  struct Picker : Raycaster {
    Live<Node> found;
    void raycast(const PointerEvent&, std::vector<Hit>& hits) override { hits.push_back({found, nullptr}); }
  };
  auto& over = create("over").add<Canvas>();
  over.node().add<CanvasRaycaster>();
  frames(1);
  auto& cover = addGraphic("cover", over.node(), {100, 100});
  listen<Clicks>(cover);
  listen<Clicks>(button);
  tap(centre);
  EXPECT_EQ(takeStory(), "cover.click ") << "the later canvas must receive the touch, since it is drawn in front";
  canvas.order = 1;
  tap(centre);
  EXPECT_EQ(takeStory(), "button.click ");
  auto& part = create("part", &canvas.node()).add<Canvas>();
  part.node().add<CanvasRaycaster>();
  auto& front = addGraphic("front", part.node(), {50, 50});
  listen<Clicks>(front);
  tap(centre);
  EXPECT_EQ(takeStory(), "front.click ") << "a nested canvas is drawn in front of what comes before it";
  destroyNow(part.node());
  // The group turns off input for the button but not for its parent. The panel's graphic is then
  // hit, and it swallows the touch although it has no handler. With hitTarget off as well, the
  // touch gets through to the other canvas.
  button.add<CanvasGroup>().input = false;
  tap(centre);
  EXPECT_EQ(takeStory(), "") << "the panel must block the touch";
  panel.get<Graphic>()->hitTarget = false;
  tap(centre);
  EXPECT_EQ(takeStory(), "cover.click ");

  auto& picked = create("picked");
  listen<Clicks>(picked);
  canvas.node().add<Picker>().found = picked;
  tap(centre);
  EXPECT_EQ(takeStory(), "picked.click ");
}

TEST_F(PointerTest, FindsNodesThroughTheirCameras) {
  auto camera = [](const char* name, float order) -> Camera& {
    auto& made = create(name).add<Camera>();
    made.order = order;
    return made;
  };
  auto& world = camera("Main Camera", 0);
  world.node().setPos({3, 4, -50});
  auto& screenCamera = camera("ui", 1);
  canvas.mode = CanvasMode::Camera;
  canvas.camera = screenCamera;
  auto& sign = create("sign").add<Canvas>();  // placed in the 3D world, in front of the panel
  sign.mode = CanvasMode::World;
  // This high order must not help the sign against the button: the cameras are compared first, and
  // the one with order 1 draws after the one with order 0.
  sign.order = 9;
  sign.node().add<CanvasRaycaster>();
  sign.node().setPos({3, 4, 0});
  auto& picture = addGraphic("picture", sign.node(), {30, 10});
  listen<Clicks>(picture);
  listen<Clicks>(button);
  frames(1);

  Live<Camera> seenBy;
  Recorder::acts["button.click"] = Recorder::acts["picture.click"] = [&](auto& event) { seenBy = event.pressCamera; };
  tap(button);
  EXPECT_EQ(takeStory(), "button.click ") << "the touch must go to the camera that draws last";
  EXPECT_EQ(seenBy, &screenCamera);
  panel.setActive(false);
  tap(picture);
  EXPECT_EQ(takeStory(), "picture.click ");
  EXPECT_EQ(seenBy, &world);

  picture.rect()->setSize({100, 10});
  // The world camera now covers the left half of the screen, with its middle at x = 320. The
  // second tap, at 320 + 340 = 660, is just beyond that half.
  world.viewport = {0, 0, 0.5f, 1};
  frames(1);
  Vector2 middle{320, 360};
  tap(middle);
  EXPECT_EQ(takeStory(), "picture.click ");
  tap(middle + Vector2(340, 0));
  EXPECT_EQ(takeStory(), "") << "the picture isn't visible outside the viewport of its camera";
}

TEST_F(PointerTest, FailingHandlerDoesNotInterruptTheTouch) {
  listen<Downs, Clicks>(button);
  Recorder::acts["button.down"] = [](auto&) { throw Error("broken"); };
  tap(button);
  EXPECT_EQ(takeStory(), "button.down button.click ");
  auto lines = log.take();
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_NE(lines[0].find("broken"), std::string::npos);
  // Destroys the panel, and with it the pressed button, from within the button's own handler. The
  // rest of the touch must find nothing to call.
  Recorder::acts["button.down"] = [&](auto&) { destroyNow(panel); };
  tap(button);
  EXPECT_EQ(takeStory(), "button.down ");
}

TEST_F(PointerTest, PausingDuringATouchIsNoClick) {
  listen<Downs, Ups, Clicks>(button);
  input().fingerDown(0, centre);
  input().keyDown(Key::W);
  frames(1);
  // A pause ends the press: the button gets its release, so it doesn't stay pressed, but no click.
  // Held keys are let go as well.
  engine.pause(true);
  frames(1);
  EXPECT_EQ(takeStory(), "button.down button.up ");
  EXPECT_FALSE(input().key(Key::W).held);

  input().fingerDown(1, centre);  // no frame runs before the next pause
  input().keyDown(Key::W);
  engine.pause(true);
  frames(2);
  EXPECT_EQ(takeStory(), "");
  EXPECT_FALSE(input().key(Key::W).held);
}

// A new scene has its own EventSystem. It must take over touches, or a hero would keep walking without a finger.
TEST_F(PointerTest, TouchContinuesWithAnotherEventSystem) {
  listen<Downs, Ups, Clicks>(button);
  input().fingerDown(0, centre);
  frames(1);
  destroyNow(events.node());
  frames(1);
  auto& next = create("next").add<EventSystem>();
  input().fingerUp(0, centre);
  frames(1);
  EXPECT_EQ(takeStory(), "button.down button.up button.click ");

  input().fingerDown(0, centre);
  frames(1);
  // The finger is lifted while no system is active. The release is not lost: it arrives in the
  // first frame after `next` is enabled again.
  next.setEnabled(false);
  input().fingerUp(0, centre);
  frames(2);
  EXPECT_EQ(takeStory(), "button.down ");
  next.setEnabled(true);
  frames(1);
  EXPECT_EQ(takeStory(), "button.up ") << "a press without an active EventSystem must not become a click";
}

TEST_F(PointerTest, PressAndReleaseEachLastAWholeFrame) {
  auto now = [](const ButtonState& s) {
    return std::string(s.held ? "held " : "") + (s.wentDown ? "down " : "") + (s.wentUp ? "up " : "");
  };
  // Two presses within one frame must not cancel out or merge. They are spread over the following
  // frames, one change in each, so code that looks once per frame sees both. In the frame of a
  // release, `held` is already false.
  for (int i = 0; i < 2; ++i) {  // all within one frame
    input().fingerDown(0, centre);
    input().fingerUp(0, centre);
    input().keyDown(Key::A);
    input().keyUp(Key::A);
  }
  for (auto* state : {"held down ", "up ", "held down ", "up ", ""}) {
    frames(1);
    EXPECT_EQ(now(input().pointer()), state);
    EXPECT_EQ(now(input().key(Key::A)), state);
  }
  EXPECT_EQ(input().pointer().pos, centre);
}

TEST_F(PointerTest, SelectedFieldReceivesTheKeys) {
  auto& keys = button.add<Keys>();
  type(Key::W);
  input().keyDown(Key::Back);
  frames(1);
  EXPECT_TRUE(std::exchange(input().backPressed, false));
  input().keyUp(Key::Back);
  tap(button);
  EXPECT_EQ(events.selected(), &button);

  // Text and keys reach the selected field in the order of these calls. The rest of the game
  // doesn't see the keys: Back sets no flag, and Backspace isn't held although it has not been
  // released.
  input().type("ab");
  input().keyDown(Key::Backspace);
  input().keyDown(Key::Backspace);  // repeated, as by a held key
  input().keyDown(Key::Back);
  input().type("c");
  frames(1);
  EXPECT_EQ(keys.typed, "[ab<Backspace><Backspace><Back>c");
  EXPECT_FALSE(input().backPressed);
  EXPECT_FALSE(input().key(Key::Backspace).held);

  tap({5, 5});
  EXPECT_EQ(events.selected(), nullptr);
  EXPECT_FALSE(input().key(Key::Backspace).held) << "a key that was typed into a field must not count as held";
  input().keyUp(Key::Backspace);
  type("d");
  type(Key::W);
  EXPECT_EQ(keys.typed, "[ab<Backspace><Backspace><Back>c]");
}

// A phone's keyboard composes letters by deleting and retyping them, all within one frame.
TEST_F(PointerTest, FieldReceivesKeysInTheirOrder) {
  auto& keys = button.add<Keys>();
  tap(button);
  // key() would spread these two presses over several frames. The field must get both at once and
  // before the letter, or they would delete the new letter instead of the old ones.
  for (int i = 0; i < 2; ++i) {
    input().keyDown(Key::Backspace);
    input().keyUp(Key::Backspace);
  }
  input().type("한");
  frames(3);
  EXPECT_EQ(keys.typed, "[<Backspace><Backspace>한");
  tap({5, 5});
  type(Key::Backspace);
  // This press must show in the very next frame, so no press that the field has taken may still be
  // waiting in front of it.
  input().keyDown(Key::Backspace);
  frames(1);
  EXPECT_TRUE(input().key(Key::Backspace).wentDown);
}

}  // namespace
}  // namespace engine
