/*
 * Checks how dialogs are read from lines and written again, how their display types are judged,
 * and how raw rows are reduced to one language and replaced by later ones with the same id.
 */
#include "KelvoBattleLib/tables/presentation/DialogTable.h"

#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

using enum LanguageType;

TEST(DialogTable, ReadsAStepFromEachLineWithText) {
  auto table = loadTable<DialogTable>(
      "meet,ui/a,,,,Balloon\n,ui/a,t,Ann,ui/b,,ko,en,,,2,door,ok,map,TRUE,,\"Voice/ann/a;\r\nVoice/ann/b;\"\n,ui/"
      "a,silent\n"
      ",,,,,RightTop,,hi\nquiet\ntip,,,,,RightTop_,,look\n",
      "meet\n,ui/a.png,t,Ann,ui/b.png,Left,ko,en,,,2,door,ok,map,TRUE,FALSE,Voice/ann/a;Voice/ann/b;\n"
      ",,,,,RightTop,,hi,,,0,,,,FALSE,FALSE,\nquiet\ntip\n,,,,,RightTop_,,look,,,0,,,,FALSE,FALSE,\n");
  auto& steps = table->Get("meet")->steps;
  // Only two of the four lines have a text; the first line and the one with the tag "silent" give
  // no step.
  ASSERT_EQ(steps.size(), 2);
  // The ';' at the end adds a third file with an empty name.
  EXPECT_EQ(steps[0]->voicefiles.size(), 3);
  EXPECT_TRUE(steps[0]->waitfor.isAbsent());  // not stored
  EXPECT_EQ(steps[0]->btn, "ok");
  EXPECT_TRUE(table->Get("quiet")->steps.isEmpty());
  EXPECT_TRUE(table->isRightTopDialog("tip"));
  for (auto other : {"meet", "quiet", "unknown"}) EXPECT_FALSE(table->isRightTopDialog(other));
  EXPECT_FALSE(table->shouldWait({"quiet"}));
  for (auto other : {"meet", "unknown"}) EXPECT_TRUE(table->shouldWait({"quiet", other}));
}

TEST(DialogTable, KeepsOneLanguageAndTheLastDialog) {
  DialogTable table;
  table.nation = English;
  // Gives two rows with the id "a". The second has two steps, the last of them with a Korean text
  // only.
  auto rows = readLines<DialogData>("a,,,,,,old,old\na,,,,,,ko,new,,,,door\n,,,,,,ko\n");
  for (auto& row : rows) table.SetFromRawData(*row);
  ASSERT_EQ(table.Count(), 1);
  auto& steps = table.Get("a")->steps;
  EXPECT_EQ(steps[0]->msg.GetMsg(English), "new");
  EXPECT_TRUE(steps[0]->msg.GetMsg(Korean).isAbsent());
  // Copying a row keeps this field, unlike storing it.
  EXPECT_EQ(steps[0]->waitfor, "door");
  // A step stays in the list even if its text is removed with the other languages.
  EXPECT_TRUE(steps[1]->msg.IsEmpty());
  // The raw row keeps all languages, since other tables need them.
  EXPECT_EQ(rows[1]->steps[0]->msg.GetMsg(Korean), "ko");
}

}  // namespace
}  // namespace KelvoBattleLib
