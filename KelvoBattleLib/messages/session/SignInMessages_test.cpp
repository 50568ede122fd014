/*
 * Checks that ServerInfo keeps its order over a round trip and that a negative count is read as an
 * empty dictionary.
 */
#include "KelvoBattleLib/messages/session/SignInMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

TEST(ServerInfo, KeepsTheOrderOfItsValues) {
  ServerInfo info, back;
  info.Add("b", "1");
  info.Add("a", "2");
  back.Add("old", "");
  auto bytes = toBytes(info);
  fromBytes(bytes, back);
  EXPECT_EQ(back.values, info.values);
  EXPECT_EQ(toBytes(back), bytes);

  bytes = toBytes(ServerInfo());
  // Without entries the count is the last thing written, so it fills the final four bytes.
  std::fill(bytes.end() - 4, bytes.end(), 255);  // a count of -1
  fromBytes(bytes, back);
  EXPECT_TRUE(!back.values.isAbsent() && back.values.isEmpty());
}

}  // namespace
}  // namespace KelvoBattleLib
