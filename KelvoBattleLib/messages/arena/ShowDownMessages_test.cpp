/*
 * Checks that the battle state nested in a ShowDownSingle_StateNotify survives being written to
 * bytes and read back.
 */
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

TEST(ShowDownSingle_StateNotify, HasTheResultsOfTheBattleSoFar) {
  ShowDownSingle_StateNotify sent;
  sent.param = make<ShowDownSingleBattleParam>();
  for (uint64_t team : {7, 9}) {
    auto& member = *sent.param->members.add(make<ShowDownSingleBattleParam::Member>());
    member.showdown = make<ShowDownSingleTeamSchema>(team);
  }
  // Only the second member gets a result, so the round trip covers an unset Ref as well as a
  // filled one.
  sent.param->members[1]->result = make<ShowDownSingle_Result>();
  sent.param->members[1]->result->position = 2;

  ShowDownSingle_StateNotify got;
  fromBytes(toBytes(sent), got);
  // Teams were added in the order 7, 9, and the expected flags 0 and 1 are their positions in
  // members. Team 8 was never added, which must give -1.
  EXPECT_EQ(got.param->getPlayerTeamFlag(7), 0);
  EXPECT_EQ(got.param->getPlayerTeamFlag(9), 1);
  EXPECT_EQ(got.param->getPlayerTeamFlag(8), -1);
  EXPECT_FALSE(got.param->members[0]->result);
  EXPECT_EQ(got.param->members[1]->result->position, 2);
}

}  // namespace
}  // namespace KelvoBattleLib
