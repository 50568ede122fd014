/*
 * Tests the size limit that AddEntities puts on its batch of snapshots, and what a zero uid in
 * RewardNotify does to the encoded size.
 */
#include "KelvoBattleLib/messages/world/BattleMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

TEST(AddEntities, LimitsTheTotalSizeOfSnapshots) {
  auto snapshot = [](int size) {
    std::vector<uint8_t> bytes(size);
    return make<EntitySnapshot>(Bytes(bytes.begin(), bytes.end()));
  };
  AddEntities message;
  EXPECT_TRUE(message.monSnapshots.isAbsent());
  EXPECT_TRUE(message.Add(snapshot(6000)));
  EXPECT_TRUE(message.Add(snapshot(1000)));
  // 6000 + 1000 bytes were accepted, so a single byte more is over the limit, and the refused
  // snapshot isn't kept.
  EXPECT_FALSE(message.Add(snapshot(1)));
  EXPECT_EQ(message.monSnapshots.size(), 2);
  message.Clear();
  EXPECT_TRUE(message.monSnapshots.isEmpty());
  // Fits only if the 7000 bytes from before Clear() no longer count.
  EXPECT_TRUE(message.Add(snapshot(7000)));
}

TEST(RewardNotify, OmitsUidsThatAreZero) {
  RewardNotify message;
  auto size = toBytes(message).size();
  message.partyMemberUid = 5;
  EXPECT_EQ(toBytes(message).size(), size + 8);
}

}  // namespace
}  // namespace KelvoBattleLib
