/*
 * Loads small CSV texts into the emotion, nation and family tables and checks the lookups on the
 * result. The second text given to loadTable is the normalized form, in which paths have gained
 * .png and dropped rows are gone.
 */
#include "KelvoBattleLib/tables/content/SocialTables.h"

#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(EmotionTable, SeparatesAnimationsFromEmoticons) {
  // The 5, 6 and 7 of the animation are ignored, so its frame time stays 1. The empty entry in the
  // image list and the row without an id are dropped.
  auto table = loadTable<EmotionTable>("wave,ui/wave,,Wave,5,6,7\ncry,,Emoticon,ui/c1;;ui/c2;ui/c3,,20,10\n,,,x\n",
                                       "wave,ui/wave.png,Ani,Wave,,,\ncry,,Emoticon,ui/c1.png;ui/c2.png;ui/c3.png,0,20,"
                                       "10\n");
  ASSERT_EQ(table->anis().size(), 1);
  ASSERT_EQ(table->emoticons().size(), 1);
  EXPECT_EQ(table->anis()[0]->timePerFrame, 1);
  EXPECT_EQ(table->emoticons()[0]->path.size(), 3);
}

TEST(NationTable, FindsTheNationOfAServer) {
  auto table =
      loadTable<NationTable>("Korean,ui/k,kr,1;2\nNone,,x\nThai,,kr\n,,y\n", "Korean,ui/k.png,kr,1;2\nThai,,kr,\n");
  // Server 3 isn't in 1;2, so the search goes on to Thai, whose empty list fits all servers.
  EXPECT_EQ(table->FindNationality("kr", 2), Nationality::Korean);
  EXPECT_EQ(table->FindNationality("kr", 3), Nationality::Thai);
  EXPECT_EQ(table->FindNationality("KR", 3), Nationality::None);
  EXPECT_EQ(table->GetNations(), (List{Nationality::Korean, Nationality::Thai}));
}

TEST(FamilyTable, KeepsLinesWithoutAnId) {
  // A line without an id stays as id 0, and the filled ability pair of row 5 moves to the front
  // when written.
  auto table = loadTable<FamilyTable>("5,ui/ring,,,MaxHp,10%\n,,\n6,,MaxHp,5,MaxMp\n",
                                      "5,ui/ring.png,MaxHp,10%,,\n0,,,,,\n6,,MaxHp,5,MaxMp,0\n");
  EXPECT_EQ(table->GetSkills().size(), 3);
  auto info = table->Get(6)->GetRequireInfo();
  EXPECT_EQ(info.units.size(), 2);
  EXPECT_EQ(info.abilityType, MonsterAbilityType::MaxMp);
  info = table->Get(0)->GetRequireInfo();
  EXPECT_TRUE(info.units.isEmpty() && !info.units.isAbsent());
  EXPECT_EQ(int(info.abilityType), 0);
}

TEST(FamilyTreeTable, FindsTheFirstRowOfARelation) {
  auto table = loadTable<FamilyTreeTable>("son,2\n,3\nheir,2\n", "son,2\n,3\nheir,2\n");
  // Both son and heir have relation 2; the earlier row wins.
  EXPECT_EQ(table->GetByRelation(2)->id, "son");
  EXPECT_EQ(table->GetByRelation(3)->id, "");
  EXPECT_FALSE(table->GetByRelation(4));
  EXPECT_TRUE(table->IsParentOf(2, 2));
  EXPECT_FALSE(table->IsParentOf(2, 3));
}

}  // namespace
}  // namespace KelvoBattleLib
