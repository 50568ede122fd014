/*
 * Follows cooldowns in two fields while a fixed clock advances, checking replacement, expiry and
 * the removal of fields without entries.
 */
#include "KelvoBattleLib/model/progress/HarvestInfo.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

TEST(HarvestInfo, KeepsCooldownsPerField) {
  FixedClock clock;
  HarvestInfo info;
  info.AddCooltime("meadow", 1, 10);
  info.AddCooltime("meadow", 2, 20);
  // Replaces the 10 seconds of resource 1 and puts it behind resource 2.
  info.AddCooltime("meadow", 1, 30);
  info.AddCooltime("mine", 3, 10);
  EXPECT_EQ(info.GetCooltimes("meadow").convertAll(&HarvestCooltime::npcUid), (List<uint64_t>{2, 1}));
  EXPECT_TRUE(info.GetCooltimes("lake").isAbsent());
  EXPECT_EQ(info.cooltimes.size(), 2);

  // Resource 2 ends exactly now, 3 ended earlier, and 1 has 10 seconds left.
  clock.pass(20);
  EXPECT_FALSE(info.IsInCooltime("meadow", 2));
  EXPECT_TRUE(info.IsInCooltime("meadow", 1));
  EXPECT_FALSE(info.IsInCooltime("mine", 3));
  // The query for the mine has removed that field along with its last entry.
  EXPECT_EQ(info.cooltimes.size(), 1);
  EXPECT_FALSE(info.IsEmpty());
  clock.pass(10);
  EXPECT_TRUE(info.IsEmpty());
  EXPECT_EQ(info.cooltimes.size(), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
