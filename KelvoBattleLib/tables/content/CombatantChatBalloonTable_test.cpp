/*
 * Checks how chat lines are loaded, reduced to one language and picked at random. The tests of
 * loading use whole tables, while the last one works on a single row and compares two generators
 * with the same seed to count the random numbers drawn.
 */
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"

#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

using enum LanguageType;

TEST(CombatantChatBalloonTable, LoadsRows) {
  // A message takes four cells, one for each language. The wolf's first message is blank, so the
  // second moves to its place. The bear has an interval of 0, and a die chance of 1 but no line to
  // say.
  auto table = loadTable<CombatantChatBalloonTable>(
      "wolf,5,100%,,,,,,wuff,howl\nbear,0,30%,1,grr\nmouse\n",
      "wolf,5,100%,0%,wuff,howl,,,,,,,,,,,,,,\nbear,0,30%,1,grr,,,,,,,,,,,,,,,\nmouse,0,0%,0%,,,,,,,,,,,,,,,,\n");
  EXPECT_TRUE(table->Get("wolf")->hasIdleProperty());
  EXPECT_FALSE(table->Get("bear")->hasIdleProperty());
  EXPECT_FALSE(table->Get("bear")->hasDieProperty());
  EXPECT_TRUE(table->Get("mouse")->idleMsgs.isEmpty());
}

TEST(CombatantChatBalloonTable, KeepsOneLanguageAndTheLastRow) {
  CombatantChatBalloonTable table;
  table.nation = English;
  // The second row replaces the first. Its "grr" is in the Korean cell, so the English table has
  // no line for dying.
  for (auto& row : readLines<CombatantChatData>("wolf,5,1,1,old,old\nwolf,5,1,1,wuff,howl,,,,,,,grr\n"))
    table.SetFromRawData(*row);
  ASSERT_EQ(table.Count(), 1);
  auto& message = *table.Get("wolf")->idleMsgs[0];
  EXPECT_EQ(message.GetMsg(English), "howl");
  EXPECT_TRUE(message.GetMsg(Korean).isAbsent());
  EXPECT_EQ(message.GetMsg(Spanish), "");
  EXPECT_FALSE(table.Get("wolf")->hasDieProperty());
}

TEST(CombatantChatBalloonTable, FallsBackToEnglishForLanguagesWithoutLines) {
  auto row = readLines<CombatantChatData>("wolf,5,100%,0%,wuff,howl\n")[0];
  // Storing and picking both map the language, so Spanish finds the English text that was kept for
  // it.
  for (auto [nation, line] : {std::pair(Spanish, "howl"), {Portuguese, "howl"}, {Korean, "wuff"}}) {
    CombatantChatBalloonTable table;
    table.nation = nation;
    table.SetFromRawData(*row);
    MersenneTwister random(1);
    EXPECT_EQ(table.Get("wolf")->pickIdleMsg(random, nation), line) << int(nation);
  }
}

TEST(CombatantChatData, DrawsTheChanceBeforePickingALine) {
  auto row = readLines<CombatantChatData>("wolf,5,100%,0%,,a,,,,b,,,,c\n")[0];
  MersenneTwister random(1), same(1);
  for (int i = 0; i < 10; ++i) {
    // Repeats the draws of `pickIdleMsg`: one for the chance, then one for the choice between "a"
    // and "b".
    same.NextFloat();
    EXPECT_EQ(row->pickIdleMsg(random, English), same.Next(2) == 0 ? "a" : "b");
  }
  EXPECT_EQ(row->pickDieMsg(random, English), "");  // draws one random number, although the chance is 0
  row->idleMsgs.clear();
  EXPECT_EQ(row->pickIdleMsg(random, English), "");  // draws one, although there are no lines
  // Catches up with the two picks above. The absent list below draws nothing, so both generators
  // must then agree.
  same.NextFloat(), same.NextFloat();
  row->idleMsgs = nullptr;
  EXPECT_EQ(row->pickIdleMsg(random, English), "");
  EXPECT_EQ(random.Next(), same.Next());
}

}  // namespace
}  // namespace KelvoBattleLib
