/*
 * Checks the layout of run IDs with a clock that stands still, so that only the sequence number
 * and the authority can differ.
 */
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"

#include <gtest/gtest.h>

#include <set>

namespace KelvoBattleLib {
namespace {

TEST(SkillRunIdAllocator, EncodesTimeAndAuthority) {
  DateTime now(2024, 12, 31, 23, 59, 59);
  auto clock = [&] { return now; };
  SkillRunIdAllocator client(Authority::Client, clock), server(Authority::Server, clock);
  std::set<int> ids;
  for (int i = 0; i < SkillRunIdAllocator::seqMax; ++i) ids.insert(client.Alloc());
  EXPECT_EQ(ids.size(), 16u);
  EXPECT_TRUE(ids.contains(client.Alloc()));  // the 17th in a second repeats the first

  constexpr int date = 12 << 22 | 31 << 17 | 23 << 12 | 59 << 6 | 59;
  EXPECT_TRUE(ids.contains(3 << 26 | date));
  // The server has its own counter, whose first number is 1, and its authority sets bit 31.
  EXPECT_EQ(server.Alloc(), int(1u << 31 | 1u << 26 | date));
}

}  // namespace
}  // namespace KelvoBattleLib
