/*
 * Checks how numbers, percentages, formats and experience end up as text on a label and as the
 * value of a gauge. The fixture makes one label for each test and reads its text back, so a setter
 * is judged by what it leaves there, while functions that return a string are compared directly.
 * The experience test puts its own level tables into use through Data before it calls SetExp(),
 * and takes them out again at the end.
 */
#include "Kelvo/ui/GUIHelperText.h"

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/controls/Progress.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/WithComma.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {
namespace {

using namespace GUIHelper;

struct GUIHelperTextTest : KelvoTest {
  // GoogleTest builds a new fixture for each test, so no text is left over from another test.
  Label& label = create("label").add<Label>();
  std::string text() const { return label.text().str(); }
};

TEST_F(GUIHelperTextTest, FormatsNumbers) {
  struct Case {
    std::string text, expected;
  };
  // Runs a setter and copies the label's text at once. The entries of a braced list are evaluated
  // in order, so they can share one label without spoiling each other's result.
  auto shown = [&](auto set) {
    set();
    return text();
  };
  // Decimals are cut in some places and rounded in others: setRate() turns 3.9 and 10.2 into 3 and
  // 10, and buildFloat() with commas turns -1234.9 into -1,234, but 1234.567 to one place becomes
  // 1234.6. The overload with colours writes no spaces, and adds its tags for 3 of 10 but not for
  // 10 of 10. INT64_MIN is included because its positive counterpart doesn't fit into an int64_t.
  const Case cases[] = {
      {WithComma::Convert(0), "0"},
      {WithComma::Convert(999), "999"},
      {WithComma::Convert(1005), "1,005"},
      {WithComma::Convert(-1050), "-1,050"},
      {WithComma::Convert(INT64_MIN), "-9,223,372,036,854,775,808"},
      {WithComma::ConvertWithPrefix({}, 2500, " G"), "2,500 G"},
      {WithComma::Range(1, 5, true), "1 - 5"},
      {buildInt(0, true) + buildInt(0, false), "00"},
      {buildInt(-1234567, true), "-1,234,567"},
      {buildInt(-1234567, false), "-1234567"},
      {buildCount(0), ""},
      {buildCount(1500), "x1,500"},
      {getStrengthenString(7), "+7"},
      {getTierString(3), "<sprite=5>"},
      {shown([&] { setLevel(label, 1200); }), "Lv.1200"},
      {shown([&] { setRange(label, 1000, 2000); }), "1,000-2,000"},
      {shown([&] { setRate(label, 1200, 5000); }), "1,200 / 5,000"},
      {shown([&] { setRate(label, 3, 10, false); }), "3/10"},
      {shown([&] { setRate(label, 3.9f, 10.2f); }), "3 / 10"},
      {shown([&] { setRate(label, 10, 10, "ff0000", "ffffff"); }), "10/10"},
      {shown([&] { setRate(label, 3, 10, "ff0000", "ffffff"); }), "<color=#ff0000>3</color><color=#ffffff>/10</color>"},
      {buildFloat(1234.567f, 1, false), "1234.6"},
      {buildFloat(2, 3, false), "2.000"},
      {buildFloat(-1234.9f, 2, true), "-1,234"},
      {buildPercent(0.5f, 0), "50%"},
      {buildPercent(0.125f, 0), "12%"},  // half to even
      {buildPercent(0.125f, 1), "12.5%"},
      {buildPercent(0.12345f, 2), "12.4%"},  // rounded twice, to 12.35 and then to one decimal
      {buildPercent(1.2f, 0), "120%"},
      {buildPercent(2.4f, 5), "240%"},
      {buildPercent(1.2f, 0, true), "100%"},
      {shown([&] { setPercent2(label, 0.12345f, 2); }), "12.35%"},
      {shown([&] { setPercent2(label, 1.5f, 2); }), "100%"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
  setRate(nullptr, 3, 10);  // a null label is ignored
}

TEST_F(GUIHelperTextTest, FillsTheFormatOfALabelOrShowsTheBareValues) {
  // The label has no LabelLocalFormat yet, so the values are just joined with a space.
  setFormat(label, {3, "swords"});
  EXPECT_EQ(text(), "3 swords");
  setFormat2(label, "{0} left", 5);
  EXPECT_EQ(text(), "5 left");

  auto& own = label.node().add<LabelLocalFormat>();
  own.category = "formatstr";
  own.stringkey = "{0} of them";
  setFormat(label, {3});
  // The expected text comes from LocalStringMgr as well, so the test doesn't depend on the wording
  // stored for this key.
  EXPECT_EQ(text(), LocalStringMgr::getFormat("formatstr", "{0} of them", {3}).str());
  // textSetByCode is still false here, so the refresh must bring back the keyed format with the
  // earlier value 3.
  own.setString("by code");
  own.refreshUI();
  EXPECT_EQ(text(), LocalStringMgr::getFormat("formatstr", "{0} of them", {3}).str());

  auto& fixed = create("fixed").add<Label>();
  auto& keyed = fixed.node().add<LabelLocalFormat>();
  keyed.category = "formatstr";
  keyed.stringkey = "close";
  keyed.refreshUI();
  EXPECT_EQ(fixed.text(), LocalStringMgr::getString("formatstr", "close"));
  // With the flag set, a refresh must keep the text from setString() instead of looking up the key
  // again.
  keyed.textSetByCode = true;
  keyed.setString("by code");
  keyed.refreshUI();
  EXPECT_EQ(fixed.text(), "by code");
}

TEST_F(GUIHelperTextTest, RemovesATagEverywhere) {
  Text text = "<b>a</b> and <b>b</b>\n";
  // "<b>" and "</b>" count as different tags, so the first call removes both "<b>" and leaves the
  // closing ones to the second call.
  EXPECT_TRUE(RemoveTag(text));
  EXPECT_EQ(text, "a</b> and b</b>\n");
  EXPECT_TRUE(RemoveTagAndCRLF(text));
  EXPECT_EQ(text, "a and b");
  // None of these has a tag: in the second, the ">" comes before the "<". The line break in "a\n"
  // must therefore stay.
  for (auto* without : {"a\n", "a > b < c", ""}) {
    text = without;
    EXPECT_FALSE(RemoveTagAndCRLF(text));
    EXPECT_EQ(text, without);
  }
}

TEST_F(GUIHelperTextTest, ProgressUpdatesItsLabelAndGauge) {
  auto& progress = create("progress").add<Progress>();
  progress.Set(1, 2);  // without a label or gauge
  progress.tmp_label = label;
  progress.gauge = create("gauge").add<Slider>();
  auto shown = [&] { return text() + " " + toText(progress.gauge->value()); };
  progress.Set(1, 4);
  EXPECT_EQ(shown(), "1 / 4 0.25");
  // A maximum of 0 must give an empty gauge, not a division by zero.
  progress.Set(5, 0);
  EXPECT_EQ(shown(), "5 / 0 0");
  // 3 of 2 would be 150%, but label and gauge both stop at the full value.
  progress.SetPercent(3, 2);
  EXPECT_EQ(shown(), "100% 1");
}

TEST_F(GUIHelperTextTest, ShowsMaxAtTheLastLevelExceptForMonsters) {
  auto levels = make<LevelTable>();
  for (auto* id : {"hero", "monsterV2"}) {
    auto data = make<LevelData>();
    data->id = id;
    for (int64_t exp : {1000, 2000}) {
      auto line = make<ExpLine>();
      // All ten grades get the same experience, so the grade passed to SetExp() doesn't affect the
      // expected numbers.
      for (int grade = 0; grade < 10; ++grade) line->exps.add(exp);
      data->expLines.add(line);
    }
    levels->Add(data);
  }
  auto set = make<DataSet>();
  set->tables[DataSet::positionOf("LevelTable")] = levels;
  set->tables[DataSet::positionOf("GameParameters")] = make<GameParameters>();
  Data::use(set);
  auto& gauge = create("gauge").add<Slider>();
  auto shown = [&](const char* type, int64_t exp) {
    SetExp(type, GradeType::C, exp, label, gauge);
    return text() + " " + toText(gauge.value());
  };
  // Level 1 takes 1,000 and level 2, the last, takes 2,000. A total of 1,500 leaves 500 within
  // level 2: the hero already shows "MAX", while the monster shows 500 of 2,000 and needs the full
  // 3,000 for "MAX".
  EXPECT_EQ(shown("hero", 500), "500 / 1,000 0.5");
  EXPECT_EQ(shown("hero", 1500), "MAX 1");
  EXPECT_EQ(shown("monsterV2", 1500), "500 / 2,000 0.25");
  EXPECT_EQ(shown("monsterV2", 3000), "MAX 1");
  // With the level given, 250 counts as experience within level 1; at level 2 the amount no longer
  // matters.
  SetExp("hero", GradeType::C, 1, 250, label, gauge);
  EXPECT_EQ(text(), "250 / 1,000");
  SetExp("hero", GradeType::C, 2, 250, label, gauge);
  EXPECT_EQ(text(), "MAX");
  // Data is reached statically, so the set would otherwise stay in use for later tests. Failed
  // EXPECT checks don't end the test, so this line is still reached after one.
  Data::use(nullptr);
}

}  // namespace
}  // namespace Kelvo
