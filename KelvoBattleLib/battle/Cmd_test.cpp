/*
 * Checks that commands survive the trip to bytes and back in both layouts: with the type kept
 * beside the body, and with the type in front of it in a stream. Each case is compared by its log
 * text and also by its bytes, because the text leaves out fields such as the quest of an
 * OperateCmd.
 */
#include "KelvoBattleLib/battle/Cmd.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

// Sets the shared fields before fill runs, so the expected texts below start with tick 5 and name
// unit 7.
template <class C>
Ref<C> cmd(std::function<void(C&)> fill) {
  auto made = make<C>();
  made->remainTick = 5;
  made->monsterUid = 7;
  fill(*made);
  return made;
}

TEST(Cmd, SerializesWithItsTypeBesideOrInFront) {
  const struct {
    Ref<Cmd> cmd;
    const char* text;
  } cases[] = {
      {cmd<MoveToTargetCmd>([](auto& c) {
         c.target = SkillTarget(SkillTargetInfo(9, {}));
         c.dist = 1.5f;
         c.path = make<NavPath>();
         c.path->paths = {{1, 0, 2}, {3, 0, 4}};
       }),
       "(at 5) move 7 Monster 9 1.5 2"},
      {cmd<UsePotionCmd>([](auto& c) { c.potionType = 3; }), "(at 5) setauto 7 6"},
      {cmd<ResetPosCmd>([](auto& c) { c.pos = {1, 2.5f, -3}; }), "(at 5) ResetPosCmd 7 (1.0, 2.5, -3.0)"},
      {cmd<OperateCmd>(
           [](auto& c) { c.operateType = 3, c.targetId = 8, c.duration = 2, c.questId = 4, c.taskIdx = 1; }),
       "(at 5) Harvest 7 8"},
      {cmd<WarpToTargetCmd>([](auto& c) { c.target = {10, 2, 5}; }), "(at 5) move 7 (10.0, 2.0, 5.0)"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(c.cmd->toText(), c.text);
    auto body = CmdSerializer::serialize(*c.cmd);
    auto beside = CmdSerializer::deserialize(int(c.cmd->type()), body);
    ASSERT_TRUE(beside) << c.text;
    EXPECT_EQ(beside->toText(), c.text);
    EXPECT_EQ(CmdSerializer::serialize(*beside), body) << c.text;

    std::vector<uint8_t> stream;
    SynchronizerMem out(&stream);
    CmdSerializer::serialize(*c.cmd, out);
    out.finish();
    SynchronizerMem in(std::span<const uint8_t>{stream});
    EXPECT_EQ(CmdSerializer::serialize(*CmdSerializer::deserialize(in)), body) << c.text;
    // Three bytes are too few for a command. A broken body throws, so null keeps its single
    // meaning: a type without a class.
    EXPECT_THROW(CmdSerializer::deserialize(int(c.cmd->type()), Bytes{1, 2, 3}), Error) << c.text;
  }
}

TEST(Cmd, DeserializesToNullForServerOnlyTypes) {
  // The gaps 1, 6, 8, 11 and 14 are the types with a class; -1 and 15 lie just outside the enum.
  // The empty body causes no error because the type is checked first.
  for (int type : {-1, 0, 2, 3, 4, 5, 7, 9, 10, 12, 13, 15}) EXPECT_FALSE(CmdSerializer::deserialize(type, {}));
}

}  // namespace
}  // namespace KelvoBattleLib
