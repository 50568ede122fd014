/*
 * Checks the small UI parts by building nodes in code, changing state or sending touches, and
 * comparing what the nodes then show or measure. Adding a component to an active node enables it
 * at once, so tests that must fill in fields first switch the node off, add the component, set the
 * fields and switch it on again. Parts that react in onFrame() need a call of frame() before the
 * check. Some tests also change the session or the build setting, which are shared state, and not
 * just their own nodes.
 */
#include "engine/platform/TestDevice.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TestTexts.h"
#include "engine/view/Screen.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/parts/FittedDropdown.h"
#include "Kelvo/ui/parts/ImageScaler.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/parts/PointInfoItem.h"
#include "Kelvo/ui/parts/ScreenSafeAreaHelper.h"
#include "Kelvo/ui/parts/VerticalLayoutter.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/PopUpBase.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {
namespace {

using ValueType = InfoBarItem::ValueType;

struct PartsTest : UiTest {
  Node& node = create("node", &canvas.node());
};

TEST_F(PartsTest, NewestWindowDecidesWhatTheInfoBarShows) {
  auto& bar = create("bar").add<InfoBar>();
  for (auto type : {ValueType::Gold, ValueType::Crystal, ValueType::SkillPoint}) {
    auto& item = create(std::string(toText(type)), &bar.node()).add<InfoBarItem>();
    item.valueType = type;
    bar.items.add(item);
  }
  frame();
  InfoBar::SetInstance(bar);
  // Joins the names of the items that are active in the whole scene, so a hidden bar gives an
  // empty string even if its items are still switched on themselves.
  auto shown = [&] {
    std::string names;
    for (auto* item : bar.node().children()) names += item->activeInScene() ? item->name + " " : "";
    return names;
  };
  auto window = [&](bool OpenInfoBar::* flag) -> Node& {
    auto& made = create("window");
    // The flag must be set before onEnable() runs. Otherwise DoShow() would build an empty list_
    // from flags that are all false, and keep it.
    made.setActive(false);
    auto& request = made.add<OpenInfoBar>();
    if (flag) request.*flag = true;
    made.setActive(true);
    return made;
  };
  auto& a = window(&OpenInfoBar::coin);
  EXPECT_EQ(shown(), "Gold ");
  auto& b = window(&OpenInfoBar::cash);
  EXPECT_EQ(shown(), "Crystal ");
  // Closing the older window must leave the newer one in charge.
  a.setActive(false);
  EXPECT_EQ(shown(), "Crystal ");
  // Opening it again puts it at the end of the list, behind b, so it now counts as the newest.
  a.setActive(true);
  EXPECT_EQ(shown(), "Gold ");
  // Without a flag the list is empty but no longer absent, so this window hides the bar as long as
  // it is the newest.
  auto& none = window(nullptr);
  EXPECT_EQ(shown(), "");
  none.setActive(false);
  EXPECT_EQ(shown(), "Gold ");
  a.setActive(false);
  EXPECT_EQ(shown(), "Crystal ");
  b.setActive(false);
  EXPECT_FALSE(bar.node().active());
}

// In portrait, the store shows five currencies.
TEST_F(PartsTest, InfoBarFitsIntoTheScreen) {
  screen = {720, 1280};
  signIn()->team->gold = 123'456'789;
  auto& bar = addPlain<InfoBar>(canvas.node(), "bar");
  frame();
  InfoBar::Set({ValueType::Gold, ValueType::Crystal, ValueType::Topaz, ValueType::Mileage, ValueType::ArenaPoint,
                ValueType::SkyLight, ValueType::WrappingPaper});
  for (int i = 0; i < 2; ++i) frame();
  float width = 0;
  for (auto& item : bar.items) {
    if (!item->node().activeInScene()) continue;
    auto box = boxOnScreen(item->node(), item->node().rect()->box());
    EXPECT_GE(box.x, 0) << item->node().name;
    EXPECT_LE(box.max().x, 720) << item->node().name;
    // Tiny items would pass the two edge checks as well, so their widths are added up and must
    // fill more than 600 of the 720 units.
    width += box.width;
  }
  EXPECT_GT(width, 600) << "the bar must use the whole width";
}

TEST_F(PartsTest, InfoBarUnfoldsAListOfAllPoints) {
  signIn()->team->topaz = 12;
  auto& bar = addPlainCopy<InfoBar>(canvas.node());
  frame();
  InfoBar::Set({ValueType::Gold});
  frame();
  auto topaz = [&] { return bar.pointPanel->findBelow("Topaz"); };
  tap(*bar.btn_showAll);
  ASSERT_TRUE(topaz()->activeInScene());
  EXPECT_EQ(topaz()->get<PointInfoItem>()->amount->text(), "12");
  tap(*bar.btn_showAll);
  EXPECT_FALSE(topaz()->activeInScene());
  // The list was opened by the first tap and closed by the second. This third tap opens it again,
  // so that SetActive(true) has something to fold up.
  tap(*bar.btn_showAll);
  InfoBar::SetActive(true);
  EXPECT_FALSE(topaz()->activeInScene()) << "it would cover the next window";
}

TEST_F(PartsTest, PointInfoItemReadsItsValueOnActivation) {
  withTexts({{"pointnames", "gold", "Gold coins"}});
  auto team = signIn();
  team->team->gold = 1'234;
  auto& name = create("name").add<Label>();
  auto& amount = create("amount").add<Label>();
  // The name is set in onEnable() alone, so both labels must be connected before the node becomes
  // active.
  node.setActive(false);
  auto& item = node.add<PointInfoItem>();
  item.tmp_name = name;
  item.amount = amount;
  node.setActive(true);
  EXPECT_EQ(name.text(), "Gold coins");
  EXPECT_EQ(amount.text(), "1,234");
  // The label is not bound to the team: the new amount appears only after DoInvalidate() reads it.
  team->team->gold = 5;
  EXPECT_EQ(amount.text(), "1,234");
  item.DoInvalidate();
  EXPECT_EQ(amount.text(), "5");
  EXPECT_EQ(PointInfoItem::getValue(ValueType::WrappingPaper), 0);
  // Without a session there is no team to read from, and the amount must be 0.
  Session::release();
  EXPECT_EQ(PointInfoItem::getValue(ValueType::Gold), 0);
}

TEST_F(PartsTest, SafeAreaOnlyLimitsTheWidth) {
  TestPlatform platform;
  // The screen is 1280 wide here, so the anchors are 64 / 1280 = 0.05 and (1280 - 128) / 1280 =
  // 0.9. The top and bottom insets must not change the vertical anchors 0 and 1.
  platform.device->edges = {.left = 64, .bottom = 20, .right = 128, .top = 90};
  node.add<ScreenSafeAreaHelper>();
  auto& panel = Rect::of(node);
  EXPECT_EQ(panel.anchorMin(), Vector2(0.05f, 0));
  EXPECT_EQ(panel.anchorMax(), Vector2(0.9f, 1));
  platform.device->edges = {.left = 128, .right = 64};
  frame();
  EXPECT_EQ(panel.anchorMin(), Vector2(0.1f, 0)) << "the panel must follow the notch after a rotation";
}

TEST_F(PartsTest, ActivatorsShowAndHideTheirNodes) {
  auto& late = create("late").add<AutoInactiveUI>();
  // Eight frames of 0.25 add up to 2, when the node must still be on, and the ninth switches it
  // off. The second run proves that the time starts anew when the node is activated again.
  for (int run = 0; run < 2; ++run) {
    for (int i = 0; i < 8; ++i) frame(0.25f);
    EXPECT_TRUE(late.node().active());
    frame(0.25f);
    EXPECT_FALSE(late.node().active());
    late.node().setActive(true);
  }

  auto& popUp = create("popUp").add<PopUpBase>();
  popUp.node().setActive(false);
  // The target must stay off in the current frame and open in the next one.
  create("manager").add<DelayActiveManager>().SetTarget(popUp);
  EXPECT_FALSE(popUp.isActive());
  frame();
  EXPECT_TRUE(popUp.isActive());

  auto& edition = create("edition");
  edition.setActive(false);
  // The current stage goes into the list before activation, and the node must then be off again
  // right after setActive(true).
  edition.add<UIActivator>().hideOnStages = {KelvoBuildSetting::runtimeStage()};
  edition.setActive(true);
  EXPECT_FALSE(edition.active());

  auto& widget = create("widget").add<WidgetBase>();
  widget.node().setActive(false);
  auto& button = addButton("open", canvas.node());
  button.node().add<OpenWidget>().widget = widget;
  tap(button.node());
  EXPECT_TRUE(widget.isActive());
}

TEST_F(PartsTest, TooltipStaysWhileTheScreenIsTouched) {
  auto& tooltip = create("tooltip").add<TooltipWidget>();
  tooltip.Show();
  EXPECT_FALSE(tooltip.node().active()) << "a tooltip must not be shown without a touch";
  input().fingerDown(0, {5, 5});
  frame();
  // The frame before this call lets the input register the finger. Show() would otherwise be
  // refused as above.
  tooltip.Show();
  frame();
  EXPECT_TRUE(tooltip.node().active());
  input().fingerUp(0, {5, 5});
  frame();
  frame();
  EXPECT_FALSE(tooltip.node().active());

  auto& window = create("window");
  tooltip.node().setParent(&window, false);
  input().fingerDown(0, {5, 5});
  frame();
  tooltip.Show();
  // The finger is still down here, so it is the switched-off parent that must close the tooltip.
  // The check reads the node's own flag, which would still be set if only the parent had hidden
  // it.
  window.setActive(false);
  window.setActive(true);
  EXPECT_FALSE(tooltip.node().active());
}

TEST_F(PartsTest, SizesFollowTheContent) {
  auto& image = node.add<Image>();
  image.rect().setSize({200, 10});
  // The sprite is twice as wide as high. Keeping the width of 200 gives a height of 100, and
  // keeping that height gives 200 again, so the second call changes nothing.
  image.setSprite(make<Sprite>(nullptr, SpriteShape{.width = 100, .height = 50}));
  node.add<ImageScaler>();
  EXPECT_EQ(image.rect().size(), Vector2(200, 100));
  ImageScaler::Apply(image, false);
  EXPECT_EQ(image.rect().size(), Vector2(200, 100));

  auto& scroll = create("scroll", &canvas.node()).add<ScrollView>();
  auto& column = create("column", &scroll.node());
  scroll.content = Rect::of(column);
  column.add<LineLayout>().setSpacing(10);
  auto& layoutter = column.add<VerticalLayoutter>();
  for (float height : {120, 80}) {
    auto& size = create("part", &column).add<LayoutSize>();
    size.setPreferred({50, height});
    layoutter.childs.add(Rect::of(size.node()));
  }
  // The height is 120 + 80 plus one gap of 10, which makes 210. The width stays as it was before
  // the layout, although the parts prefer 50.
  layoutter.CalcLayout();
  EXPECT_EQ(Rect::of(column).size(), Vector2(100, 210));
  EXPECT_EQ(scroll.normalized().y, 1);

  auto& dropdown = create("dropdown", &canvas.node()).add<FittedDropdown>();
  Rect::of(dropdown.node()).setSize({200, 40});
  dropdown.list = create("list", &dropdown.node());
  dropdown.item = create("item", dropdown.list.get());
  Rect::of(*dropdown.item).setSize({200, 30});
  // Four options of 30 each need a list height of 120.
  dropdown.setOptions({"a", "b", "c", "d"});
  dropdown.open();
  EXPECT_EQ(Rect::of(*dropdown.list).size().y, 120);
  EXPECT_EQ(Rect::of(*dropdown.list).anchoredPos().y, 160);
}

TEST_F(PartsTest, BuildStageSelectsThePicture) {
  // Each call makes a separate object, so the comparison below tells the sprites apart by identity
  // although their shapes are equal.
  auto sprite = [] { return make<Sprite>(nullptr, SpriteShape()); };
  auto& own = node.add<LocalAutoChangeImage>();
  own.targetImg = node.add<Image>();
  own.defSprite = sprite();
  own.sprite_Kor = sprite();
  own.sprite_My = sprite();
  struct Case {
    BuildStage stage;
    Ref<Sprite> sprite;
  };
  for (auto& [stage, expected] : {Case{BuildStage::INTERNAL, own.defSprite},
                                  {BuildStage::STAGE5, own.sprite_Kor},
                                  {BuildStage::STAGE11, own.sprite_My},
                                  {BuildStage::STAGE2, own.defSprite}}) {
    auto editions = make<KelvoBuildSetting>();
    auto setting = make<KelvoBuildSetting::Setting>();
    setting->runtimeStage = stage;
    editions->settings = {setting};
    KelvoBuildSetting::setInstance(editions);
    // Called by hand, because the setting changes several times while the component stays the
    // same.
    own.refreshLocalImage();
    EXPECT_EQ(own.targetImg->sprite(), expected) << toText(stage);
  }
  // The instance is shared, so the setting of the last case would otherwise remain in place for
  // later tests.
  KelvoBuildSetting::setInstance(nullptr);
}

}  // namespace
}  // namespace Kelvo
