/*
 * Checks the floating texts from creation to their return to the pool: digits, movement, icons,
 * spacing and reuse. The fixture gives one emitter the plain curves and prepares the pool. The
 * tests then add texts, advance the time with frame(), and inspect the entries below hudTextRoot,
 * which lists the newest first.
 */
#include "Kelvo/battle/hud/HUDText.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Overlap.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/battle/hud/HudTextEntryPool.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

struct HUDTextTest : HudTest {
  HUDTextTest() {
    HUDText::plain(emitter.node());
    // Removes the fixed height, so that positions come only from the start offsets and the curves.
    emitter.offsetY = 0;
    // Must follow plain(), because the lifetime is taken from its curves.
    emitter.init();
    pool.OnBattleStageInit(&field);
  }
  // Gives each digit its own sprite, by which numbers() can tell them apart. Critical hits use the
  // same sprites, so both kinds can be read.
  void withDigits() {
    for (int i = 0; i < 10; ++i) {
      digits.add(make<Sprite>(make<Texture>(1, 1)));
      HUDTextEntry::digitSprites.add(digits[i]);
    }
    HUDTextEntry::digitSpritesCritical = HUDTextEntry::digitSprites;
  }
  std::string numbers() const {
    std::string all;
    // The pictures are stored with the units last, so the active ones read like the written
    // number.
    for (auto& entry : ui->hudTextRoot->getBelow<HUDTextEntry>(false))
      for (auto& number : entry->numbers)
        if (number->node().active()) all += std::to_string(digits.indexOf(number->sprite()));
    return all;
  }
  FieldData field;
  HudTextEntryPool& pool = module<HudTextEntryPool>();
  HUDText& emitter = create("emitter", &canvas.node()).add<HUDText>();
  List<Ref<Sprite>> digits = empty;
};

// The expected x is 14.5 * (digits - 1): 43.5 for four digits and 101.5 for eight. The value 1e9
// has ten digits, of which the lowest eight are drawn.
TEST_F(HUDTextTest, DrawsNumbersFromTheirDigits) {
  withDigits();
  struct {
    float value;
    const char* digits;
    float x;
  } cases[] = {
      {1234, "1234", 43.5f}, {1233.6f, "1234", 43.5f}, {0, "0", -14.5f}, {7, "7", 0}, {1e9f, "00000000", 101.5f}};
  for (auto& [value, expected, x] : cases) {
    emitter.Add({}, AttributeType::None, value, {}, true, 0);
    EXPECT_EQ(numbers(), expected);
    auto entry = ui->hudTextRoot->getBelow<HUDTextEntry>(false).at(0);
    EXPECT_FLOAT_EQ(entry->numRoot->pos().x, x) << value;
    // Leaves only the next number for at(0) to find.
    emitter.Clear();
  }
}

TEST_F(HUDTextTest, TextsRiseAndDisappear) {
  emitter.Add("critical", 0, {});
  emitter.Add({{"stunned", {}}, {"slower", {1, 0, 0}}}, 0.5f);
  emitter.Add({}, AttributeType::Fire, 42, {}, false, 0);  // without sprites for the digits
  EXPECT_EQ(risen(), "42, stunned,slower, critical, ");
  auto entries = ui->hudTextRoot->getBelow<HUDTextEntry>(false);
  // The word was added first and is therefore the last entry.
  auto &word = *entries[2], &state = *entries[1];
  EXPECT_GT(state.texts[1]->node().pos().y, state.texts[0]->node().pos().y);
  for (int i = 0; i < 4; ++i) frame(0.1f);
  // After 0.4 seconds at 70 per second, the word has risen by 28.
  EXPECT_NEAR(word.root->pos().y - word.yOffsetStart, 28, 0.1f);
  EXPECT_EQ(state.root->pos().y, state.yOffsetStart);  // stays in place for a moment
  EXPECT_GT(word.yOffsetStart, 20);                    // above the number
  // At 1.1 seconds, the texts without delay are past their end of 1 second. The delayed one lasts
  // until 1.5 and is gone at 1.6.
  for (int i = 0; i < 7; ++i) frame(0.1f);
  EXPECT_EQ(risen(), "stunned,slower, ");
  for (int i = 0; i < 5; ++i) frame(0.1f);
  EXPECT_EQ(risen(), "");
  EXPECT_FALSE(emitter.isVisible());

  emitter.Add("gone", 0, {});
  emitter.node().setActive(false);
  emitter.Add("unheard", 0, {});
  EXPECT_EQ(risen(), "");
  // The disabled emitter still holds the first text, while the second was never created.
  EXPECT_TRUE(emitter.isVisible());
}

TEST_F(HUDTextTest, DamageByMagicShowsItsElement) {
  WithTables tables;
  // Both types have an image, so a missing icon can only come from the check for magic.
  tables.put<ImgTable>("Fire,ui/fire\nPhysical,ui/sword\n");
  for (auto type : {AttributeType::Fire, AttributeType::Physical}) {
    emitter.Add({}, type, 42, {}, false, 0);
    auto entry = ui->hudTextRoot->getBelow<HUDTextEntry>(false).at(0);
    EXPECT_EQ(entry->attr->node().active(), type == AttributeType::Fire);
    emitter.Clear();
  }
}

// Three critical hits at once, each with a word and a number. Numbers without a gap would read as one.
TEST_F(HUDTextTest, TextsOfAMeleeStayApart) {
  // Less than the 12 that the emitter keeps, so that small deviations don't fail the test.
  constexpr float gap = 8;
  auto withGap = [](const Box& text) { return Box(text.x - gap, text.y, text.width + 2 * gap, text.height); };
  for (int i = 0; i < 3; ++i) {
    emitter.Add("critical", 0, {});
    emitter.Add({}, AttributeType::Fire, 157, {}, true, 0);
  }
  auto entries = ui->hudTextRoot->getBelow<HUDTextEntry>(false);
  ASSERT_EQ(entries.size(), 6);
  // Repeated over several frames, since the texts must also remain apart while they rise.
  for (int i = 0; i < 5; ++i) {
    for (size_t one = 0; one < 6; ++one)
      for (size_t other = 0; other < one; ++other)
        EXPECT_FALSE(overlap(withGap(entries[one]->area()), entries[other]->area(), 3)) << one << " and " << other;
    frame(0.1f);
  }
}

TEST_F(HUDTextTest, DrawnTemplatesPlaceTextsByTheirCurves) {
  emitter.keepsApart = false;
  // A constant line gives 5 for any random number.
  emitter.xOffsetRandomCurve = Curve::line(0, 5, 1, 5);
  for (int i = 0; i < 2; ++i) emitter.Add("critical", 0, {});
  for (auto& entry : ui->hudTextRoot->getBelow<HUDTextEntry>(false)) {
    EXPECT_FLOAT_EQ(entry->xOffsetStart, 5);
    // Without keepsApart, a word isn't lifted above numbers either.
    EXPECT_EQ(entry->yOffsetStart, 0);
  }
}

TEST_F(HUDTextTest, LeavesNothingBehindAfterAField) {
  auto play = [&] {
    pool.OnBattleStageInit(&field);
    auto& fighter = create("fighter", &canvas.node()).add<HUDText>();
    for (int i = 0; i < 15; ++i) fighter.Add("hit", 0, {});
    frame();
    // Destroying the emitter has to hand its texts back to the pool.
    destroy(fighter.node());  // while its texts are still visible
    frame();
    pool.OnBattleStageRelease(SceneType::Battle, &field);
    return ui->hudTextRoot->childCount();
  };
  // The first round sets the count of nodes; later rounds must not add to it.
  int after = play();
  for (int i = 0; i < 9; ++i) EXPECT_EQ(play(), after);

  // The next main screen gets new texts.
  destroy(*ui->hudTextRoot);
  // The emitter must work under the new root without another call of OnBattleStageInit().
  ui->hudTextRoot = create("texts", &canvas.node());
  emitter.Add("hit", 0, {});
  EXPECT_EQ(risen(), "hit, ");
}

}  // namespace
}  // namespace Kelvo
