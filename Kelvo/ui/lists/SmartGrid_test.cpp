/*
 * Drives a SmartGrid inside a small scroll view and checks which cells it shows, how tall it gets
 * and where it stands after scrolling, refreshing, resizing or a change of data. A typical test
 * builds the scene with make(), hands over entries through SetData() or one of its relatives, lets
 * frames pass where scrolling or layout needs them, and compares the texts collected by shown().
 * The numbers follow from make(): a line takes 40 + 10 = 50 units, so the 200 high view holds four
 * lines, and a fifth cell covers a line that is partly scrolled in.
 */
#include "Kelvo/ui/lists/SmartGrid.h"

#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "Kelvo/assets/UITemplatePool.h"
#include "Kelvo/ui/lists/SmartGrid_Magnetic.h"
#include "Kelvo/ui/lists/SmartListView.h"
#include "Kelvo/ui/UiTest.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {
namespace {

// The component of each cell, showing its entry as a number. SetData() calls Set() by itself,
// which is why tests can pass it a null callback and still find texts; SetData2() leaves that call
// to its callback.
struct Cell : Component {
  Live<PlainLabel> name;
  FIELDS(name)
  void Set(int entry) { name->setText(std::to_string(entry)); }
};
RECORDS(Cell)

struct SmartGridTest : UiTest {
  // Cells of 100 x 40 with gaps of 10, in a view of 320 x 200.
  SmartGrid& make(int columns, std::function<void(SmartGrid&)> change = {}) {
    auto& view = create("view", &canvas.node());
    view.add<Graphic>().rect().setSize({320, 200});
    auto& content = create("grid", &view);
    auto& rect = Rect::of(content);
    // Anchors and pivot at the top left keep the upper edge in place when the grid changes its
    // height, so the content grows downwards.
    rect.setAnchors({0, 1}, {0, 1});
    rect.setPivot({0, 1});
    rect.setSize({320, 200});
    rect.setAnchoredPos({});
    auto& layout = content.add<GridLayout>();
    layout.setCell({100, 40});
    layout.setSpacing({10, 10});
    layout.setLines(GridLines::Columns, columns);
    // Refers to the view of the latest make() call, so a test that builds several scenes in a loop
    // reaches the current one through it.
    scroll = view.add<ScrollView>();
    scroll->content = rect;
    // The only child of the content at this point. The grid takes it as the template of its cells,
    // so it needs its Cell and label before the first data arrives.
    auto& sample = create("sample", &content);
    sample.add<Cell>().name = sample.add<PlainLabel>();
    auto& grid = content.add<SmartGrid>();
    // Runs before any data is set, so options such as `reverse` already hold for the first fill.
    if (change) change(grid);
    return grid;
  }
  static List<int> entries(int count) {
    // Starts from `empty` because a default-constructed list is absent, which is not the same as a
    // list without entries.
    List<int> list = empty;
    for (int i = 0; i < count; ++i) list.add(i);
    return list;
  }
  // Joins the texts of the active cells in the order of Objs(), each followed by a space. Inactive
  // cells stay in Objs() but are left out, so three entries give "0 1 2 " and none give "".
  static std::string shown(const SmartGrid& grid) {
    std::string all;
    for (auto& obj : grid.Objs())
      if (obj->active()) all += obj->get<PlainLabel>()->text().str() + " ";
    return all;
  }
  // World height of the upper edge of a node, which makes positions of the grid and its cells
  // comparable whatever their parents and pivots.
  static float top(const Node& node) { return node.toWorld({0, node.rect()->box().max().y, 0}).y; }
  Live<ScrollView> scroll;
};

TEST_F(SmartGridTest, ScrollsTenThousandEntriesWithOneScreenOfCells) {
  auto& grid = make(1);
  int filled = 0;
  // The callback only counts how often cells are filled.
  grid.SetData<int, Cell>(entries(10'000), [&](int, Cell&) { ++filled; });
  frame(fingerFrame);
  EXPECT_EQ(shown(grid), "0 1 2 3 4 ");
  // 10,000 lines of 50, less the gap after the last one, make 499,990.
  EXPECT_EQ(grid.getSize().y, 10'000 * 50 - 10);

  filled = 0;
  for (int i = 0; i < 10; ++i) frame(fingerFrame);
  EXPECT_EQ(filled, 0);  // cells aren't refilled without scrolling

  drag({640, 300}, {640, 420});
  // Gives the list time to coast to a stop after the drag, so the positions below are read at
  // rest.
  for (int i = 0; i < 200; ++i) frame(fingerFrame);
  int first = grid.objStartIdx();
  EXPECT_GT(first, 1);
  // The same five cells serve the new position; scrolling adds none.
  EXPECT_EQ(grid.Objs().size(), 5);
  // Each cell is at the position of its line in the whole list.
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(top(grid.node()) - top(*grid.Objs()[i]), float(first + i) * 50, 0.1f);

  for (int entry : {5'000, 9'998, 3}) {
    grid.setPos(entry);
    frame(fingerFrame);
    // The last screen starts at 10,000 - 5 = 9,995. Entry 9,998 therefore stops there, while 5,000
    // and 3 become the first entry themselves.
    EXPECT_EQ(grid.objStartIdx(), std::min(entry, 9'995)) << entry;
    grid.Refresh(true);
    frame(fingerFrame);
    EXPECT_EQ(grid.objStartIdx(), std::min(entry, 9'995)) << "Refresh() must keep the position at " << entry;
  }
}

TEST_F(SmartGridTest, ShowsTheVisibleEntries) {
  struct Case {
    int columns, count;
    bool reverse;
    float place;
    std::string shown;
    float height;
  };
  // Heights are lines * 50 - 10 but at least the 200 of the view: 7 entries in 3 columns need 3
  // lines or 140 and get 200, while 20 entries in 2 columns need 10 lines and get 490. A place of
  // 1 is the top and 0 the bottom, where five lines of two show entries 10 to 19. In reverse the
  // same place shows 9 down to 0.
  for (auto& c : std::vector<Case>{
           {3, 0, false, 1, "", 200},
           {3, 7, false, 1, "0 1 2 3 4 5 6 ", 200},  // the last line has a single entry
           {1, 5, true, 1, "4 3 2 1 0 ", 240},
           {1, 5, false, 1.3f, "0 1 2 3 4 ", 240},  // scrolled beyond the end
           {2, 20, false, 0, "10 11 12 13 14 15 16 17 18 19 ", 490},
           {2, 20, false, -0.2f, "10 11 12 13 14 15 16 17 18 19 ", 490},
           {2, 20, true, 0, "9 8 7 6 5 4 3 2 1 0 ", 490},
       }) {
    auto& grid = make(c.columns, [&](SmartGrid& grid) { grid.reverse = c.reverse; });
    grid.nothing = create("nothing", &canvas.node());
    // Starts with more entries than any case has, so the second call must also hide cells left
    // over from the first.
    grid.SetData<int, Cell>(entries(30), nullptr);
    grid.SetData<int, Cell>(entries(c.count), nullptr);
    scroll->setNormalized({0, c.place});
    grid.Refresh(false);
    SCOPED_TRACE(std::to_string(c.count) + " entries in " + std::to_string(c.columns) + " columns");
    EXPECT_EQ(shown(grid), c.shown);
    EXPECT_EQ(grid.nothing->active(), c.count == 0);
    if (c.count > 0) EXPECT_EQ(grid.getSize().y, c.height);
    // Removes this scene at once, so the next case doesn't share the canvas with it.
    destroyNow(scroll->node());
  }
}

TEST_F(SmartGridTest, CountsLinesByTheLayout) {
  struct Case {
    GridLines fixed;
    int count;
    float width;
    int perLine, viewLines;
  };
  // With fixed columns a line is a row: 200 / 50 = 4 and one more for partly visible lines give 5.
  // With fixed rows a line is a column: 320 / 110 rounds up to 3, and one more gives 4. A flexible
  // grid of 500 fits (500 + 10) / 110 = 4 whole cells in a line; one of 60 fits none but still
  // counts 1.
  for (auto& c : std::vector<Case>{
           {GridLines::Columns, 3, 500, 3, 5},
           {GridLines::Rows, 2, 500, 2, 4},
           {GridLines::Flexible, 1, 500, 4, 5},
           {GridLines::Flexible, 1, 60, 1, 5},
       }) {
    auto& grid = make(1);
    // No data is set in this test, so the grid is initialised by hand before its counts are asked
    // for.
    grid.Init();
    auto layout = grid.node().get<GridLayout>();
    layout->setLines(c.fixed, c.count);
    layout->setStartAxis(Axis::Vertical);
    Rect::of(grid.node()).setSize({c.width, 200});
    EXPECT_EQ(grid.calcCountPerLine(), c.perLine) << c.width;
    EXPECT_EQ(grid.calcViewLineCount(), c.viewLines) << c.width;
  }
}

// In portrait, the top entry may share its line with earlier ones or be too close to the end to scroll to. Rotating
// back must still restore it.
TEST_F(SmartGridTest, KeepsTheTopEntryWhenTheDeviceIsRotated) {
  auto& grid = make(1);
  grid.SetData<int, Cell>(entries(100), nullptr);
  struct Case {
    int entry, inPortrait;
  };
  for (auto [entry, inPortrait] : {Case{61, 60}, {95, 78}}) {
    grid.setPos(entry);
    frame();
    EXPECT_EQ(grid.objStartIdx(), entry);
    // Even turns go to portrait and odd ones back to landscape. Three round trips show that the
    // entry doesn't drift.
    for (int turn = 0; turn < 6; ++turn) {
      bool isLandscape = turn % 2;
      grid.node().get<GridLayout>()->setLines(GridLines::Columns, isLandscape ? 1 : 2);
      Rect::of(scroll->node()).setSize(isLandscape ? Vector2{320, 200} : Vector2{200, 500});
      frame();
      frame();
      EXPECT_EQ(grid.objStartIdx(), isLandscape ? entry : inPortrait) << turn;
    }
  }
}

// The list may shrink while its end is visible.
TEST_F(SmartGridTest, ScrollsBackWhenTheListShrinks) {
  auto& grid = make(1);
  grid.SetData<int, Cell>(entries(100), nullptr);
  grid.setPos(99);
  // The old position lies far beyond eight entries. No frame passes before the check, so SetData()
  // itself must move the list back.
  grid.SetData<int, Cell>(entries(8), nullptr);
  EXPECT_EQ(shown(grid), "4 5 6 7 ");
  grid.Clear();
  EXPECT_EQ(shown(grid), "");
  EXPECT_EQ(grid.objStartIdx(), 0);
}

TEST_F(SmartGridTest, NewEntriesDontDisturbScrolling) {
  auto& grid = make(1);
  grid.SetData2<int, Cell>(entries(50), [](auto& entry, Cell& cell) { cell.Set(entry); });
  frame(fingerFrame);
  auto finger = Vector2{640, 300};
  input().fingerDown(0, finger);
  frame(fingerFrame);
  auto moveFinger = [&] {
    input().fingerMove(0, finger += Vector2{0, 13});
    frame(fingerFrame);
  };
  // Seven moves of 13 make 91, which is no multiple of the line height of 50. A jump to the start
  // of a line would therefore be noticed.
  for (int i = 0; i < 7; ++i) moveFinger();
  float before = top(grid.node());
  grid.SetData2<int, Cell>(entries(53), [](auto& entry, Cell& cell) { cell.Set(entry); });
  frame(fingerFrame);
  EXPECT_NEAR(top(grid.node()), before, 0.1f) << "the content must not jump to the start of a line";
  moveFinger();
  EXPECT_NEAR(top(grid.node()), before + 13, 0.1f) << "it must still follow the finger";
  input().fingerUp(0, finger);
  frame(fingerFrame);
  float released = top(grid.node());
  grid.SetData2<int, Cell>(entries(56), [](auto& entry, Cell& cell) { cell.Set(entry); });
  frame(fingerFrame);
  // One frame after the release must already show movement, so new data may not cancel the
  // momentum.
  EXPECT_GT(top(grid.node()), released + 1) << "it must go on moving after the release";
}

TEST_F(SmartGridTest, EmptyCheckerDecidesWhetherTheListCountsAsEmpty) {
  auto& grid = make(1);
  grid.nothing = create("nothing", &canvas.node());
  // The checker overrides the count: `nothing` appears although two entries exist, and their cells
  // stay visible.
  grid.SetEmptyChecker([] { return true; });
  grid.SetData<int, Cell>(entries(2), nullptr);
  EXPECT_TRUE(grid.nothing->active());
  EXPECT_EQ(shown(grid), "0 1 ");
}

// An owner whose methods supply count and cells. Its values can change between refreshes, and it
// can be destroyed while the grid still refers to it.
struct Shop : Component {
  int count() { return goods; }
  void fill(int idx, Cell& cell) { cell.Set(first + idx); }
  int goods = 2, first = 10;
};

TEST_F(SmartGridTest, ShowsAListOrACountWhileItsOwnerExists) {
  auto& grid = make(1);
  grid.show<Cell>(entries(3));
  EXPECT_EQ(shown(grid), "0 1 2 ");
  grid.show<Cell>(2, [](int idx, Cell& cell) { cell.Set(5 + idx); });
  EXPECT_EQ(shown(grid), "5 6 ");

  auto& shop = create("shop").add<Shop>();
  // Entries 0 and 1 are doubled to the indexes 0 and 2, which fill() turns into 10 and 12.
  grid.show<Cell>(shop, entries(2), [](Shop& self, int entry, Cell& cell) { self.fill(2 * entry, cell); });
  EXPECT_EQ(shown(grid), "10 12 ");
  grid.show<Cell>(shop, &Shop::count, &Shop::fill);
  EXPECT_EQ(shown(grid), "10 11 ");
  // The grid asks count() again on a refresh, so a third cell appears without another show().
  shop.goods = 3;
  grid.Refresh(true);
  EXPECT_EQ(shown(grid), "10 11 12 ");
  // Once the owner is gone, a refresh must neither call its methods nor keep the old cells
  // visible.
  destroyNow(shop.node());
  grid.Refresh(true);
  EXPECT_EQ(shown(grid), "");
}

TEST_F(SmartGridTest, FailingEntryDoesNotAffectTheOthers) {
  auto& grid = make(1);
  grid.SetData2<int, Cell>(entries(3), [](int entry, Cell& cell) {
    if (entry == 1) throw Error("bad entry");
    cell.Set(entry + 10);
  });
  // Entry 2 comes after the failing one and still shows 2 + 10 = 12. Only the end is compared,
  // which leaves open what the failed cell displays.
  EXPECT_THAT(shown(grid), testing::EndsWith("12 "));
  EXPECT_THAT(log.take(), testing::Contains(testing::HasSubstr("bad entry")));
}

TEST_F(SmartGridTest, ShowsChangedDataAfterARefresh) {
  auto& grid = make(1);
  int count = 2;
  // The count is read through a reference, so the grid could see the change to 3 at once, yet
  // passing frames alone must not make it do so.
  grid.SetData3([&] { return count; }, [](int idx, Node& cell) { cell.get<Cell>()->Set(idx); });
  frame();
  count = 3;
  frame();
  EXPECT_EQ(shown(grid), "0 1 ");
  grid.Refresh(true);
  EXPECT_EQ(shown(grid), "0 1 2 ");
  EXPECT_EQ(grid.Objs()[2]->name, "Item_02");
  EXPECT_EQ(grid.FindIndex(*grid.Objs()[2]), 2);
  // A node that isn't one of the cells has no index.
  EXPECT_EQ(grid.FindIndex(grid.node()), -1);
}

// A pool that lends at most four copies of `original` and then returns null, so that running out
// can be tested. It accepts every node as a template and knows it by the single ID 7.
struct LendingPool : UITemplatePool {
  bool isPoolObject(const Node&) const override { return true; }
  int GetID(const Node&) const override { return 7; }
  Live<Node> getPoolObject(int poolId, Live<Node> parent) override {
    if (poolId != 7 || created == 4) return nullptr;
    auto& made = copy(*original, parent.get());
    made.add<UIPooledObject>();
    ++created;
    return made;
  }
  Live<Node> original;
  int created = 0;
};

TEST_F(SmartGridTest, TakesCellsFromThePool) {
  auto& pool = create("pool").add<LendingPool>();
  pool.SetInstance();
  auto& grid = make(1);
  pool.original = grid.node().child(0);
  grid.SetData<int, Cell>(entries(3), nullptr);
  EXPECT_EQ(shown(grid), "0 1 2 ");
  EXPECT_EQ(pool.created, 3);
  auto taken = grid.Objs()[1];
  // Reports the cell as collected, which makes the grid forget it. The refresh below then borrows
  // a replacement, the fourth and last copy.
  taken->get<UITemplatePool::UIPooledObject>()->onCollected(*taken);
  EXPECT_EQ(grid.FindIndex(*taken), -1);
  destroyNow(*taken);
  grid.Refresh(true);
  EXPECT_EQ(shown(grid), "0 1 2 ");
  // Nine entries would need five cells, but only four copies were ever made and one is gone. The
  // grid must go on with the three it has.
  grid.SetData<int, Cell>(entries(9), nullptr);  // more than the pool has
  EXPECT_EQ(shown(grid), "0 1 2 ");
}

TEST_F(SmartGridTest, FiltersAndSorts) {
  auto provider = TovakCoreLib::make<SmartGrid::FilteredDataProvider<int, Cell>>(
      entries(9), [](int entry, Cell& cell) { cell.Set(entry); });
  // The filter keeps 0, 3 and 6, and the comparison puts the greatest first.
  provider->SetFilter([](int entry) { return entry % 3 == 0; }, std::greater<int>());
  auto& grid = make(1);
  grid.SetData(provider);
  EXPECT_EQ(shown(grid), "6 3 0 ");
  EXPECT_TRUE(provider->IsInvalidated);
}

TEST_F(SmartGridTest, PressReportsTheIndexOfTheEntry) {
  auto& grid = make(1);
  int pressed = -1;
  grid.SetData3(
      [] { return 3; },
      [&](int idx, Node& cell) { SmartGridItem::Set(cell, idx, grid, [&](SmartGrid&, int idx) { pressed = idx; }); });
  grid.Refresh(true);  // refilling a cell must not add a second callback
  frame();
  tap(*grid.Objs()[2]);
  EXPECT_EQ(pressed, 2);
}

struct Numbers : SmartListView<int, Cell> {};
// Keeps odd numbers, but returns an absent list for fewer than four entries, so one filter covers
// both outcomes.
struct Odd : ISmartListViewFilter<int> {
  List<int> ApplyFilter(const List<int>& source) override {
    if (source.size() < 4) return {};  // an absent list leaves the source unfiltered
    List<int> odd = empty;
    for (int number : source)
      if (number % 2) odd.add(number);
    return odd;
  }
};

TEST_F(SmartGridTest, ListViewAppliesItsFilter) {
  auto& grid = make(1);
  auto& view = grid.node().add<Numbers>();
  auto set = [](Cell& cell, int number) { cell.Set(number); };
  view.SetSource(entries(4), set);
  EXPECT_EQ(shown(grid), "0 1 2 3 ");
  view.SetFilter(TovakCoreLib::make<Odd>());
  // SetFilter() changes nothing visible by itself, so the source is set again.
  view.SetSource(entries(4), set);
  EXPECT_EQ(shown(grid), "1 3 ");
  view.SetSource(entries(3), set);
  EXPECT_EQ(shown(grid), "0 1 2 ");
}

TEST_F(SmartGridTest, SnapsToTheNearestPage) {
  make(1);
  scroll->horizontal = true;
  // The content is three views of 320 wide, so its pages rest at the normalised positions 0, 0.5
  // and 1.
  scroll->content->setSize({960, 200});
  auto& pages = scroll->node().add<SmartGrid_Magnetic>();
  pages.targetValues = {0, 0.5f, 1};
  frame(fingerFrame);
  struct Case {
    float released;
    int page;
    float rest;
  };
  // The nearest target wins: 0.4 is 0.1 away from 0.5, and 0.8 is closer to 1. At 0.25 both
  // neighbours are equally far and the lower page is taken.
  for (auto& c : std::vector<Case>{{0.4f, 1, 0.5f}, {0.25f, 0, 0}, {0.8f, 2, 1}, {1, 2, 1}, {0, 0, 0}}) {
    scroll->setNormalized({c.released, 1});
    PointerEvent event;
    pages.onDragEnd(event);
    EXPECT_EQ(pages.getCurPage(), c.page) << c.released;
    // The page number changes at once, but the content needs these frames to glide to its target.
    for (int i = 0; i < 100; ++i) frame(fingerFrame);
    EXPECT_NEAR(scroll->normalized().x, c.rest, 0.002f) << c.released;
  }
  // The last case ended on page 0. The third move finds no further page and stays on 2.
  pages.nextPageMove();
  pages.nextPageMove();
  pages.nextPageMove();
  EXPECT_EQ(pages.getCurPage(), 2);
  pages.prevPageMove();
  EXPECT_EQ(pages.getCurPage(), 1);
}

}  // namespace
}  // namespace Kelvo
