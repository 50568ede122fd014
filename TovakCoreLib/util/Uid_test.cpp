#include "TovakCoreLib/util/Uid.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>
#include <vector>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {
namespace {

const DateTime spring(2024, 3, 5, 6, 7, 8);

TEST(Uid, PacksSequenceTypeFlagsAndTime) {
  Uid::resetSeq();
  uint64_t id = Uid::genMon(EntityIdFlag::AI, spring);
  EXPECT_EQ(id, 0xA0CA'61C8'0480'0001);
  EXPECT_EQ(Uid::getTime(id), spring);
  EXPECT_EQ(Uid::getTime(id).kind(), DateKind::Local);

  struct {
    int32_t minBit, value;
  } parts[] = {{58, 40}, {54, 3}, {49, 5}, {44, 6}, {38, 7}, {32, 8}, {25, 2}, {23, 1}, {0, 1}};
  int32_t bit = 64;
  for (auto [minBit, value] : parts) {
    EXPECT_EQ(Uid::getMasked(id, bit, minBit), value) << minBit;
    EXPECT_EQ(bit, minBit);
  }
  EXPECT_EQ(Uid::genSpawn(EntityIdFlag::Boss | EntityIdFlag::AI), 0x8842'0000'0680'0002);
  EXPECT_EQ(Uid::genDynamicContentsId(ContentIdFlag::BattleState, spring), 0xA0CA'61C8'0300'0003);
}

TEST(Uid, ServerIndexAbove127OverlapsTheSeconds) {
  Uid::init(128);
  EXPECT_EQ(Uid::getTime(Uid::genUnique(spring)), spring.addSeconds(1));
  Uid::init(0);
}

TEST(Uid, SequenceStartsAgainBeforeItReachesTheType) {
  Uid::resetSeq();
  auto first = Uid::genUnique(spring);
  for (int i = 1; i < Uid::seqMax; ++i) Uid::genUnique(spring);
  EXPECT_EQ(Uid::genUnique(spring), first);
}

TEST(Uid, NpcIdsOnlyDependOnTheName) {
  // must match the hashes in stored data and other processes
  EXPECT_EQ(Uid::getDeterministicHashCode("", 5381), 371857150);
  EXPECT_EQ(Uid::getDeterministicHashCode("abc", 5381), 1099313834);

  Uid::resetSeq();
  EXPECT_EQ(Uid::genNpc("Banker"), 0x8842'0000'8095'5BFD);
  uint64_t negative = Uid::genNpc("Blacksmith");
  EXPECT_EQ(negative, 0xFFFF'FFFF'FF80'19EC);
  EXPECT_THROW(Uid::getTime(negative), Error);
  EXPECT_THROW(Uid::genNpc(nullptr), Error);
  EXPECT_EQ(Uid::genUnique() & (Uid::seqMax - 1), 1u);  // the NPC ids haven't used the counter
}

TEST(Uid, RecognizesBossesAndAiUnits) {
  auto boss = Uid::genSpawn(EntityIdFlag::Boss);
  EXPECT_TRUE(Uid::isBoss(boss));
  EXPECT_FALSE(Uid::isAI(boss));
  EXPECT_TRUE(Uid::isBoss(Uid::genDynamicContentsId(ContentIdFlag::BattleState)));
  Uid::init(3);
  EXPECT_FALSE(Uid::isBoss(Uid::genUnique()) || Uid::isAI(Uid::genUnique()));
  Uid::init(0);
}

TEST(Uid, FixedIdsContainNoTime) {
  EXPECT_EQ(ContentsIds::CastleState, 0x5000000u);
  EXPECT_EQ(ContentsIds::GuildPvP, 0x9000000u);
  EXPECT_EQ(ContentsIds::FieldguideState, 0x11000000u);
  EXPECT_EQ(ContentsIds::ShowDownSingle, 0x21000000u);
  for (uint64_t id : {ContentsIds::CastleState, Uid::CHAOSTEST, Uid::TESTPLAYERID, Uid::TEMPLICENSE, uint64_t(0)})
    EXPECT_THROW(Uid::getTime(id), Error) << id;
}

TEST(Uid, ThreadsNeverGetTheSameId) {
  std::vector<uint64_t> ids[4];
  std::vector<std::thread> threads;
  for (auto& mine : ids)
    threads.emplace_back([&mine] {
      for (int i = 0; i < 5000; ++i) mine.push_back(Uid::genSpawn(EntityIdFlag::AI));
    });
  for (auto& thread : threads) thread.join();
  std::vector<uint64_t> all;
  for (auto& some : ids) all.insert(all.end(), some.begin(), some.end());
  std::sort(all.begin(), all.end());
  EXPECT_EQ(std::adjacent_find(all.begin(), all.end()), all.end());
}

}  // namespace
}  // namespace TovakCoreLib
