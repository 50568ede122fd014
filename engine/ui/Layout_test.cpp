/*
 * Checks layouts by building small node trees, running frames and comparing the resulting
 * rectangles, measured from the parent's upper left corner. Small components defined here act as
 * wrapping texts, as controls that change widths at unusual moments and as an element that fails.
 * A shared counter of size requests shows how much work an update causes.
 */
#include "engine/ui/Layout.h"

#include "engine/scene/SceneTest.h"
#include "engine/ui/ScrollView.h"

namespace engine {
namespace {

struct Word : Component, LayoutElement {  // acts as a text that wraps at the width of its node
  float length = 0;
  int priority = 1;
  float preferredSize(Axis axis) override {
    float width = node().rect()->size().x;
    // A length of 120 at a width of 50 takes 3 lines and is 30 high. The lower bound of 1 avoids a
    // division by zero while the node has no width.
    return axis == Axis::Horizontal ? length : 10 * std::ceil(length / std::max(1.0f, width));
  }
  int layoutPriority() override { return priority; }
};

struct LayoutTest : SceneTest {
  Rect& add(Vector2 size, Node* parent = nullptr) {
    auto& rect = create("item", parent ? parent : &top).add<Rect>();
    rect.setSize(size);
    return rect;
  }
  // Returns the rectangle relative to the upper left corner of the parent.
  static Box place(const Rect& rect) {
    auto& parent = *rect.node().parent()->rect();
    auto own = rect.box(), around = parent.box();
    Vector2 pos = rect.node().pos();
    // Positions grow upwards, so the distance from the top is the parent's upper edge minus that
    // of the item.
    return {pos.x + own.x - around.x, around.max().y - pos.y - own.max().y, own.width, own.height};
  }
  Node& top = create("top");
  Rect& area = top.add<Rect>();
};

TEST_F(LayoutTest, ColumnArrangesActiveChildrenBeforeDrawing) {
  area.setSize({100, 300});
  auto& column = top.add<LineLayout>();
  column.setPadding({5, 5, 10, 0});
  column.setSpacing(2);
  auto &a = add({30, 20}), &hidden = add({30, 50}), &b = add({40, 30});
  // The pivot must not shift the item, since layouts place edges.
  b.setPivot({0, 0.3f});
  hidden.node().setActive(false);
  frame();
  // The padding leaves 90 of 100. `b` starts at 10 + 20 + 2, as the hidden item takes neither
  // space nor a gap.
  EXPECT_EQ(place(a), (Box{5, 10, 90, 20}));
  EXPECT_EQ(place(b), (Box{5, 32, 90, 30}));

  hidden.node().setActive(true);
  // The order is now `hidden`, `b`, `a`, with upper edges at 10, 10 + 50 + 2 and 62 + 30 + 2.
  a.node().setIndex(2);
  EXPECT_EQ(place(b).y, 32);  // unchanged until the next frame
  frame();
  EXPECT_EQ(place(hidden).y, 10);
  EXPECT_EQ(place(b).y, 62);
  EXPECT_EQ(place(a).y, 94);
  destroyNow(hidden.node());
  area.setSize(Axis::Horizontal, 60);
  rebuildNow(area);
  EXPECT_EQ(place(b), (Box{5, 10, 50, 30}));
  // This minimum wins over the inner width of 50, and the item overflows on the right because it
  // is aligned to the left.
  b.node().add<LayoutSize>().setMin({70, -1});
  frame();
  EXPECT_EQ(place(b), (Box{5, 10, 70, 30}));
}

TEST_F(LayoutTest, RowDistributesItsSpace) {
  auto& row = top.add<LineLayout>();
  row.setAxis(Axis::Horizontal);
  row.setStretches(false);
  row.setAlign({1, 0.5f});
  auto &a = add({0, 20}), &b = add({0, 10});
  auto &sizeA = a.node().add<LayoutSize>(), &sizeB = b.node().add<LayoutSize>();
  sizeA.setMin({20, 20});
  sizeA.setPreferred({60, -1});
  sizeB.setPreferred({40, 10});
  // The preferred widths are 60 and 40, the minimums 20 and 0. At a width of 120, the flexible
  // second item takes the spare 20. At 10, both are at their minimum and still use 20, so aligning
  // to the right starts them at -10.
  struct Case {
    float width, flexible, aX, aWidth, bX, bWidth;
  } cases[] = {
      {120, -1, 20, 60, 80, 40},  // aligned to the right
      {120, 1, 0, 60, 60, 60},
      {60, -1, 0, 40, 40, 20},  // both shrink half-way to their minimum
      {10, -1, -10, 20, 10, 0},
  };
  for (auto& c : cases) {
    sizeB.setFlexible({c.flexible, -1});
    area.setSize({c.width, 40});
    frame();
    EXPECT_EQ(place(a), (Box{c.aX, 10, c.aWidth, 20})) << c.width;
    EXPECT_EQ(place(b), (Box{c.bX, 15, c.bWidth, 10})) << c.width;
  }
  // Items and gap would like 110, which is 40 more than there is. That is half of the shrinkable
  // 80, so the widths become 40 and 20.
  row.setSpacing(10);
  area.setSize({70, 40});
  frame();
  EXPECT_EQ(place(b), (Box{50, 15, 20, 10})) << "the gaps take space from the items";
}

TEST_F(LayoutTest, GridArrangesCellsInLines) {
  area.setSize({100, 100});
  auto& grid = top.add<GridLayout>();
  grid.setCell({30, 20});
  grid.setSpacing({5, 10});
  grid.setPadding({0, 0, 3, 0});
  for (int i = 0; i < 7; ++i) add({1, 1});
  // The position is that of the fifth item, and `needs` includes the upper padding of 3. With 2
  // fixed columns, 7 items form 4 rows and need 2 * 35 - 5 by 4 * 30 - 10 + 3. A flexible grid
  // needs only one cell along its start axis, hence 30 wide or 23 high.
  struct Case {
    GridLines fixed;
    Axis start;
    int columnOf4, rowOf4;
    Vector2 needs;
  } cases[] = {
      {GridLines::Flexible, Axis::Horizontal, 1, 1, {30, 83}}, {GridLines::Flexible, Axis::Vertical, 1, 1, {100, 23}},
      {GridLines::Columns, Axis::Horizontal, 0, 2, {65, 113}}, {GridLines::Columns, Axis::Vertical, 1, 0, {65, 113}},
      {GridLines::Rows, Axis::Horizontal, 0, 1, {135, 53}},    {GridLines::Rows, Axis::Vertical, 2, 0, {135, 53}},
  };
  for (auto& c : cases) {
    grid.setLines(c.fixed, 2);
    grid.setStartAxis(c.start);
    frame();
    EXPECT_EQ(place(*top.child(4).rect()), (Box{c.columnOf4 * 35.0f, 3 + c.rowOf4 * 30.0f, 30, 20}))
        << nameOf(c.fixed) << nameOf(c.start);
    EXPECT_EQ(Vector2(minSize(area, Axis::Horizontal), minSize(area, Axis::Vertical)), c.needs)
        << nameOf(c.fixed) << nameOf(c.start);
  }
  grid.setStartAxis(Axis::Horizontal);
  // The 7 items use 7 * 35 - 5 = 240 of 345, which leaves 52.5 on both sides.
  grid.setLines(GridLines::Columns, 9);
  grid.setAlign({0.5f, 1});
  area.setSize({345, 100});
  frame();
  EXPECT_EQ(place(*top.child(0).rect()).x, 52.5f) << "a single row must be centred even if it isn't full";
  area.setSize({100, 100});
  // Stretching overrides the 9 columns: two cells of 40 fit beside a gap of 5, and widen to 47.5.
  grid.setStretches(true);
  grid.setCell({40, 20});
  frame();
  EXPECT_EQ(top.child(0).rect()->size().x, 47.5f);
  EXPECT_EQ(minSize(area, Axis::Horizontal), 40) << "widened cells must not request their current width";
}

TEST_F(LayoutTest, FitContentFollowsNestedContent) {
  area.setSize({50, 1});
  top.add<LineLayout>().setPadding({0, 0, 4, 4});
  top.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  auto& box = add({0, 0});
  box.node().add<LineLayout>();
  auto& word = add({0, 0}, &box.node()).node().add<Word>();
  word.length = 120;
  frame();
  EXPECT_EQ(area.size(), Vector2(50, 38));  // three lines of a nested text, plus padding
  word.length = 40;
  // Assigning a plain field marks nothing, hence this call. It climbs from the word through the
  // inner group and marks `area`.
  markDirty(*word.node().rect());
  EXPECT_EQ(area.size().y, 38);
  frame();
  EXPECT_EQ(area.size().y, 18);

  auto& fit = *top.get<FitContent>();
  fit.setFit(Axis::Vertical, Fit::Min);
  frame();
  EXPECT_EQ(area.size().y, 8) << "a text has no minimum size";
  fit.setFit(Axis::Vertical, Fit::Preferred);

  auto& size = word.node().add<LayoutSize>();  // same priority: the larger size counts
  // The word requests 10 and this element 25, so the larger one and 8 of padding make 33. The
  // query is answered before the next frame, since it collects the sizes itself.
  size.setPreferred({-1, 25});
  EXPECT_EQ(preferredSize(area, Axis::Vertical), 33);
  frame();
  size.setEnabled(false);
  frame();
  EXPECT_EQ(area.size().y, 18) << "a disabled element must not request a size";
  size.setEnabled(true);
  // The word now outranks the LayoutSize with its priority of 1, so its 10 counts although it is
  // smaller.
  word.priority = 2;
  EXPECT_EQ(preferredSize(area, Axis::Vertical), 18);
  top.setActive(false);
  word.length = 60;
  EXPECT_EQ(preferredSize(area, Axis::Vertical), 28);  // up to date although the node is inactive
}

TEST_F(LayoutTest, NodeFitsItsContentAgainAfterLeavingAGroup) {
  area.setSize({100, 300});
  top.add<LineLayout>();
  auto& box = add({0, 0});
  box.node().add<LineLayout>();
  box.node().add<FitContent>().setFit(Axis::Horizontal, Fit::Preferred);
  add({0, 0}, &box.node()).node().add<LayoutSize>().setPreferred({30, 10});
  frame();
  // FitContent sets 30 first, then the column stretches the box to 100. Once the box has no
  // parent, it is a root that only fits itself.
  EXPECT_EQ(box.size().x, 100);
  box.node().setParent(nullptr, false);
  frame();
  EXPECT_EQ(box.size().x, 30);
}

// A layout may measure a child at several widths before it decides.
struct Doubling : LayoutControl {
  // At a width of 20 the grid below has one column and is 40 high; at 40 it has two and is 20
  // high, which ends the loop. A cached height that ignored the width would stay at 40 and lead on
  // to 80.
  void place(Axis) override {
    auto& child = *node().child(0).rect();
    for (float width : {20, 40, 80}) {
      child.put(Axis::Horizontal, 0, width);
      if (preferredSize(child, Axis::Vertical) <= 20) break;
    }
  }
};

TEST_F(LayoutTest, MeasuresAGroupAgainAfterItsWidthHasChanged) {
  top.add<Doubling>();
  auto& group = add({0, 0});
  group.node().add<GridLayout>().setCell({20, 10});
  for (int i = 0; i < 4; ++i) add({0, 0}, &group.node());
  frame();
  EXPECT_EQ(group.size().x, 40);
}

// Like PlainLayout, whose widths depend on heights.
struct Widening : LayoutControl {
  void place(Axis axis) override {
    node().child(0).rect()->put(Axis::Horizontal, 0, axis == Axis::Horizontal ? 20 : 80);
  }
};

// The item is first arranged for a width of 20. The pass for heights then widens its group to 80,
// so the group has to place its widths a second time.
TEST_F(LayoutTest, ChildrenOfAGroupFollowAWidthThatIsSetWithTheHeights) {
  top.add<Widening>();
  auto& group = add({0, 0});
  group.node().add<LineLayout>();
  auto& item = add({0, 10}, &group.node());
  frame();
  EXPECT_EQ(item.size().x, 80);
}

// The group is inside a panel that has no layout, so its size only changes with that of the panel.
TEST_F(LayoutTest, NestedGroupsAreUpToDateWhenTheFrameIsDrawn) {
  area.setSize({300, 100});
  top.add<LineLayout>().setAxis(Axis::Horizontal);
  auto& panel = add({0, 0});
  auto& size = panel.node().add<LayoutSize>();
  auto& group = add({0, 0}, &panel.node());
  group.fill();
  group.node().add<LineLayout>();
  auto& item = add({0, 10}, &group.node());
  // The group is a root of its own and has to follow when `area` resizes the panel, within the
  // same frame.
  for (float width : {80.f, 120.f}) {
    size.setPreferred({width, -1});
    frame();
    EXPECT_EQ(item.size().x, width);
  }
  size.setPreferred({50, -1});
  // Must reach the group behind the panel as well, without waiting for a frame.
  rebuildNow(area);
  EXPECT_EQ(item.size().x, 50);
}

struct Counted : Word {
  // Shared by all instances and tests, so a test resets it before it counts.
  static inline int asked;
  float minSize(Axis) override { return ++asked, 10; }
};

TEST_F(LayoutTest, UpdatesOnlyChangedLayouts) {
  auto& other = create("other").add<Rect>();
  other.node().add<LineLayout>();
  add({1, 1}, &other.node()).node().add<Counted>();
  top.add<LineLayout>();
  auto& item = add({1, 1});
  item.node().add<Counted>();
  frame();
  Counted::asked = 0;
  frame();
  EXPECT_EQ(Counted::asked, 0);
  // Nine marks must cost as much as the single one below. The counter keeps running in between,
  // hence twice the amount at the end.
  for (int i = 0; i < 9; ++i) markDirty(item);
  frame();
  int once = Counted::asked;
  EXPECT_GT(once, 0);
  markDirty(item);
  frame();
  EXPECT_EQ(Counted::asked, 2 * once);
}

// Destroys its group and throws while it is being measured.
struct Leaver : Component, LayoutElement {
  // The exception leaves the arrangement half-way. layoutMarked() logs it once and goes on with
  // the next root.
  float preferredSize(Axis) override {
    destroy(*node().parent());
    throw Error("gone");
  }
};

TEST_F(LayoutTest, FailingElementDoesNotAffectOtherGroups) {
  top.add<LineLayout>();
  add({10, 10}).node().add<Leaver>();
  auto& other = create("other");
  other.add<Rect>().setSize({50, 50});
  other.add<LineLayout>();
  auto& item = add({10, 10}, &other);
  frame();
  EXPECT_EQ(place(item), (Box{0, 0, 50, 10}));
  EXPECT_EQ(log.take().size(), 1u);
}

TEST_F(LayoutTest, ScrollingWithReusedRowsLaysOutOnlyVisibleRows) {
  constexpr int shown = 10, cells = 12;
  constexpr float height = 30;
  // One row less than are made, so the rows still cover the view when it is scrolled by part of a
  // row.
  area.setSize({600, (shown - 1) * height});
  auto& content = add({600, 1000 * height});
  auto& rows = content.node().add<LineLayout>();
  for (int i = 0; i < shown; ++i) {
    auto& row = add({600, height}, &content.node()).node();
    row.add<LineLayout>().setAxis(Axis::Horizontal);
    // The cells request a height of only 10, and this minimum raises the row to 30.
    row.add<LayoutSize>().setMin({-1, height});
    for (int cell = 0; cell < cells; ++cell) add({1, 1}, &row).node().add<Counted>().length = 40;
  }
  auto& scroll = top.add<ScrollView>();
  scroll.content = content;
  frame();
  Counted::asked = 0;
  rebuildNow(content);
  int whole = Counted::asked;
  EXPECT_GE(whole, shown * cells);

  for (int first : {0, 1, 500, 990}) {
    // The content can scroll by 1000 - 9 = 991 rows, and 1 is its upper end, so this brings row
    // `first` to the upper edge of the view.
    scroll.setNormalized({0, 1 - first * height / (991 * height)});
    Counted::asked = 0;
    frame();
    EXPECT_EQ(Counted::asked, 0) << "scrolling must not measure the items again";
    // The padding takes the place of the rows before `first`, which moves the ten reused rows into
    // view.
    rows.setPadding({0, 0, first * height, 0});
    frame();
    EXPECT_LE(Counted::asked, whole);
    auto corners = content.node().child(0).rect()->worldCorners();
    EXPECT_NEAR(corners[1].y, area.worldCorners()[1].y, 0.1f) << first;
  }
}

}  // namespace
}  // namespace engine
