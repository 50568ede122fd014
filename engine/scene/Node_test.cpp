/*
 * Checks when hooks run, when references to destroyed objects turn null and what a copy takes
 * over. Probe components append "node.hook" to one static story, so a single string shows the
 * order across a whole tree. A test changes the tree, then compares takeStory() for what happened
 * at once, or frame() for that plus one engine step. Both empty the story, so a call whose result
 * is ignored discards the hooks of the setup. Callbacks in Probe::acts, keyed by the same text,
 * let a hook change the tree while it runs.
 */
#include "engine/scene/Node.h"

#include <thread>

#include "engine/scene/SceneTest.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {
namespace {

using NodeTest = SceneTest;

TEST_F(NodeTest, HooksRunInOrderAndOnlyOnChanges) {
  auto& top = create("top");
  auto& low = create("low", &top);
  auto& probe = top.add<FrameProbe>();
  low.add<Probe>();
  EXPECT_EQ(takeStory(), "top.wake top.enable low.wake low.enable ");
  EXPECT_EQ(frame(), "top.begin low.begin top.frame top.late ");
  top.setActive(true);
  probe.setEnabled(true);
  EXPECT_EQ(frame(), "top.frame top.late ");

  top.setActive(false);
  EXPECT_EQ(takeStory(), "top.disable low.disable ");
  EXPECT_FALSE(low.activeInScene());
  EXPECT_TRUE(low.active());
  EXPECT_EQ(frame(), "");
  // Disabling the component under an inactive node runs no hook, since onDisable has already run.
  // Activating the node then enables just low, and top's probe waits for its own setEnabled(true).
  probe.setEnabled(false);
  top.setActive(true);
  EXPECT_EQ(takeStory(), "low.enable ");
  probe.setEnabled(true);
  EXPECT_EQ(takeStory(), "top.enable ");

  destroyNow(top);
  EXPECT_EQ(takeStory(), "top.disable low.disable top.destroy low.destroy ");
}

TEST_F(NodeTest, ComponentThatNeverWokeGetsNoHooks) {
  auto& node = create("a");
  node.setActive(false);
  node.add<Probe>();
  // This probe wakes and is enabled on creation, then disabled before its onBegin is due. The
  // empty frame below shows that onBegin is held back, and destroying it runs no second onDisable.
  auto& off = create("b").add<Probe>();
  off.setEnabled(false);
  takeStory();
  EXPECT_EQ(frame(), "");
  destroyNow(node);
  EXPECT_EQ(takeStory(), "");
  destroyNow(off.node());
  EXPECT_EQ(takeStory(), "b.destroy ");  // onWake also runs for a disabled component
}

struct Early : FrameProbe {
  static constexpr int frameOrder = -1;
};

// The first frame also runs onBegin, so its story is dropped. Early is the youngest but comes
// first, as its order of -1 precedes that of FrameProbe.
TEST_F(NodeTest, FrameHooksRunByFrameOrderThenAge) {
  create("old").add<FrameProbe>();
  create("young").add<FrameProbe>();
  create("early").add<Early>();
  frame();
  EXPECT_EQ(frame(), "early.frame old.frame young.frame early.late old.late young.late ");
}

TEST_F(NodeTest, HooksMayChangeTheTree) {
  auto& top = create("top");
  Live<Node> other = create("other");
  for (auto* name : {"a", "b", "c", "d"}) create(name, &top).add<FrameProbe>();
  top.setActive(false);
  frame();

  // Each of these changes could make a naive loop over the children skip or repeat one.
  Probe::acts["a.enable"] = [](Probe& p) { destroyNow(p.node()); };
  Probe::acts["b.enable"] = [&](Probe& p) { p.node().setParent(other.get(), false); };
  Probe::acts["c.enable"] = [](Probe& p) {
    p.node().setActive(false);
    create("new", p.node().parent().get()).add<FrameProbe>();
  };
  // While the children are enabled, a goes away, b moves and new is appended, yet d still has its
  // turn. new wakes inside c's hook, so it comes before d. The three children left are c, d and
  // new.
  top.setActive(true);
  EXPECT_EQ(takeStory(), "a.enable a.disable a.destroy b.enable c.enable c.disable new.wake new.enable d.enable ");
  EXPECT_EQ(top.childCount(), 3);
  EXPECT_EQ(other->childCount(), 1);

  // The probe replaces itself during its onFrame. The replacement wakes at once, but gets onBegin
  // and its frame hooks from the next frame on, where it runs last as the youngest. The old one
  // gets no onLateFrame, and its onDisable waits for the end of the frame.
  Probe::acts["b.frame"] = [](Probe& p) {
    p.node().add<FrameProbe>();
    destroy(p);
  };
  EXPECT_EQ(frame(),
            "b.begin d.begin new.begin b.frame b.wake b.enable d.frame new.frame d.late new.late b.disable b.destroy ");
  // The replacement sits on the same node and would match "b.frame" too, so the callback has to go
  // before the next frame.
  Probe::acts.clear();
  EXPECT_EQ(frame(), "b.begin d.frame new.frame b.frame d.late new.late b.late ");
}

TEST_F(NodeTest, FailingHookDoesNotStopTheOthers) {
  auto fail = [](Probe&) { throw Error("broken"); };
  for (auto* hook : {"wake", "enable", "begin", "frame", "disable"}) Probe::acts[std::string("a.") + hook] = fail;
  create("a").add<FrameProbe>();
  create("b").add<FrameProbe>();
  frame();
  engine.step(0.1f);
  destroyNow(*findNode("a"));
  EXPECT_EQ(takeStory(), "a.frame b.frame a.late b.late a.disable a.destroy ");
  // One log entry per throw: wake, enable, begin, disable, and frame in each of the two steps. The
  // late and destroy hooks have no failing callback.
  EXPECT_EQ(log.take().size(), 6u);
}

TEST_F(NodeTest, DestroyedNodeReadsAsNullAtOnceAndIsRemovedAtTheEndOfTheFrame) {
  auto& top = create("top");
  auto& node = create("a", &top);
  Live<FrameProbe> probe = node.add<FrameProbe>();
  Live<Node> below = create("below", &node), same = below;
  create("rest", &top);
  frame();

  bool usable = false;
  Probe::acts["a.destroy"] = [&](Probe&) { usable = probe && below && same == below; };
  destroy(node);
  EXPECT_FALSE(probe);
  EXPECT_FALSE(below);
  EXPECT_THROW(below->setActive(false), Error);
  // A dead reference still compares by the object it once led to: it equals its copies, but
  // neither a null reference nor, below, one to a new node.
  EXPECT_EQ(below, same);
  EXPECT_NE(below, Live<Node>());
  EXPECT_EQ(top.childCount(), 2);
  EXPECT_THROW(node.setParent(nullptr, false), Error);
  EXPECT_EQ(frame(), "a.disable a.destroy ");
  EXPECT_TRUE(usable);
  EXPECT_EQ(top.childCount(), 1);

  Live<Node> next = create("next");  // may reuse the memory and the slot of the destroyed node
  EXPECT_NE(next, below);
  EXPECT_FALSE(below);
}

TEST_F(NodeTest, DestroyedNodeDoesNotWake) {
  auto& top = create("top");
  top.setActive(false);
  auto& node = create("a", &top);
  node.add<Probe>();
  destroy(node);
  top.setActive(true);
  EXPECT_EQ(frame(), "");
  EXPECT_EQ(top.childCount(), 0);
}

TEST_F(NodeTest, DestroyHooksMayRescueOrDestroyOtherNodes) {
  auto& pool = create("pool");
  auto& window = create("window");
  window.add<Probe>();
  auto& cell = create("cell", &window);
  cell.add<Probe>();
  Live<Node> saved = cell, icon = create("icon", &window);
  icon->add<Probe>();
  takeStory();
  // Moving cell out during window's onDisable saves it: it gets neither hook, and references to it
  // work again afterwards.
  Probe::acts["window.disable"] = [&](Probe&) { saved->setParent(&pool, false); };
  Probe::acts["window.destroy"] = [&](Probe& p) {
    // icon is already being destroyed along with the window, and its onDestroy still runs just
    // once. The node "late" is created during the end of the frame and is gone when that is over.
    destroyNow(*icon);
    destroyNow(p.node());  // no-op, since it is already being destroyed
    destroy(create("late"));
  };
  destroy(window);
  EXPECT_EQ(frame(), "window.disable icon.disable window.destroy icon.destroy ");
  ASSERT_TRUE(saved);
  EXPECT_TRUE(saved->activeInScene());
  EXPECT_EQ(sceneRoots(), std::vector<Node*>{&pool});
}

TEST_F(NodeTest, HooksOfADestroyedNodeMayDestroyItsParent) {
  auto& window = create("window");
  window.add<Probe>();
  auto& cell = create("cell", &window);
  cell.add<Probe>();
  takeStory();
  Probe::acts["cell.disable"] = [&](Probe&) { destroyNow(window); };
  destroyNow(cell);
  EXPECT_EQ(takeStory(), "cell.disable window.disable window.destroy cell.destroy ");
}

struct Window : Probe {
  ~Window() override { story += "freed "; }
  void onReply() { record("reply"); }
  void onSold(int count) { record(std::to_string(count)); }
};

TEST_F(NodeTest, EventCallsAComponentUntilItIsDestroyedWithoutKeepingItInMemory) {
  Event<int> event;
  auto& window = create("window").add<Window>();
  event.add(window, &Window::onSold);
  // The lambda gets the component as an argument instead of capturing it. It stays registered
  // until the window is destroyed, as remove() below names onSold alone.
  event.add(window, [by = 2](Window& self, int n) { self.onSold(n * by); });
  event.add(window, &Window::onSold);  // only moves it to the end
  event.raise(1);
  EXPECT_EQ(takeStory(), "window.wake window.enable window.2 window.1 ");
  EXPECT_TRUE(event.remove(window, &Window::onSold));
  EXPECT_FALSE(event.remove(window, &Window::onSold));
  destroy(window.node());
  event.raise(3);
  EXPECT_EQ(frame(), "window.disable window.destroy freed ");
  event.raise(4);
  EXPECT_EQ(takeStory(), "");
}

// Event::add() rejects callbacks that could dangle, or would keep their captures forever.
template <class... A>
constexpr bool canAdd = requires(Event<>& event, A... a) { event.add(a...); };
struct NoComponent : Object {
  void onEvent() {}
};
static_assert(canAdd<Window&, void (Component::*)()> && canAdd<void (*)()> && canAdd<Callback<>>);
static_assert(!canAdd<NoComponent&, void (NoComponent::*)()>);
static_assert(!canAdd<decltype([i = 0] { (void)i; })>);

TEST_F(NodeTest, PendingReplyKeepsAClosedWindowInMemory) {
  Callback<> reply;
  {
    auto& window = create("window").add<Window>();
    // Unlike an Event, a Callback holds on to its component: frames pass without "freed", and the
    // call still arrives after the destruction.
    reply = Callback<>(window, &Window::onReply);
    destroyNow(window.node());
  }
  frame();
  EXPECT_EQ(frame(), "");
  reply();
  EXPECT_EQ(takeStory(), "window.reply ");
  // Dropping the last reference on another thread must not run the destructor there. The story
  // stays empty until the next frame frees the window.
  std::thread([last = std::move(reply)]() mutable { last = nullptr; }).join();
  EXPECT_EQ(takeStory(), "");
  EXPECT_EQ(frame(), "freed ");
}

TEST_F(NodeTest, DestroysSingleComponents) {
  auto& node = create("a");
  Ref<Window> first = &node.add<Window>();
  node.add<Window>();
  takeStory();
  destroy(*first);
  EXPECT_NE(node.get<Window>(), first.get());
  // Both windows write as "a": the onBegin is that of the one left, the other two hooks are those
  // of the destroyed one.
  EXPECT_EQ(frame(), "a.begin a.disable a.destroy ");
  first = nullptr;
  EXPECT_EQ(frame(), "freed ");
  EXPECT_EQ(node.components().size(), 1u);
}

struct Named {
  virtual ~Named() = default;
};
struct Plain : Component, Named {};

TEST_F(NodeTest, FindsComponentsAndNodesAboveAndBelow) {
  auto& top = create("Top");
  auto& middle = create("Middle", &top);
  auto& low = create("Low", &middle);
  top.add<Plain>();
  low.add<Plain>();
  low.add<Plain>();
  EXPECT_EQ(middle.getAbove<Named>(), top.get<Named>());
  EXPECT_EQ(low.getAbove<Plain>(), low.get<Plain>());
  EXPECT_EQ(top.getBelow<Named>(false).size(), 3u);
  middle.setActive(false);
  EXPECT_EQ(top.getBelow<Named>(false).size(), 1u);
  // low is active itself, but an inactive ancestor above the start of the search empties the
  // result as well.
  EXPECT_EQ(low.getBelow<Named>(false).size(), 0u);
  EXPECT_EQ(top.getBelow<Named>(true).size(), 3u);
  EXPECT_EQ(top.findBelow("Low"), &low);
  EXPECT_FALSE(top.findBelow("low"));
  EXPECT_EQ(top.findBelow("low", true), &low);
  EXPECT_EQ(top.childAt("Middle/Low"), &low);
  EXPECT_FALSE(top.childAt("Low"));
}

TEST_F(NodeTest, SetLayerIncludesAllDescendants) {
  layerNames() = {"Default", "focused"};
  auto& pet = create("pet");
  auto& hat = create("hat", &create("head", &pet));
  setLayer(pet, layerNamed("focused"));
  EXPECT_EQ(pet.layer + hat.layer, 2);
  log.take();
  EXPECT_EQ(layerNamed("focussed"), 0);
  EXPECT_EQ(log.take().size(), 1u);
  layerNames() = {"Default"};
}

TEST_F(NodeTest, KeepsChildOrderAndWorldTransform) {
  auto& top = create("top");
  top.setPos({1, 2, 3});
  top.setRot(Quaternion::Euler(0, 90, 0));
  top.setScale({2, 2, 2});
  auto& a = create("a", &top);
  auto& b = create("b", &top);
  auto& c = create("c", &top);
  c.setIndex(0);
  a.setIndex(99);
  EXPECT_EQ(top.children(), (std::vector<Node*>{&c, &b, &a}));

  a.setPos({0, 0, 1});
  // Scaled by 2, (0, 0, 1) becomes (0, 0, 2); the turn by 90 degrees around y makes it (2, 0, 0),
  // and top's position brings it to (3, 2, 3).
  EXPECT_EQ(a.worldPos(), Vector3(3, 2, 3));
  a.setParent(nullptr, true);
  EXPECT_EQ(a.pos(), Vector3(3, 2, 3));
  EXPECT_EQ(a.scale(), Vector3(2, 2, 2));
  a.setParent(&b, true);
  EXPECT_EQ(a.pos(), Vector3(0, 0, 1));
  EXPECT_EQ(a.rot(), Quaternion::identity);
  EXPECT_EQ(a.scale(), Vector3::one);
  b.setWorldPos({5, 5, 5});
  EXPECT_EQ(b.worldPos(), Vector3(5, 5, 5));
  // a is a child of b by now, so this move would close a loop.
  EXPECT_THROW(b.setParent(&a, false), Error);
  EXPECT_THROW(b.setParent(make<Node>("template").get(), false), Error);
}

struct Item {
  Text name = "";
  Live<Node> icon;
  FIELDS(name, icon)
};
// onWake records the price instead of "wake", which shows whether the fields were filled in before
// it ran. unlisted is missing from FIELDS, so a copy keeps the default 0.
struct Widget : Probe {
  int price = 0;
  Live<Node> label, outside;
  Live<Widget> self;
  List<Item> items = empty;
  int unlisted = 0;
  void onWake() override { record(std::to_string(price)); }
  FIELDS(price, label, outside, self, items)
};
RECORDS(Item, Widget)

TEST_F(NodeTest, CopyHasItsFieldsBeforeOnWake) {
  auto& outside = create("outside");
  auto original = make<Node>("window");  // a template, since it belongs to no scene
  auto& label = create("label", original.get());
  label.setActive(false);
  label.add<Probe>();
  auto& widget = original->add<Widget>();
  widget.price = 7;
  widget.unlisted = 7;
  widget.label = label;
  widget.outside = outside;
  widget.self = widget;
  widget.items.add({"sword", label});
  EXPECT_EQ(takeStory(), "");

  auto& made = copy(*original);
  EXPECT_EQ(takeStory(), "window(Clone).7 window(Clone).enable ");
  EXPECT_EQ(made.name, "window(Clone)");
  auto second = made.get<Widget>();
  // label and self lead into the copied tree and are redirected, as is the icon inside the list,
  // while outside keeps its target.
  EXPECT_EQ(second->label, &made.child(0));
  EXPECT_EQ(second->outside, &outside);
  EXPECT_EQ(second->self, second);
  EXPECT_EQ(second->items[0].name, "sword");
  EXPECT_EQ(second->items[0].icon, &made.child(0));
  EXPECT_EQ(second->unlisted, 0);
  EXPECT_FALSE(made.child(0).active());

  second->price = 9;
  // The copy becomes a child of its own original. Its price of 9 comes from the component in the
  // scene, not from the template, which still has 7.
  copy(made, &made);
  EXPECT_EQ(takeStory(), "window(Clone)(Clone).9 window(Clone)(Clone).enable ");

  Ref<Widget> part = &widget;  // a reference to one component keeps the whole template in memory
  original = nullptr;
  frame();
  frame();
  EXPECT_EQ(copy(part->node()).childCount(), 1);
}

TEST_F(NodeTest, MakesComponentsByClassName) {
  addComponentClasses({&componentClass<Widget>(), &componentClass<Plain>()});
  ASSERT_TRUE(findComponentClass("Widget"));
  auto& node = create("a");
  node.add(*findComponentClass("Widget"));
  EXPECT_TRUE(node.get<Widget>());
  EXPECT_FALSE(findComponentClass("Unknown"));
}

}  // namespace
}  // namespace engine
