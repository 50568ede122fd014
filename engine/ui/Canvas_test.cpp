/*
 * Checks drawing order, canvas sorting, fitting to the screen and the blocking of touches. The
 * fixture puts one canvas on the node "top", and graphic() adds squares of 100 units below it.
 * Depths are read again after each change, which also tests that a stale order is noticed. Steps
 * within a test build on the state that earlier ones left.
 */
#include "engine/ui/Canvas.h"

#include "engine/scene/SceneTest.h"
#include "engine/ui/DrawList.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"

namespace engine {
namespace {

struct CanvasTest : SceneTest {
  Graphic& graphic(const char* name, Node& parent) {
    auto& made = create(name, &parent).add<Graphic>();
    made.rect().setSize({100, 100});
    return made;
  }
  static std::string names(const std::vector<Graphic*>& graphics) {
    std::string names;
    for (auto* graphic : graphics) names += graphic->node().name + " ";
    return names;
  }
  static DrawList::Item itemOf(const DrawList& list, const Graphic& graphic) {
    for (auto& part : list.parts())
      for (auto& item : part.items)
        if (item.graphic == &graphic) return item;
    // Throwing makes a test fail with a reason when a graphic is missing from the list.
    throw Error("it isn't drawn");
  }
  bool isHit(const Graphic& graphic, const Vector2& screen) {
    // A new list for each call picks up masks, groups and orders changed since the last one.
    DrawList list(canvas);
    return list.isHit(itemOf(list, graphic), screen, nullptr);
  }
  // Must be declared before `canvas`, whose initialiser uses it.
  Node& top = create("top");
  Canvas& canvas = top.add<Canvas>();
};

TEST_F(CanvasTest, DrawsParentsBeforeChildrenInTheirOrder) {
  auto& a = graphic("a", top);
  auto& inA = graphic("inA", a.node());
  auto& b = graphic("b", top);
  EXPECT_EQ(names(canvas.graphics()), "a inA b ");
  EXPECT_EQ(b.depth(), 2);
  b.node().setIndex(0);
  EXPECT_EQ(b.depth(), 0);
  EXPECT_EQ(inA.depth(), 2);
  // Disabling the component removes only `a` itself, so b is 0 and inA 1. Deactivating its node
  // below removes inA as well.
  a.setEnabled(false);
  EXPECT_EQ(a.depth(), -1);
  EXPECT_EQ(inA.depth(), 1);
  a.node().setActive(false);
  EXPECT_EQ(inA.depth(), -1);
  canvas.setEnabled(false);
  EXPECT_EQ(b.depth(), -1);
  EXPECT_EQ(create("alone").add<Graphic>().depth(), -1);
}

TEST_F(CanvasTest, NewRootCanvasTakesOverTheGraphics) {
  auto& a = graphic("a", top);
  EXPECT_EQ(a.depth(), 0);
  auto& above = create("above");
  graphic("first", above);
  top.setParent(&above, false);
  EXPECT_EQ(a.depth(), 0);
  // The new root also draws "first", which comes before `a` and pushes it to 1.
  auto& over = above.add<Canvas>();
  EXPECT_EQ(a.depth(), 1);
  // Disabling the upper canvas doesn't hand `a` back to the canvas on "top", although that one is
  // still enabled.
  over.setEnabled(false);
  EXPECT_EQ(a.depth(), -1);
}

TEST_F(CanvasTest, NestedCanvasIsDrawnInTreeOrderOrByItsOwnOrder) {
  auto& before = graphic("before", top);
  auto& nested = create("nested", &top).add<Canvas>();
  auto& inside = graphic("inside", nested.node());
  auto& after = graphic("after", top);
  EXPECT_EQ(names(canvas.graphics()), "before after ");
  EXPECT_EQ(names(nested.graphics()), "inside ");
  EXPECT_EQ(inside.depth(), 1);
  EXPECT_FALSE(nested.isOver(canvas) || canvas.isOver(nested));
  // Its own order takes the nested canvas out of the tree order: before 0, after 1, inside 2.
  nested.order = 1;
  EXPECT_EQ(inside.depth(), 2);
  EXPECT_EQ(after.depth(), 1);
  EXPECT_TRUE(nested.isOver(canvas));
  nested.order = -1;
  EXPECT_EQ(inside.depth(), 0);
  EXPECT_EQ(before.depth(), 1);

  Canvas::sortingLayers() = {"Default", "Over"};
  // The order is still -1, so this shows that the layer counts before the order.
  nested.sortingLayer = "Over";
  EXPECT_EQ(inside.depth(), 2);
  // The list is static and would otherwise affect later tests.
  Canvas::sortingLayers() = {"Default"};
}

TEST_F(CanvasTest, FillsTheScreenInItsOwnUnits) {
  // 720 pixels / 360 units = 2, so the width is 1280 / 2 = 640 units.
  canvas.designHeight = 360;
  frame();
  EXPECT_EQ(canvas.scale, 2);
  EXPECT_EQ(top.rect()->size(), Vector2(640, 360));
  EXPECT_EQ(top.rect()->worldCorners()[0], Vector3::zero);
  EXPECT_EQ(top.rect()->worldCorners()[2], Vector3(1280, 720, 0));

  // The width allows a scale of 1 and the height 2; the smaller one wins.
  canvas.designWidth = 1280;
  frame();
  EXPECT_EQ(top.rect()->size(), Vector2(1280, 720)) << "both design sizes must fit on the screen";

  canvas.designWidth = canvas.designHeight = 720;
  // The phone gets 1080 / 720 = 1.5, below its cap of 1.875, and thus 1600 x 720.
  for (auto [shown, size] : {std::pair(Screen{2400, 1080}, Vector2(1600, 720)), {{768, 1024}, {960, 1280}}}) {
    screen = shown;
    frame();
    EXPECT_EQ(top.rect()->size(), size) << "a tablet must show as much as a phone";
  }
  screen = {};
  canvas.designWidth = 0;
  canvas.designHeight = 360;

  auto& camera = create("camera").add<Camera>();
  camera.node().setPos({5, 6, 7});
  camera.node().setRot(Quaternion::Euler(10, 20, 0));
  canvas.mode = CanvasMode::Camera;
  canvas.camera = camera;
  frame();
  EXPECT_NEAR(top.rect()->size().x, 640, 0.1f);
  auto corner = camera.worldToScreen(top.rect()->worldCorners()[2]);
  EXPECT_NEAR(corner.x, 1280, 0.1f);
  EXPECT_NEAR(corner.y, 720, 0.1f);
  EXPECT_NEAR(corner.z, 100, 0.1f);
}

TEST_F(CanvasTest, MasksAndGroupsBlockTouches) {
  auto& window = create("window", &top);
  window.add<Rect>().setSize({50, 50});
  auto& wide = graphic("wide", window);
  // `beside` is 30 pixels from the centre: inside `wide`, which reaches 50, but outside the
  // window, which reaches 25.
  Vector2 centre{640, 360}, beside{670, 360};
  EXPECT_TRUE(isHit(wide, beside));
  window.add<Mask>();
  EXPECT_FALSE(isHit(wide, beside));
  EXPECT_TRUE(isHit(wide, centre));

  auto& list = create("list", &window).add<Canvas>();  // like a dropdown list that opens in front of everything
  auto& entry = graphic("entry", list.node());
  EXPECT_FALSE(isHit(entry, beside));
  list.order = 1;
  EXPECT_TRUE(isHit(entry, beside));

  auto& outer = top.add<CanvasGroup>();
  auto& inner = window.add<CanvasGroup>();
  outer.alpha = inner.alpha = 0.5f;
  EXPECT_EQ(itemOf(DrawList(canvas), wide).alpha, 0.25f);
  // Having its own order frees the list from the mask, but not from the groups above it.
  outer.input = false;
  EXPECT_FALSE(isHit(entry, centre));
  inner.ignoresAbove = true;
  EXPECT_TRUE(isHit(entry, centre));
  EXPECT_EQ(itemOf(DrawList(canvas), wide).alpha, 0.5f);
  inner.input = false;
  EXPECT_FALSE(isHit(entry, centre));
  // Both must be disabled: without the inner group, nothing shields the entry from the outer one.
  inner.setEnabled(false);
  outer.setEnabled(false);
  EXPECT_TRUE(isHit(entry, centre));
}

}  // namespace
}  // namespace engine
