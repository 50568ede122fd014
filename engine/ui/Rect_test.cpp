/*
 * Checks the arithmetic between anchors, pivot, size and node position with numbers that can be
 * verified by hand. The tests change a rectangle or its parent and read the results at once,
 * without running a frame. They also cover changing parents, copying, and finding the point under
 * a screen position.
 */
#include "engine/ui/Rect.h"

#include "engine/scene/SceneTest.h"
#include "engine/view/Camera.h"

namespace engine {
namespace {

struct RectTest : SceneTest {
  Rect& add(const char* name, Node& parent) { return create(name, &parent).add<Rect>(); }
  Node& top = create("top");
  // Must be declared after `top`, since members are initialized in the order of their declaration.
  Rect& area = top.add<Rect>();
};

TEST_F(RectTest, PosAndAnchoredPosStayInSync) {
  area.setSize({200, 100});
  auto& rect = add("rect", top);
  rect.setAnchors({1, 1}, {1, 1});  // the upper right corner of the area
  rect.setPivot({1, 1});
  rect.setSize({40, 20});
  EXPECT_EQ(rect.node().pos(), Vector3(100, 50, 0));
  EXPECT_EQ(rect.box(), (Box{-40, -20, 40, 20}));

  rect.setAnchoredPos({-10, -5});
  EXPECT_EQ(rect.node().pos(), Vector3(90, 45, 0));
  rect.node().setPos({0, 0, 3});
  EXPECT_EQ(rect.anchoredPos(), Vector2(-100, -50));

  // The upper right corner of the area was (100, 50) from its pivot and is now (200, 100). The
  // anchored position of (-100, -50) is kept, so pos becomes (100, 50) again, while z is left
  // alone.
  area.setPivot({0, 0});  // moves the area and everything in it
  EXPECT_EQ(rect.node().pos(), Vector3(100, 50, 3));
  EXPECT_EQ(rect.anchoredPos(), Vector2(-100, -50));
}

TEST_F(RectTest, StretchedChildrenResizeImmediately) {
  auto& inner = add("inner", top);
  inner.fill({5, 10});
  auto& low = add("low", inner.node());
  low.setAnchors({0.5f, 0}, {1, 0});
  low.setSizeDelta({0, 8});
  area.setSize({110, 120});
  EXPECT_EQ(inner.size(), Vector2(100, 100));
  EXPECT_EQ(low.size(), Vector2(50, 8));
  // The anchors span the right half of the lower edge. Their middle is at 0.75 of the width, which
  // is 0.25 * 100 = 25 to the right of the parent's pivot.
  EXPECT_EQ(low.node().pos(), Vector3(25, -50, 0));
  area.setSize(Axis::Horizontal, 210);
  EXPECT_EQ(low.size(), Vector2(100, 8));
  // Turns the delta into 30 - 100 = -70. When the area grows to 220, `inner` is 210 wide and half
  // of that is 105, so 35 remain.
  low.setSize(Axis::Horizontal, 30);
  EXPECT_EQ(low.size(), Vector2(30, 8));
  area.setSize(Axis::Horizontal, 220);
  EXPECT_EQ(low.size(), Vector2(35, 8));

  inner.setPivot({0, 1});
  // fill() has to be repeated, because the position that gives equal margins depends on the pivot:
  // here it is (5, -10) instead of (0, 0).
  inner.fill({5, 10});
  EXPECT_EQ(inner.worldCorners()[0], area.worldCorners()[0] + Vector3(5, 10, 0))
      << "the margin is the same on all sides";
}

TEST_F(RectTest, NewParentKeepsTheAnchoredOrTheWorldPosition) {
  area.setSize({200, 100});
  auto& other = create("other");
  other.setPos({1000, 0, 0});
  other.add<Rect>().setSize({400, 100});
  auto& rect = add("rect", top);
  rect.setAnchors({0, 0}, {0, 0});
  rect.setAnchoredPos({10, 10});
  rect.node().setParent(&other, false);
  EXPECT_EQ(rect.anchoredPos(), Vector2(10, 10));
  EXPECT_EQ(rect.node().pos(), Vector3(-190, -40, 0));
  auto place = rect.node().worldPos();
  // The world position is (810, -40). The lower left corner of `top` is at (-100, -50), which
  // makes the anchored position (910, 10).
  rect.node().setParent(&top, true);
  EXPECT_EQ(rect.node().worldPos(), place);
  EXPECT_EQ(rect.anchoredPos(), Vector2(910, 10));

  auto& plain = create("plain", &top);
  plain.setPos({7, 8, 9});
  EXPECT_EQ(plain.add<Rect>().anchoredPos(), Vector2(7, 8));  // starts at the position of the node
  EXPECT_EQ(plain.pos(), Vector3(7, 8, 9));
}

TEST_F(RectTest, CopyHasTheSameRectangle) {
  area.setSize({200, 100});
  auto& rect = add("rect", top);
  rect.setAnchors({0, 0}, {1, 1});
  rect.setSizeDelta({-20, -20});
  rect.setPivot({0, 1});
  rect.node().setPos({-80, 30, 5});
  auto& made = copy(top);
  EXPECT_EQ(made.child(0).pos(), Vector3(-80, 30, 5));
  EXPECT_EQ(made.child(0).rect()->box(), rect.box());
}

TEST_F(RectTest, ConvertsScreenPositionsToItsPlane) {
  area.setSize({40, 20});
  top.setPos({100, 50, 0});
  top.setScale({2, 2, 1});
  auto corners = area.worldCorners();
  EXPECT_EQ(corners[0], Vector3(60, 30, 0));
  EXPECT_EQ(corners[1], Vector3(60, 70, 0));
  EXPECT_EQ(corners[3], Vector3(140, 30, 0));
  Vector2 local;
  ASSERT_TRUE(screenToLocal(area, {110, 50}, nullptr, local));
  EXPECT_EQ(local, Vector2(5, 0));
  EXPECT_TRUE(contains(area, {60, 30}, nullptr));
  // The left and lower edges belong to a rectangle, but the right one doesn't, so a point between
  // two adjacent rectangles isn't in both.
  EXPECT_FALSE(contains(area, {140, 30}, nullptr));

  auto& camera = create("camera").add<Camera>();
  top.setPos({0, 0, 10});
  top.setScale(Vector3::one);
  ASSERT_TRUE(screenToLocal(area, Vector2(camera.worldToScreen(top.toWorld({3, 1, 0}))), &camera, local));
  EXPECT_NEAR(local.x, 3, 1e-3f);
  EXPECT_NEAR(local.y, 1, 1e-3f);
  top.setPos({0, 0, -10});
  EXPECT_FALSE(contains(area, {640, 360}, &camera));  // behind the camera
  top.setPos({0, 0, 10});
  top.setRot(Quaternion::Euler(0, 90, 0));
  EXPECT_FALSE(contains(area, {640, 360}, &camera));  // seen edge-on
}

}  // namespace
}  // namespace engine
