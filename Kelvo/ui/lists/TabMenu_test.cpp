/*
 * Checks tabs from single presses up to whole bars. TabMenuTest puts three plain tabs on the
 * canvas, which the tests join in a group, connect to pages through an EnumTable or move into a
 * TabMenuGroupWidget. Taps and direct calls then change the selection, and the tests compare which
 * nodes are active and what the listeners received. EnumTableTest builds on the same tabs and
 * gives each a page with the same index.
 */
#include "Kelvo/ui/lists/TabMenu.h"

#include <gmock/gmock.h>

#include <map>

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/controls/UIStateSelector.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/parts/EnumTable.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {
namespace {

// The values 0 to 2 double as indexes into `pages` and `tabs`.
ENUM(Page, Items, Pets, Skills);

struct TabMenuTest : UiTest {
  TabMenuTest() {
    for (int i = 0; i < 3; ++i) {
      auto& tab = addPlainCopy<TabMenu>(canvas.node());
      // The tabs stand at -200, 0 and 200. Being 160 wide they don't overlap, so a tap hits just
      // one.
      tab.node().setPos({float(i - 1) * 200, 0, 0});
      tab.init("tab " + std::to_string(i));
      tabs.add(tab);
    }
  }
  List<Live<TabMenu>> tabs = empty;
};

TEST_F(TabMenuTest, GroupSelectsOneTab) {
  auto group = TabMenuGroup::create(tabs);
  std::string story;
  auto listening = group->OnTabChanged.listen([&](TabMenu& tab) { story += tab.getText().str() + " "; });
  // Refuses the third tab, so tapping it must leave both the selection and the story as they were.
  group->OnTabCheck = [&](TabMenu& tab) { return tabs[2] != tab; };
  tap(tabs[1]->node());
  tap(tabs[2]->node());
  EXPECT_EQ(story, "tab 1 ");
  EXPECT_EQ(group->selected(), tabs[1]);
  EXPECT_TRUE(tabs[1]->on[0]->active());
  EXPECT_FALSE(tabs[1]->off[0]->active());
  EXPECT_FALSE(tabs[2]->on[0]->active());
}

struct EnumTableTest : TabMenuTest {
  EnumTableTest() {
    for (int i = 0; i < 3; ++i) {
      auto& node = create("page", &canvas.node());
      // Pages start hidden, so whatever open() reports was shown by the test.
      node.setActive(false);
      pages.add(node.add<WidgetWindow>());
      table->Set(Page(i), {node});
      table->SetTab(Page(i), tabs[i]);
    }
  }
  // Joins the numbers of the open pages, so two pages left open together would give "01" instead
  // of a single digit.
  std::string open() const {
    std::string names;
    for (int i = 0; i < 3; ++i)
      if (pages[i]->isActive()) names += nameOf(Page(i));
    return names;
  }
  static std::string nameOf(Page page) { return std::to_string(int(page)); }
  List<Live<WidgetWindow>> pages = empty;
  Ref<EnumTable> table = make<EnumTable>();
};

TEST_F(EnumTableTest, ClosingAPageShowsThePreviousOne) {
  table->SetActive(Page::Items);
  table->SetActive(Page::Pets);
  EXPECT_EQ(open(), "1");
  EXPECT_TRUE(tabs[1]->selected());
  // Closing goes back to the page shown before and selects its tab as well.
  pages[1]->Close();
  EXPECT_EQ(open(), "0");
  EXPECT_TRUE(tabs[0]->selected());
  pages[0]->Close();  // reached by going back, so it has no previous page
  EXPECT_EQ(open(), "");

  table->SetActive(Page::Pets);
  // Activating the open page again must not make it its own predecessor, or closing it would bring
  // it back.
  table->SetActive(Page::Pets);
  pages[1]->Close();
  EXPECT_EQ(open(), "");
}

TEST_F(EnumTableTest, TabsShowTheirPages) {
  // Hides the tab of Pets and keeps the other two.
  table->SetTabActive([](auto& elem) { return elem.key != int(Page::Pets); });
  EXPECT_FALSE(tabs[1]->node().active());
  tap(tabs[2]->node());
  EXPECT_EQ(open(), "2");
  table->SetDiable();
  EXPECT_EQ(open(), "");
  EXPECT_FALSE(tabs[2]->selected());
}

TEST_F(EnumTableTest, ShowsOnlyTheGroupOfTheActiveState) {
  UIStateSelector<Text> states;
  states.Set("bag", {pages[0]->node(), tabs[0]->node()});
  // This group has no tab, so the tab of "bag" must disappear together with its page.
  states.Set("shop", {pages[1]->node()});
  states.SetActive("bag");
  EXPECT_EQ(open(), "0");
  states.SetActive("shop");
  EXPECT_EQ(open(), "1");
  EXPECT_FALSE(tabs[0]->node().active());
  states.SetDiable();
  EXPECT_EQ(open(), "");
}

struct Category : TabMenuGroupWidget::ITabData {
  explicit Category(Text name) : name(std::move(name)) {}
  Text getText() const override { return name; }
  Text name;
};

TEST_F(TabMenuTest, BarHasATabForEachEntry) {
  auto& bar = create("bar", &canvas.node()).add<TabMenuGroupWidget>();
  // The bar finds these three tabs below it and uses them before it makes copies.
  for (auto& tab : tabs) tab->node().setParent(&bar.node(), false);
  std::string chosen;
  auto show = [&](int count, int first) {
    List<Ref<Category>> datas = empty;
    for (int i = 0; i < count; ++i) datas.add(make<Category>(std::to_string(i)));
    bar.init<Category>([&](Category& category) { chosen += category.name.str(); }, first, datas);
    int active = 0;
    // Hidden tabs remain children, so only active ones are counted.
    for (auto* child : bar.node().children()) active += child->active();
    EXPECT_EQ(active, count);
  };
  // Five entries need two copies besides the three tabs, and the last one is selected at once.
  show(5, 4);
  show(2, -1);
  EXPECT_FALSE(bar.GetSelected());
  show(5, -1);
  EXPECT_EQ(bar.node().childCount(), 5);  // hidden tabs are reused
  bar.SetSelected(bar.GetDatas()[1]);
  EXPECT_EQ(bar.GetSelected()->getText(), "1");
  bar.SetSelected(nullptr);
  EXPECT_FALSE(bar.GetSelected());
  tap(tabs[2]->node());
  // "4" comes from the initial choice, "1" from SetSelected() and "2" from the tap. Negative
  // indexes and deselecting add nothing.
  EXPECT_EQ(chosen, "412");
}

TEST_F(TabMenuTest, BarSpreadsTabsEvenlyOverTheLines) {
  auto& bar = addPlain<TabMenuGroupWidget>(canvas.node(), "bar");
  Rect::of(bar.node()).setSize({600, 100});  // four tabs would fit into a line
  List<Ref<Category>> datas = empty;
  for (int i = 0; i < 5; ++i) datas.add(make<Category>("tab"));
  bar.init<Category>(nullptr, -1, datas);
  frame();
  std::map<float, int> lines;
  // Counts tabs by height. The sign is turned because the map sorts upwards and the upper line
  // should come first.
  for (auto* tab : bar.node().children()) ++lines[-tab->pos().y];
  EXPECT_THAT(lines, testing::ElementsAre(testing::Pair(testing::_, 3), testing::Pair(testing::_, 2)));
}

TEST_F(TabMenuTest, BarCountsTheVisibleTabs) {
  auto& view = create("view", &canvas.node()).add<ScrollView>();
  Rect::of(view.node()).setSize({500, 500});
  auto& bar = create("bar", &view.node()).add<TabMenuGroupWidget>();
  auto& layout = bar.node().add<GridLayout>();
  // Cell, gap and view measure the same in both directions, so the result doesn't depend on the
  // scroll direction: 500 / 110 rounds up to 5, plus one.
  layout.setCell({100, 100});
  layout.setSpacing({10, 10});
  EXPECT_EQ(bar.calcViewLineCount(view), 6);
}

}  // namespace
}  // namespace Kelvo
