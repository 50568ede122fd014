/*
 * Tests that a sale in the exchange can hold either a single item or a stack of materials.
 */
#include "KelvoBattleLib/model/StoreRecords.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace KelvoBattleLib {
namespace {

TEST(ExchangeSchema, SellsAnItemOrAStack) {
  ItemSchema item(5, 1);
  item.type = 9;
  item.strengthen = 3;
  item.option3 = 8;
  ExchangeSchema sale;
  sale.SetItem(item);
  auto sold = sale.GetBelong(2);
  EXPECT_EQ(sold->ID(), 5u);
  EXPECT_EQ(sale.GetItem(2)->option3, 8);
  EXPECT_EQ(sale.GetItem(2)->strengthen, 3);

  sale.SetMaterial(4, 7);
  EXPECT_TRUE(sale.GetBelong(2)->isStackable());
  EXPECT_EQ(sale.GetMaterial(2)->num, 7);
  sale.price = 100;
  // 100 for a stack of 7 is 14.28 each, rounded down to 14.
  EXPECT_EQ(sale.unitPrice(), 14);
  sale.count = 0;
  // A count of 0 mustn't cause a division by zero.
  EXPECT_EQ(sale.unitPrice(), 100);
}

}  // namespace
}  // namespace KelvoBattleLib
