/*
 * Drives a scroll view with simulated fingers and a mouse wheel and checks where its content ends
 * up. The fixture puts content of 200 x 300 into a view of 200 x 100, so 200 units are hidden and
 * y() goes from -100 at the upper end to 100 at the lower one. The changes list collects what
 * onChanged reports. Input takes effect in an engine step, so the tests run one before they check
 * the result.
 */
#include "engine/ui/ScrollView.h"

#include "engine/platform/Mouse.h"
#include "engine/ui/TestFinger.h"

namespace engine {
namespace {

struct ScrollViewTest : FingerTest {
  ScrollViewTest() {
    content.setSize({200, 300});
    scroll.content = content;
    scroll.setNormalized({0, 1});
    scroll.onChanged.add(scroll, [this](ScrollView&, Vector2 place) { changes.push_back(place); });
    // Lets the view store its first box, without which onLateFrame() can't tell that the content
    // has moved.
    engine.step(fingerFrame);
  }
  float y() const { return content.node().pos().y; }

  Node& view = addGraphic("view", canvas.node(), {200, 100});
  Rect& content = create("content", &view).add<Rect>();
  ScrollView& scroll = view.add<ScrollView>();
  std::vector<Vector2> changes;
};

TEST_F(ScrollViewTest, NormalizedIsZeroAtTheLowerEnd) {
  EXPECT_EQ(y(), -100);  // the upper edges are aligned
  EXPECT_EQ(scroll.normalized(), Vector2(0, 1));
  // 1.5 and -0.5 lie beyond the ends and must be kept: -0.5 of the 200 hidden units puts the lower
  // edge at 50 and the centre at 200.
  for (float place : {0.0f, 0.25f, 1.5f, -0.5f}) {
    scroll.setNormalized({0, place});
    EXPECT_EQ(scroll.normalized(), Vector2(0, place));
  }
  EXPECT_EQ(y(), 200);
  content.setSize({100, 50});
  for (float place : {1.0f, 0.0f}) {
    scroll.setNormalized({0, place});
    EXPECT_EQ(y(), 25) << "content that fits must stay at the top";
    EXPECT_EQ(content.node().pos().x, 0) << "the content must only move vertically";
    EXPECT_EQ(scroll.normalized(), Vector2(0, 1));
  }
}

TEST_F(ScrollViewTest, FollowsTheFingerAndSlowsDownAfterwards) {
  drag(centre, centre + Vector2(30, 50));
  EXPECT_EQ(content.node().pos().x, 0);  // scrolls vertically only
  // The finger moves 5 units a frame, or 250 a second. The bounds leave room for a drag that
  // starts late and for the smoothing of the speed.
  EXPECT_GT(y(), -60);
  EXPECT_GT(scroll.velocity.y, 50);
  ASSERT_FALSE(changes.empty());
  EXPECT_EQ(changes.back(), scroll.normalized());
  float before = y();
  for (int i = 0; i < 10; ++i) engine.step(fingerFrame);
  EXPECT_GT(y(), before);
  input().fingerDown(0, centre);  // a touch stops it
  engine.step(fingerFrame);
  EXPECT_EQ(scroll.velocity, Vector2::zero);
  input().fingerUp(0, centre);
  engine.step(fingerFrame);
  changes.clear();
  for (int i = 0; i < 3; ++i) engine.step(fingerFrame);
  EXPECT_TRUE(changes.empty());
}

TEST_F(ScrollViewTest, ContentBeyondItsEndsIsElasticOrClamped) {
  input().fingerDown(0, centre);
  engine.step(fingerFrame);
  input().fingerMove(0, centre - Vector2(0, 20));
  engine.step(fingerFrame);
  input().fingerMove(0, centre - Vector2(0, 80));
  engine.step(fingerFrame);
  // Even a full pull of 80 beyond the end would take the content only about 31 further, to -131.
  EXPECT_LT(y(), -110);
  EXPECT_GT(y(), -150);
  EXPECT_GT(scroll.normalized().y, 1);
  input().fingerUp(0, centre - Vector2(0, 80));
  // 60 frames are 1.2 seconds, and the last half unit is taken in one step, so the exact end can
  // be expected.
  for (int i = 0; i < 60; ++i) engine.step(fingerFrame);
  EXPECT_EQ(y(), -100);

  scroll.ends = ScrollEnds::Clamped;
  changes.clear();
  // Each drag event takes its overshoot back before the frame ends, so the box stays the same and
  // only the release raises the event.
  drag(centre, centre - Vector2(0, 60));
  EXPECT_EQ(y(), -100);
  EXPECT_EQ(changes.size(), 1u);  // raised by the release, although nothing moved
}

TEST_F(ScrollViewTest, HorizontalListStartsAtTheLeft) {
  scroll.horizontal = true;
  scroll.vertical = false;
  content.setSize({600, 100});
  scroll.setNormalized({0, 1});
  // 400 units are hidden; with the left edges aligned at -100, the centre of 600 units is at 200.
  EXPECT_EQ(content.node().pos().x, 200);
  engine.step(fingerFrame);
  drag(centre, centre - Vector2(100, 30));
  EXPECT_LT(content.node().pos().x, 120);
  EXPECT_EQ(y(), -100);
  scroll.setNormalized({0.25f, 1});
  EXPECT_EQ(content.node().pos().x, 100);
  EXPECT_EQ(scroll.normalized().x, 0.25f);
  content.setSize({50, 100});
  engine.step(1);
  EXPECT_NEAR(content.node().pos().x, -75, 0.1f) << "content that fits must stay at the left";
}

TEST_F(ScrollViewTest, ScrollsScaledContentWithinItsViewport) {
  auto& window = create("window", &view).add<Rect>();
  window.setSize({200, 50});
  scroll.viewport = window;
  content.node().setParent(&window.node(), false);
  // Scaled by 2, the content is 600 high in a window of 50; a box taken without the scale would
  // miss the edges.
  content.node().setScale(Vector3::one * 2);
  scroll.setNormalized({0, 0});
  EXPECT_EQ(content.worldCorners()[0].y, window.worldCorners()[0].y);
  scroll.setNormalized({0, 1});
  EXPECT_EQ(content.worldCorners()[1].y, window.worldCorners()[1].y);
}

TEST_F(ScrollViewTest, SecondFingerDoesNotMoveTheContent) {
  input().fingerDown(0, centre);
  engine.step(fingerFrame);
  input().fingerMove(0, centre + Vector2(0, 40));
  engine.step(fingerFrame);
  float before = y();
  input().fingerDown(1, centre - Vector2(0, 40));
  engine.step(fingerFrame);
  input().fingerMove(1, centre + Vector2(0, 40));
  engine.step(fingerFrame);
  EXPECT_EQ(y(), before);
  // Gives exactly 5 only if the second finger has left the stored start of the first drag
  // untouched.
  input().fingerMove(0, centre + Vector2(0, 45));
  engine.step(fingerFrame);
  EXPECT_FLOAT_EQ(y(), before + 5);
}

TEST_F(ScrollViewTest, MouseWheelScrollsTheViewUnderIt) {
  auto& inner = addGraphic("inner", content.node(), {200, 40});
  auto& row = create("row", &inner).add<Rect>();
  row.setSize({300, 40});
  auto& rowView = inner.add<ScrollView>();
  rowView.horizontal = true;
  rowView.vertical = false;
  rowView.content = row;
  rowView.setNormalized({0, 1});
  inner.setPos({0, 100, 0});  // in the middle of the visible part
  auto turn = [&](float notches, const Vector2& pos) {
    input().fingerMove(0, pos);
    wheel.turn(notches);
    engine.step(fingerFrame);
  };
  turn(-1, centre + Vector2(0, 300));
  EXPECT_EQ(y(), -100) << "the mouse isn't over the view";
  // 40 above the centre is inside the list, which reaches up to 50, but above the inner view,
  // which reaches up to 20.
  turn(-1, centre + Vector2(0, 40));
  EXPECT_EQ(y(), -20);
  EXPECT_EQ(changes.size(), 1u);
  turn(9, centre + Vector2(0, 40));
  EXPECT_EQ(y(), -100) << "the wheel must not move the content beyond its end";

  // Two notches ask for 160 units, but the row has only 100 hidden and stops at 50 - 100 = -50.
  turn(-2, centre);
  EXPECT_EQ(row.node().pos().x, -50);
  EXPECT_EQ(y(), -100);
  turn(-1, centre);
  EXPECT_EQ(y(), -20) << "at the end of the row, the wheel must scroll the list around it";
}

TEST_F(ScrollViewTest, DisabledViewDoesNotMove) {
  input().fingerDown(0, centre);
  engine.step(fingerFrame);
  input().fingerMove(0, centre + Vector2(0, 20));
  engine.step(fingerFrame);
  float before = y();
  // Disabling ends the drag and drops the speed, so neither the finger that is still down nor any
  // momentum may move the content afterwards.
  scroll.setEnabled(false);
  input().fingerMove(0, centre + Vector2(0, 60));
  engine.step(fingerFrame);
  scroll.setEnabled(true);
  input().fingerMove(0, centre + Vector2(0, 90));
  input().fingerUp(0, centre);
  for (int i = 0; i < 3; ++i) engine.step(fingerFrame);
  EXPECT_EQ(y(), before);
}

}  // namespace
}  // namespace engine
