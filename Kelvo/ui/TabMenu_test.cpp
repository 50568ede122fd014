/*
 * Checks that a TabMenuGroup selects one tab at a time, and that an EnumTable switches pages
 * together with their tabs. TabMenuTest puts three tabs on the canvas; EnumTableTest builds on it
 * and ties page i to tab i. The tests tap nodes or call the table, then read back the selection
 * and the active nodes.
 */
#include "Kelvo/ui/TabMenu.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/EnumTable.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/WidgetWindow.h"

namespace Kelvo {
namespace {

ENUM(Page, Items, Pets, Skills);

struct TabMenuTest : UiTest {
  TabMenuTest() {
    for (int i = 0; i < 3; ++i) {
      auto& tab = addPlainCopy<TabMenu>(canvas.node());
      // The tabs stand at x -200, 0 and 200, so they don't share the spot that a tap goes to.
      tab.node().setPos({float(i - 1) * 200, 0, 0});
      tab.init("tab " + std::to_string(i));
      tabs.add(tab);
    }
  }
  List<Live<TabMenu>> tabs = empty;
};

TEST_F(TabMenuTest, AGroupHasOneSelected) {
  auto group = TabMenuGroup::create(tabs);
  std::string story;
  auto listening = group->OnTabChanged.listen([&](TabMenu& tab) { story += tab.getText().str() + " "; });
  // Refuses the third tab, so the second tap has to leave both the story and the selection as they
  // were.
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
      // Switched off before the window is added, so each page starts out closed.
      node.setActive(false);
      pages.add(node.add<WidgetWindow>());
      table->Set(Page(i), {node});
      table->SetTab(Page(i), tabs[i]);
    }
  }
  // Joins the numbers of all open pages, so "1" also shows that no other page is open beside it.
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

TEST_F(EnumTableTest, AClosedPageShowsTheOneBeforeIt) {
  table->SetActive(Page::Items);
  table->SetActive(Page::Pets);
  EXPECT_EQ(open(), "1");
  EXPECT_TRUE(tabs[1]->selected());
  pages[1]->Close();
  EXPECT_EQ(open(), "0");
  EXPECT_TRUE(tabs[0]->selected());
  pages[0]->Close();  // this one doesn't lead back
  EXPECT_EQ(open(), "");

  // Showing the same page twice mustn't make it its own predecessor: a single close has to leave
  // nothing open.
  table->SetActive(Page::Pets);
  table->SetActive(Page::Pets);
  pages[1]->Close();
  EXPECT_EQ(open(), "");
}

TEST_F(EnumTableTest, TabsShowTheirPages) {
  table->SetTabActive([](auto& elem) { return elem.key != int(Page::Pets); });
  EXPECT_FALSE(tabs[1]->node().active());
  tap(tabs[2]->node());
  EXPECT_EQ(open(), "2");
  table->SetDiable();
  EXPECT_EQ(open(), "");
  EXPECT_FALSE(tabs[2]->selected());
}

}  // namespace
}  // namespace Kelvo
