/*
 * Loads field guide rows from text and checks the indexes, the completion of entries and the
 * conversion of reward names. The rows mix normal, disabled and special entries, so that the
 * lookups have something to leave out.
 */
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

std::string shown(const List<FieldGuideTable::Position>& positions) {
  std::string text;
  for (auto [id, target] : positions) text += format("{0}.{1} ", id, target);
  return text;
}

TEST(FieldGuideTable, FindsEntriesByWeekAndTarget) {
  // The second text shows the rows with defaults filled in and null records dropped: bear has a
  // count of 0, so crow moves up behind wolf. The reward without a kind ends the list of row 2,
  // which also drops x after it.
  auto table = loadTable<FieldGuideTable>(
      "1,7,,,,,wolf,3,bear,0,,,crow,2\n2,7,,,,,crow,1,,,,,,,,,TRUE,gold,50,,HPPotion_01,2,,,1,,x,1\n3,8,,,,,wolf,1\n"
      "4,7,TRUE,,,,wolf,1\n5,7,TRUE,,TRUE\n6,7,,,TRUE,2,wolf,9\n7,7,,,TRUE,3\n8,7,,Acquisition,,,hppotion_01,5\n",
      "1,7,FALSE,Hunt,FALSE,0,wolf,3,crow,2,,,,,,\n"
      "2,7,FALSE,Hunt,FALSE,0,crow,1,,,,,,,,,TRUE,gold,50,FALSE,HPPotion_01,2\n"
      "3,8,FALSE,Hunt,FALSE,0,wolf,1,,,,,,,,\n4,7,TRUE,Hunt,FALSE,0,wolf,1,,,,,,,,\n"
      "5,7,TRUE,Hunt,TRUE,0,,,,,,,,,,\n6,7,FALSE,Hunt,TRUE,2,wolf,9,,,,,,,,\n7,7,FALSE,Hunt,TRUE,3,,,,,,,,,,\n"
      "8,7,FALSE,Acquisition,FALSE,0,hppotion_01,5,,,,,,,,\n");
  using enum FieldGuideType;
  EXPECT_EQ(table->get(Hunt).convertAll([](auto& row) { return row->id; }), (List{1, 2, 3}));
  EXPECT_EQ(table->getByWeek(Hunt, 7).convertAll([](auto& row) { return row->id; }), (List{1, 2}));
  // Rows 5, 6 and 7 are special rewards of week 7, but 5 is disabled and 6 comes before 7.
  EXPECT_EQ(table->getSpecialReward(Hunt, 7)->id, 6);
  EXPECT_FALSE(table->getSpecialReward(Hunt, 8));
  EXPECT_FALSE(table->getSpecialReward(Acquisition, 7));
  // The wolves of rows 4 and 6 are missing, since one row is disabled and the other a special
  // reward.
  EXPECT_EQ(shown(table->GetPositionIndices(Hunt, "wolf")), "1.0 3.0 ");
  EXPECT_EQ(shown(table->GetPositionIndices(Hunt, "crow")), "1.1 2.0 ");
  EXPECT_TRUE(table->GetPositionIndices(Hunt, "bear").isAbsent());
  EXPECT_TRUE(table->GetPositionIndices(MaxCount, "wolf").isAbsent());
  EXPECT_EQ(shown(table->GetPositionIndices(Acquisition, "hppotion_01")), "8.0 ");
  EXPECT_TRUE(table->Get(8)->thumbnails[0]->checkItemType(ItemType::HPPotion_01));

  auto& entry = *table->Get(1);
  EXPECT_TRUE(entry.IsCompleted({3, 2}));
  EXPECT_FALSE(entry.IsCompleted({3, 1}));
  EXPECT_FALSE(entry.IsCompleted({3}));  // the server may send fewer counts than there are targets
  EXPECT_TRUE(table->Get(7)->IsCompleted({}));
}

TEST(FieldGuideReward, ConvertsNamesOfPointsAndItems) {
  // Six cells of the entry and two for each of the five thumbnails come before the first reward.
  auto row = readLines<FieldGuideData>("1,,,,,,,,,,,,,,,,TRUE,crystal,1,TRUE,stars,1,,hppotion_01,1,,stars,1\n")[0];
  auto& rewards = row->rewards;
  LogLines log;
  EXPECT_EQ(rewards[0]->GetPointType(), RewardType::Crystal);
  EXPECT_EQ(rewards[0]->GetItemType(), ItemType::None);
  EXPECT_EQ(rewards[2]->GetItemType(), ItemType::HPPotion_01);
  EXPECT_EQ(rewards[2]->GetPointType(), RewardType::None);
  EXPECT_THAT(log.take(), ElementsAre());
  EXPECT_EQ(rewards[1]->GetPointType(), RewardType::None);
  // Starts as a real item to show that a failed conversion resets it to None.
  ItemType type = ItemType::HPPotion_01;
  EXPECT_FALSE(rewards[3]->TryGetItemType(type));
  EXPECT_EQ(type, ItemType::None);
  EXPECT_THAT(log.take(), ElementsAre("E stars is Not Exist Point RewardType!!!! FieldGuideTable Error!",
                                      "E stars is Not Exist Item type!!!! FieldGuideTable Error!"));
}

}  // namespace
}  // namespace KelvoBattleLib
