/*
 * Tests the list in a real scroll view, with lines whose heights are known in advance, so that
 * positions and visible lines can be computed independently. The fixture builds the view and the
 * grid, show() passes a range of lines to it, and seen() reads back which of them are visible
 * after layout. The cells count their measurements and the load callback records its argument, so
 * the tests can also check how often each happens.
 */
#include "Kelvo/ui/lists/SmartGridEx.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/UiTest.h"

namespace Kelvo {
namespace {

struct Line : Object {
  Line(int number, float height) : number(number), height(height) {}
  int number;
  float height;
};

struct LineCell : Component, SmartGridEx::ILayoutItem {
  static inline int measured = 0;
  Vector2 getLayoutSize(Object& entry) override {
    ++measured;
    return {100, static_cast<Line&>(entry).height};
  }
  float preferredSize(Axis axis) override { return axis == Axis::Vertical ? height : 100; }
  float height = 0;
  int number = -1;
};

// Lines of different heights with gaps of 10, in a view of 320 x 200.
struct SmartGridExTest : UiTest {
  SmartGridExTest() {
    auto& view = create("view", &canvas.node());
    view.add<Graphic>().rect().setSize({320, 200});
    scroll = view.add<ScrollView>();
    auto& content = create("content", &view);
    auto& rect = Rect::of(content);
    // Anchored and pivoted at the upper edge, so the content grows downwards and the pull limit in
    // resize() is -60.
    rect.setAnchors({0, 1}, {1, 1});
    rect.setPivot({0.5f, 1});
    rect.setSizeDelta({0, 200});
    rect.setAnchoredPos({});
    scroll->content = rect;
    content.add<LineLayout>().setSpacing(10);
    Rect::of(create("cell", &content)).node().add<LineCell>();
    grid = content.add<SmartGridEx>();
  }
  // Heights repeat 20, 50, 80 by line number. Lines are kept between calls, so overlapping ranges
  // pass the same objects, which the reuse of heights depends on.
  void show(int from, int to, int remaining = 0) {
    while (to > lines.size()) lines.add(make<Line>(lines.size(), float(20 + lines.size() % 3 * 30)));
    grid->SetData<Line, LineCell>(
        List<Ref<Line>>(lines.begin() + from, lines.begin() + to),
        [](Line& line, LineCell& cell) {
          cell.number = line.number;
          cell.height = line.height;
          // The layout reads the height through preferredSize(), so it has to run again after the
          // change.
          markDirty(Rect::of(cell.node()));
        },
        [this](int count) { asked.push_back(count); }, remaining);
  }
  // Returns the numbers of the visible lines.
  std::vector<int> seen() {
    // Positions are valid only after the pending layout. The grid also keeps cells just outside
    // the view, so each one is compared with the view's edges.
    layoutMarked();
    std::vector<int> numbers;
    auto view = Rect::of(scroll->node()).worldCorners();
    for (auto& obj : grid->Objs()) {
      if (!obj->active()) continue;
      auto corners = Rect::of(*obj).worldCorners();
      if (corners[0].y < view[1].y && corners[1].y > view[0].y) numbers.push_back(obj->get<LineCell>()->number);
    }
    return numbers;
  }
  List<Ref<Line>> lines = empty;
  std::vector<int> asked;
  Live<ScrollView> scroll;
  Live<SmartGridEx> grid;
};

TEST_F(SmartGridExTest, ShowsTheLinesAtEachScrollPosition) {
  grid->fromBottom = true;
  show(0, 300);
  auto& content = Rect::of(grid->node());
  // Each three lines add up to 150, an average of 50, and 300 lines have 299 gaps: 17990 in all.
  EXPECT_EQ(content.size().y, 300 * 50 + 299 * 10);
  // A step of 0.01 scrolls by about 178, more than the tallest line with its gap, 90. The first
  // visible line therefore changes, and Refresh(false) doesn't return early.
  for (float place = 1; place >= 0; place -= 0.01f) {
    scroll->setNormalized({0, std::max(0.0f, place)});
    grid->Refresh(false);
    auto numbers = seen();
    // What a list with one cell per line would show.
    std::vector<int> expected;
    float above = (1 - scroll->normalized().y) * (content.size().y - 200), top = 0;
    for (auto& line : lines) {
      if (top + line->height > above + 0.1f && top < above + 200 - 0.1f) expected.push_back(line->number);
      top += line->height + 10;
    }
    ASSERT_EQ(numbers, expected) << place;
  }
  EXPECT_LT(grid->Objs().size(), 12);
  grid->setPos(0);
  grid->Refresh(false);
  EXPECT_EQ(seen().back(), 299);  // the newest line
}

TEST_F(SmartGridExTest, MeasuresEachLineOnce) {
  show(0, 100);
  LineCell::measured = 0;
  for (int i = 0; i < 5; ++i) frame(fingerFrame);
  EXPECT_EQ(LineCell::measured, 0);
  show(10, 105);  // adds five lines and removes the ten oldest
  EXPECT_EQ(LineCell::measured, 5);
  EXPECT_EQ(grid->getLength(0), lines[10]->height);
  EXPECT_EQ(grid->getLength(1), lines[10]->height + lines[11]->height);
}

TEST_F(SmartGridExTest, FewLinesAreAlignedToTheChosenEnd) {
  for (bool fromBottom : {false, true}) {
    grid->fromBottom = fromBottom;
    show(0, 2);
    layoutMarked();
    // The lines take 20 + 10 + 50 = 80, so the lower edge of the second is 120 above the view's
    // when they are aligned to the top.
    auto place = Rect::of(*grid->Objs()[1]).worldCorners()[0].y - Rect::of(scroll->node()).worldCorners()[0].y;
    EXPECT_NEAR(place, fromBottom ? 0 : 200 - 80, 0.1f);
  }
  grid->nothing = create("nothing", &canvas.node());
  show(0, 0);
  EXPECT_TRUE(grid->nothing->active());
  EXPECT_TRUE(seen().empty());
}

TEST_F(SmartGridExTest, RequestsOlderLinesOnce) {
  show(0, 20, 40);
  auto pull = [&] {
    scroll->setNormalized({0, 1});
    drag(Vector2{640, 360}, Vector2{640, 10});
  };
  pull();
  // The first pull left the grid waiting for data, so this one must not ask again.
  pull();
  EXPECT_EQ(asked, std::vector{20});
  EXPECT_FALSE(scroll->enabled());
  show(0, 60, 0);
  EXPECT_TRUE(scroll->enabled());
  pull();
  EXPECT_EQ(asked.size(), 1);  // no older lines remain
}

}  // namespace
}  // namespace Kelvo
