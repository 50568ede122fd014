#include "KelvoBattleLib/messages/items/ItemMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

TEST(SellItems, SellsToSomebodyOrThrowsAway) {
  SellItems message;
  EXPECT_TRUE(message.throwAway());
  message.sellTo = "";
  EXPECT_TRUE(message.throwAway());
  message.sellTo = "inventory";
  EXPECT_FALSE(message.throwAway());
}

TEST(SellItems, BeginsWithEmptyLists) {
  // Bits for what is there: neither the device nor the buyer, but both lists. Key, index and two counts follow.
  std::vector<uint8_t> expected(1 + 4 * 4);
  expected[0] = 0b1100;
  EXPECT_EQ(toBytes(SellItems()), expected);
}

TEST(ExtractItem, AddsUpWhatWasGained) {
  ExtractItem::Result result;
  EXPECT_TRUE(result.addedMaterials.isNone());
  result.AddMaterial(5, 3);
  result.AddMaterial(6, 1);
  result.AddMaterial(5, 4);
  EXPECT_EQ(result.addedMaterials, (Dict<int, int>{{5, 7}, {6, 1}}));
}

}  // namespace
}  // namespace KelvoBattleLib
