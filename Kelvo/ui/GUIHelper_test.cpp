/*
 * Checks the UI helpers for pictures, grids, fades, experience bars, nodes, colours and pages.
 * Tests that need a scene use a fixture with an image below a canvas, and move time on with
 * frame(), so that animations can be checked part of the way and after their end. The UIUtil tests
 * are plain calls without a fixture.
 */
#include "Kelvo/ui/GUIHelper.h"

#include <gmock/gmock.h>

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "Kelvo/ui/parts/SubImgHolder.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/UIUtil.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {
namespace {

struct GUIHelperTest : UiTest {
  Image& image = create("image", &canvas.node()).add<Image>();
};

TEST_F(GUIHelperTest, ShowsThePictureOfAPath) {
  TexturePath path("ui/sword.png"), second("ui/star.png");
  // The path has no sprite yet, so the call must fail and leave a message in the log.
  EXPECT_FALSE(GUIHelper::setSprite(image, path));
  EXPECT_THAT(log.take(), testing::Contains(testing::HasSubstr("Sprite is null : [TexturePath]")));
  auto sword = make<Sprite>(make<Texture>(100, 50)), star = make<Sprite>(make<Texture>(1, 1));
  path.sprite.set(sword);
  second.sprite.set(star);

  EXPECT_TRUE(GUIHelper::setSprite(image, path));
  EXPECT_EQ(image.sprite(), sword);
  auto& holder = SubImgHolder::DoCreate(image);
  holder.DoSetSprite(second);
  EXPECT_EQ(holder.childImg->sprite(), star);
  EXPECT_TRUE(GUIHelper::setSprite(image, path));
  // Setting the main picture must also hide the child picture that the holder showed over it.
  EXPECT_FALSE(holder.childImg->node().active());

  auto& place = create("place", &canvas.node()).add<Rect>();
  place.setSize({200, 200});
  for (bool inscribed : {true, false}) {
    // The 100x50 picture fits 2 times into the width of 200 and 4 times into the height. Inscribed
    // takes the smaller factor, so all of it stays inside; otherwise the larger one covers the
    // whole place. Only the scale changes, not the size.
    GUIHelper::setNativeSizeWithScale(image, inscribed, place);
    EXPECT_EQ(image.rect().size(), Vector2(100, 50));
    EXPECT_EQ(image.node().scale().x, inscribed ? 2 : 4);
  }
  // A path that names nothing clears the old picture as well as returning false.
  EXPECT_FALSE(GUIHelper::setSprite(image, TexturePath()));
  EXPECT_FALSE(image.sprite());
}

TEST_F(GUIHelperTest, ComputesRowsAndSizeOfAGrid) {
  auto& grid = create("grid", &canvas.node()).add<GridLayout>();
  auto counts = [&](int children) {
    auto [col, row] = GUIHelper::calcColRow(grid, children);
    return std::pair(col, row);
  };
  EXPECT_EQ(counts(6), std::pair(6, 1));
  grid.setLines(GridLines::Rows, 2);
  // The count that isn't fixed is the whole quotient plus one: 6 children in 2 rows give 6 / 2 + 1
  // = 4 columns, and both 6 and 7 in 3 columns give 3 rows.
  EXPECT_EQ(counts(6), std::pair(4, 2));
  grid.setLines(GridLines::Columns, 3);
  EXPECT_EQ(counts(6), std::pair(3, 3));
  EXPECT_EQ(counts(7), std::pair(3, 3));
  grid.setCell({100, 50});
  grid.setSpacing({10, 8});
  grid.setPadding({4, 6, 1, 2});
  // Two columns and one row: the width is 2 * 100 + 10 + 4 + 6 = 220, and the height is 50 + 1 + 2
  // = 53, as a single row has no spacing.
  GUIHelper::spanSize(grid, 2, 1);
  EXPECT_EQ(Rect::of(grid.node()).size(), Vector2(220, 53));
}

TEST_F(GUIHelperTest, FadesOut) {
  bool done = false;
  GUIHelper::setFadeOut(image, 1, [&] { done = true; });
  for (int i = 0; i < 5; ++i) frame();
  // The tolerance leaves room for about one frame's step, as five frames make up about half of the
  // fade.
  EXPECT_NEAR(image.colour.a, 0.5f, 0.11f);
  EXPECT_FALSE(done);
  for (int i = 0; i < 7; ++i) frame();
  EXPECT_EQ(image.colour.a, 0);
  EXPECT_TRUE(done);
}

TEST_F(GUIHelperTest, AnimatesGainedExperience) {
  auto curve = make<LevelData>();
  curve->id = "pet";
  for (int exp : {10, 10, 100}) {
    auto line = make<ExpLine>();
    line->exps.add(exp);
    curve->expLines.add(line);
  }
  auto table = make<LevelTable>();
  table->Add(curve);
  auto set = make<DataSet>();
  set->tables[DataSet::positionOf("LevelTable")] = table;
  Data::use(set);
  auto& slider = create("slider", &canvas.node()).add<Slider>();
  std::vector<int> levels;
  // The second number is the gain, not the new total: 5 + 65 = 70, less 10 and 10 for the first
  // two levels, leaves 50 of 100 in level 3. The bar starts at 5 of 10.
  SceneHelper::AddExp(slider, 5, 65, "pet", GradeType::C, [&](int level) { levels.push_back(level); }, 1);
  EXPECT_FLOAT_EQ(slider.value(), 0.5f);
  frame(0.5f);  // gains two levels in one frame
  frame(0.5f);
  frame(0.5f);
  // The callback gets only the level reached, so level 2 isn't reported, and the frame after the
  // end adds no further call.
  EXPECT_EQ(levels, std::vector{3});
  EXPECT_FLOAT_EQ(slider.value(), 0.5f);
  Data::use(nullptr);
}

TEST_F(GUIHelperTest, FindsCreatesAndDestroysNodes) {
  auto& top = create("Top", &canvas.node());
  auto& child = SceneHelper::createChild(top, "Leaf", {1, 2, 3});
  child.setActive(false);
  // The child is inactive and its name is spelled differently, yet findChild() finds it;
  // findTransform() doesn't with the same spelling.
  EXPECT_EQ(SceneHelper::findChild(top, "LEAF").get(), &child);
  EXPECT_FALSE(SceneHelper::findTransform(top, "LEAF"));
  EXPECT_EQ(SceneHelper::getPath(child, "/"), "canvas/Top/Leaf");
  EXPECT_EQ(SceneHelper::GetActiveChildCount(top), 0);
  std::vector<int> numbers{3, 4};
  SceneHelper::FillGridWithTemplate(top, numbers, image.node(),
                                    [](Node& made, int n) { made.name = std::to_string(n); });
  EXPECT_TRUE(top.findBelow("4"));
  top.setActive(false);
  // The children's own state counts, so the two copies are still counted although their parent is
  // inactive.
  EXPECT_EQ(SceneHelper::GetActiveChildCount(top), 2);
  SceneHelper::DestroyAllChilds(top);
  // Lets the destruction take effect before the children are counted.
  frame();
  EXPECT_EQ(top.childCount(), 0);

  auto &a = image.rect(), &b = Rect::of(top);
  SceneHelper::layoutAandB(a, b, 100, 50, 10);
  EXPECT_EQ(a.anchoredPos().x, -35);
  EXPECT_EQ(b.anchoredPos().x, 55);
}

TEST(UIUtilTest, ConvertsColoursToAndFromHex) {
  // 0.5 * 255 = 127.5 is cut to 127, which is 7F, and the alpha is dropped. In the other
  // direction, 33 is 51 / 255 = 0.2, and the alpha is passed separately.
  EXPECT_EQ(UIUtil::ColorToHex({1, 0.5f, 0, 0.2f}), "FF7F00");
  EXPECT_EQ(UIUtil::HexToColor("ff0033", 1), (Colour{1, 0, 0.2f, 1}));
  // Too short, with a "#", and with the right length but a space inside.
  for (auto* text : {"ff00", "#ff0000", "ff 000"}) EXPECT_THROW(UIUtil::HexToColor(text), Error);
}

TEST(UIUtilTest, FindsTheLastPage) {
  // Pages count from 0, so a full page of 5 is still page 0 and the sixth entry starts page 1. An
  // empty list also gives 0.
  for (auto [count, last] : {std::pair(0, 0), {5, 0}, {6, 1}, {10, 1}, {11, 2}})
    EXPECT_EQ(UIUtil::CalcTotalPage(count, 5), last) << count;
}

}  // namespace
}  // namespace Kelvo
