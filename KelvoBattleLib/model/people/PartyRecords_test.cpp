/*
 * Checks how rates and positions are rounded, which differences count as a change, how flags share
 * a byte, and how a friend relation reads from either side.
 */
#include "KelvoBattleLib/model/people/PartyRecords.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {
namespace {

TEST(PartyMemberState, PacksRatesAndPositions) {
  PartyMemberState state;
  for (auto [rate, stored] : {std::pair(0.f, 0), {0.5f, 32768}, {1.f, 65535}}) {
    state.setHp(rate);
    EXPECT_EQ(state.hp, stored);
  }
  EXPECT_EQ(state.getHp(), 1);
  for (auto [pos, stored] : {std::pair(3.9f, 2), {-3.9f, -2}, {5.f, 4}, {6.f, 6}})
    EXPECT_EQ(PartyMemberState::FPos2IPos(pos), stored) << pos;
  // 7 becomes 6, the height 8 is dropped, and -9 becomes -8, since -4.5 is cut to -4 before it is
  // doubled.
  state.setPosition({7, 8, -9});
  EXPECT_TRUE(state.position().Equals({6, 0, -8}));
}

TEST(PartyMemberState, ChangedIgnoresTheOwner) {
  PartyMemberState one, other;
  other.teamId = 5;
  EXPECT_FALSE(one.changed(other));
  // Differs from the default of -1.
  other.channelNumber = 0;
  EXPECT_TRUE(one.changed(other));
}

TEST(FriendPartyMemberState, StoresItsFlagsSeparately) {
  FriendPartyMemberState state, before;
  state.flag = 4;
  EXPECT_TRUE(state.online() && !state.buff() && !state.debuff());
  // 4 | 2 gives 6; clearing 4 below leaves 2.
  state.setDebuff(true);
  EXPECT_EQ(state.flag, 6);
  state.setOnline(false);
  EXPECT_EQ(state.flag, 2);
  EXPECT_TRUE(state.changed(before));
}

TEST(FriendInfo, DescribesTheRelationFromThePlayersSide) {
  FriendSchema schema;
  schema.teamId = 4;
  schema.friendId = 9;
  schema.type = FriendType::Parent;
  // Character 4 is the row's teamId and gets the stored type as it is; 9 gets the reversed one.
  FriendInfo own(schema, 4), others(schema, 9);
  EXPECT_EQ(own.id, 9u);
  EXPECT_EQ(own.type, FriendType::Parent);
  const ITeamIdName& entry = others;  // the interface that lists of characters use
  EXPECT_EQ(entry.GetId(), 4u);
  EXPECT_EQ(entry.GetFriendType(), FriendType::Child);
}

}  // namespace
}  // namespace KelvoBattleLib
