/*
 * Checks the small presentation tables with short texts: which lines become rows, which defaults
 * fill empty cells, and how the rows are written again. The facial animations are also indexed
 * from rows added by hand, to cover the error that loading from text doesn't reach.
 */
#include "KelvoBattleLib/tables/presentation/FacialAniTable.h"
#include "KelvoBattleLib/tables/presentation/HelpTables.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/presentation/SoundTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

TEST(FacialAniTable, FindsFacesByGroupAndName) {
  auto table = loadTable<FacialAniTable>("hero,blink,Face/a,0.5\norc,blink\nhero,smile\n,blink\n",
                                         "hero,blink,Face/a.png,0.5,,,,\norc,blink,,,,,,\nhero,smile,,,,,,\n");
  auto hero = table->FindGroup("hero");
  EXPECT_EQ(hero->size(), 2);
  // The id of a row joins its group and name with a dot.
  EXPECT_EQ((*hero)["blink"], table->Get("hero.blink"));
  EXPECT_FALSE(table->FindGroup("elf"));

  LogLines log;
  table = make<FacialAniTable>();
  // The row "hero" has no name, so it is logged once and only "smile" gets into the group.
  for (auto& row : readLines<FacialAni>("hero\nhero,smile\n")) table->Add(row);
  table->OnPostLoadData(true);
  EXPECT_EQ(log.take().size(), 1);
  EXPECT_EQ(table->FindGroup("hero")->size(), 1);
}

TEST(ImgTables, FindImages) {
  // The line without an id gives no row.
  auto images = loadTable<ImgTable>("Fire,ui/fire\n,ui/none\n", "Fire,ui/fire.png\n");
  EXPECT_EQ(images->getAttrImg(AttributeType::Fire).path(), "ui/fire.png");
  EXPECT_TRUE(images->getAttrImg(AttributeType::Ice).isAbsent());

  // A group without a type ends its line, so "ui/3" and "ui/4" give no item, and the "gold" after
  // "ui/x" is never reached. The item on the second line counts although it has no image.
  auto boxes = loadTable<ImgRewardBoxTable>("a,ui/1,gold,TRUE,ui/2,gem,,ui/3\n,,item\n,ui/4\n,ui/x,,,ui/y,gold\n,",
                                            "a,ui/1.png,gold,TRUE,ui/2.png,gem,FALSE,,item,FALSE\n");
  auto box = boxes->Get("a");
  EXPECT_EQ(box->items.size(), 3);
  EXPECT_TRUE(box->IsOpend(0));
  // Index 1 has an empty cell for its state; -1 and 3 are outside the list.
  for (int closed : {-1, 1, 3}) EXPECT_FALSE(box->IsOpend(closed));
}

TEST(PresentationTables, LoadRows) {
  // The category of "hit" is empty and becomes Sfx.
  loadTable<SoundTable>("hit,,Sound/hit,0.5,1,TRUE,3\n,Bgm\nsong,Bgm\n",
                        "hit,Sfx,Sound/hit.wav,0.5,1,TRUE,3\nsong,Bgm,,0,0,FALSE,0\n");
  auto voices = loadTable<VoiceClipVolumeTable>("hello,2\n,3\n", "hello,2\n,3\n");
  // A line without an id is a row here, found by the empty text.
  EXPECT_EQ(voices->Get("")->clipVolume, 3);
  auto help = loadTable<DieHelpInfoTable>("WorldBoss,ui/a,ui/b\nNone,ui/c\n,ui/d\n", "WorldBoss,ui/a.png,ui/b.png\n");
  EXPECT_EQ(help->Get(DieHelpInfoType::WorldBoss)->iconimg.path(), "ui/b.png");
  // An id of 0 or an empty one drops the line, but a negative id is kept.
  loadTable<ServerOrderTable>("7,2\n0,1\n,1\n-1,5\n", "7,2\n-1,5\n");
}

}  // namespace
}  // namespace KelvoBattleLib
