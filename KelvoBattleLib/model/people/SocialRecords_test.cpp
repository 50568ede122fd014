#include "KelvoBattleLib/model/people/SocialRecords.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

TEST(FriendSchema, IsStoredOnceForBoth) {
  const struct {
    uint64_t id1, id2;
    FriendType type, stored;
  } cases[] = {{9, 4, FriendType::Requesting, FriendType::Requested},
               {4, 9, FriendType::Requesting, FriendType::Requesting},
               {9, 4, FriendType::Friend, FriendType::Friend}};
  for (auto& c : cases) {
    FriendSchema schema(c.id1, c.id2, c.type);
    EXPECT_EQ(schema.teamId, 4u);
    EXPECT_EQ(schema.friendId, 9u);
    EXPECT_EQ(schema.type, c.stored);
    EXPECT_EQ(schema.QueryWhere(), FriendSchema::BuildUniqueWhere(c.id1, c.id2));
  }
  EXPECT_EQ(FriendSchema::BuildUniqueWhere(9, 4), R"("teamId" = 4 AND "friend" = 9)");
  EXPECT_EQ(FriendSchema::BuildAllWhere(4), R"("teamId" = 4 OR "friend" = 4)");
}

TEST(BlockUserInfo, KeepsTheFirstName) {
  auto block = [](uint64_t id, Text name) {
    auto schema = make<BlockUserSchema>();
    schema->blockId = id;
    schema->blockName = name;
    return schema;
  };
  BlockUserInfo info({block(5, "Ann"), block(6, "Ben"), block(5, "Anna")});
  EXPECT_EQ(info.blockList[5], "Anna");
  info.Add(5, "Eve");
  EXPECT_EQ(info.blockList[5], "Anna");
  EXPECT_TRUE(info.isBlock(6) && info.Remove(6));
  EXPECT_FALSE(info.isBlock(6) || info.Remove(6));
  EXPECT_EQ(info.Count(), 1);
}

TEST(LicenseInfo, CountsPreferencesUpToAnEmptyOne) {
  TeamTable team;
  const std::pair<std::array<uint8_t, 5>, int> cases[] = {{{4, 9, 0, 3, 0}, 2}, {{1, 2, 3, 4, 5}, 5}, {{}, 0}};
  for (auto& [prefs, count] : cases) {
    std::tie(team.pref0, team.pref1, team.pref2, team.pref3, team.pref4) = std::tuple_cat(prefs);
    LicenseInfo license(team);
    EXPECT_EQ(license.prefs.size(), 5);
    EXPECT_EQ(license.getPrefsCount(), count);
  }
}

TEST(DatingSchema, LastsUntilItExpires) {
  FixedClock clock;
  DatingSchema dating(1);
  dating.expiration = TimeUtil::GetCurrentUSec() + 1;
  EXPECT_TRUE(dating.IsInCooltime());
  clock.pass(1);
  EXPECT_FALSE(dating.IsInCooltime());
}

}  // namespace
}  // namespace KelvoBattleLib
