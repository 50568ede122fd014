/*
 * Checks each shield type against a table of attributes and the expected results.
 */
#include "KelvoBattleLib/model/MonsterRecords.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

TEST(MonsterShield, AbsorbsItsKindOfDamage) {
  using enum AttributeType;
  // There is no column for ShieldType::All, which must absorb every attribute here, even None and
  // System.
  const struct {
    AttributeType attribute;
    bool physical, magic;
  } cases[] = {{None, false, false},
               {Fire, false, true},
               {Poison, false, true},
               {Physical, true, false},
               {System, false, false}};
  for (auto& c : cases) {
    auto absorbs = [&](ShieldType type) { return MonsterShield(type, 1).isDamagedBy(c.attribute); };
    EXPECT_TRUE(absorbs(ShieldType::All)) << nameOf(c.attribute);
    EXPECT_EQ(absorbs(ShieldType::Physical), c.physical) << nameOf(c.attribute);
    EXPECT_EQ(absorbs(ShieldType::Magic), c.magic) << nameOf(c.attribute);
    // 9 is no known shield type and must reach the default branch.
    EXPECT_FALSE(absorbs(ShieldType(9)));
  }
}

}  // namespace
}  // namespace KelvoBattleLib
