#include "KelvoBattleLib/messages/items/ItemMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

TEST(SellItems, ThrowsItemsAwayWithoutABuyer) {
  SellItems message;
  EXPECT_TRUE(message.throwAway());
  message.sellTo = "";
  EXPECT_TRUE(message.throwAway());
  message.sellTo = "inventory";
  EXPECT_FALSE(message.throwAway());
}

TEST(SellItems, StartsWithEmptyLists) {
  // The presence bits: no device and no buyer, but both lists. Then follow the key, the index and two counts.
  std::vector<uint8_t> expected(1 + 4 * 4);
  expected[0] = 0b1100;
  EXPECT_EQ(toBytes(SellItems()), expected);
}

TEST(ExtractItem, AddsUpMaterialsOfTheSameType) {
  ExtractItem::Result result;
  EXPECT_TRUE(result.addedMaterials.isAbsent());
  result.AddMaterial(5, 3);
  result.AddMaterial(6, 1);
  result.AddMaterial(5, 4);
  EXPECT_EQ(result.addedMaterials, (Dict<int, int>{{5, 7}, {6, 1}}));
}

}  // namespace
}  // namespace KelvoBattleLib
