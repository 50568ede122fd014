/*
 * Checks how a price is drawn: the multiplied amount and the icons, the colour when the player
 * owns too little, and the placing of a currency word beside its number. The fixture assembles a
 * widget by hand from separate nodes, and the tests call it and read the labels and positions
 * back.
 */
#include "Kelvo/ui/game/PriceWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace Kelvo {
namespace {

struct PriceWidgetTest : KelvoTest {
  PriceWidgetTest() {
    withTexts();
    auto& node = create("price");
    // The node stays inactive until the widget's fields are assigned, so it is activated with its
    // parts in place.
    node.setActive(false);
    auto& made = node.add<PriceWidget>();
    made.icon = create("icon", &node).add<Image>();
    made.icon->node().setPos({0, 5, 0});
    made.iconAdditionals = {create("icon2", &node).add<Image>()};
    made.tmp_num = create("num", &node).add<Label>();
    node.setActive(true);
    price = made;
  }
  ~PriceWidgetTest() override { Session::release(); }
  const ItemType wood = ItemType(7), stone = ItemType(8), clay = ItemType(9);
  Live<PriceWidget> price;
};

TEST_F(PriceWidgetTest, RestoresTheIconPositionForPoints) {
  // 3 * 2 = 6. With several materials the second icon appears and the main icon moves from y = 5
  // to 0; the points below must undo both.
  price->Set(StorePriceInfo(RewardType::Material, 3, {wood, stone, clay}), 2);
  EXPECT_EQ(price->tmp_num->text(), "6");
  EXPECT_TRUE(price->iconAdditionals[0]->node().active());
  EXPECT_EQ(price->icon->node().pos().y, 0);
  // The product, 3,000,000,000, exceeds a signed 32-bit integer.
  price->Set(StorePriceInfo(RewardType::Gold, 1'500'000), 2'000);
  EXPECT_EQ(price->tmp_num->text(), "3,000,000,000");
  EXPECT_FALSE(price->iconAdditionals[0]->node().active());
  EXPECT_EQ(price->icon->node().pos().y, 5);
}

TEST_F(PriceWidgetTest, ShowsInsufficientAmountsInRed) {
  auto team = signIn();
  team->inventory = make<Inventory>(1);
  team->inventory->stackables.add(make<MaterialSchema>(1, int(wood), 3));
  // The inventory holds 3: too few for 5, but exactly enough for 3, which stays uncoloured.
  price->SetHas(wood, 5);
  EXPECT_EQ(price->tmp_num->text(), "<color=#cc3300>3</color>/5");
  price->SetHas(wood, 3);
  EXPECT_EQ(price->tmp_num->text(), "3/3");
  price->Set(wood, 1);
  EXPECT_FALSE(price->tmp_num->node().active());
}

TEST_F(PriceWidgetTest, PlacesTheCurrencyBesideTheNumber) {
  auto& node = create("words");
  Rect::of(node).setSize({200, 20});
  auto& words = node.add<PriceWidgetText>();
  words.icontext = create("word", &node).add<Label>();
  words.icontext->rect().setSize({40, 20});
  words.tmp_num = create("number", &node).add<Label>();
  words.tmp_num->setText("1,000");
  float number = words.tmp_num->preferredWidth();
  // The parent is 200 wide, so its edges lie at -100 and 100. The 45 is the word's width of 40
  // plus a gap of 5.
  for (auto& [align, left, right] : {std::tuple(PriceWidgetText::Align::Left, -100.f, -100 + 45 + number),
                                     {PriceWidgetText::Align::Right, 100 - number - 45, 100.f}}) {
    words.align = align;
    words.Layout();
    EXPECT_NEAR(words.icontext->rect().anchoredPos().x - 20, left, 0.01f);
    EXPECT_NEAR(words.tmp_num->rect().anchoredPos().x + number / 2, right, 0.01f);
  }
}

}  // namespace
}  // namespace Kelvo
