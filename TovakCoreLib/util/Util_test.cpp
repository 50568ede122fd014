#include <gtest/gtest.h>

#include "TovakCoreLib/util/FactoryByEnum.h"
#include "TovakCoreLib/util/Json.h"
#include "TovakCoreLib/util/ObjectPool.h"
#include "TovakCoreLib/util/ProcessHelper.h"
#include "TovakCoreLib/util/RunArgs.h"
#include "TovakCoreLib/util/SendBufferPool.h"
#include "TovakCoreLib/util/SerializableDictionary.h"
#include "TovakCoreLib/util/TreeNode.h"
#include "TovakCoreLib/util/TypeUtil.h"

namespace TovakCoreLib {
namespace {

struct Cmd : Object {
  virtual int type() const = 0;
};
template <int number>
struct CmdOf : Cmd {
  int type() const override { return number; }
};

struct MoveCmd : CmdOf<1> {};
struct AttackCmd : CmdOf<2> {};

TEST(FactoryByEnum, CreatesANewObjectByItsKey) {
  auto factory = FactoryByEnum<int, Cmd>::of<CmdOf<3>, CmdOf<5>>(&Cmd::type);
  auto cmd = factory.create(5);
  EXPECT_EQ(cmd->type(), 5);
  EXPECT_FALSE(cmd == factory.create(5));
  EXPECT_FALSE(factory.create(4));
  struct Again : CmdOf<3> {};
  EXPECT_THROW((FactoryByEnum<int, Cmd>::of<CmdOf<3>, Again>(&Cmd::type)), Error);
}

TEST(TypeUtil, ListsAndFindsClassesByName) {
  const auto cmds = TypeUtil<Cmd>::of<MoveCmd, AttackCmd>();
  EXPECT_EQ(cmds.getTypes()[0].name, "MoveCmd");
  EXPECT_EQ(cmds.getTypes(true)[0].name, "AttackCmd");
  EXPECT_EQ(cmds.findType("AttackCmd")->create()->type(), 2);
  EXPECT_EQ(cmds.findType("attackcmd"), nullptr);
  EXPECT_TRUE(cmds.findType("attackcmd", false, true));
  EXPECT_EQ(cmds.findType("MoveCmd", true), nullptr);
  EXPECT_TRUE(cmds.findType(fullTypeName<MoveCmd>(), true));
}

struct Sounds : Record {
  SerializableDictionary<Text, int> byName;
  FIELDS(byName)
};
RECORDS(Sounds)

TEST(SerializableDictionary, IsStoredAsTwoLists) {
  Sounds sounds;
  sounds.byName.set("b", 1);
  sounds.byName.set("a", 2);
  EXPECT_EQ(toJson(sounds), R"({"byName":{"keys":["b","a"],"values":[1,2]}})");
  fromJson(R"({"byName":{"keys":["x","y","x"],"values":[1,2,3]}})", sounds);
  EXPECT_EQ(sounds.byName, (Dict<Text, int>{{"x", 3}, {"y", 2}}));
  EXPECT_THROW(fromJson(R"({"byName":{"keys":["x","y"],"values":[1]}})", sounds), Error);
}

TEST(TreeNode, IsTraversedParentsFirst) {
  TreeNode<std::string> root("root");
  auto& a = root.addChild("a");
  a.addChild("a1").addChild("deep");
  auto& b = root.addChild("b");
  b.addChild("b1");
  EXPECT_EQ(root.find([](auto& node) { return node.level() == 3; })->data(), "deep");
  EXPECT_EQ(root.findInChildren("b"), &b);
  EXPECT_EQ(root.findInChildren("b1"), nullptr);

  std::string walked;
  root.traverse([&](auto& node) {
    walked += node.data() + " ";
    return &node != &a;
  });
  EXPECT_EQ(walked, "root a b b1 ");

  EXPECT_FALSE(root.removeChild(b[0]));
  EXPECT_TRUE(root.removeChild(a));
  EXPECT_EQ(root.count(), 1);
}

TEST(ObjectPool, ReturnsTheLastReleasedObjectFirstAndClearsIt) {
  ObjectPool<List<int>> pool;
  auto first = pool.get(), second = pool.get();
  auto *one = first.get(), *two = second.get();
  second->add(7);
  pool.release(std::move(first));
  pool.release(std::move(second));
  auto again = pool.get();
  EXPECT_EQ(again.get(), two);
  EXPECT_TRUE(again->isEmpty());
  EXPECT_EQ(pool.get().get(), one);
}

TEST(SendBufferPool, ReusesReleasedBuffersAfterOneRound) {
  SendBufferPool pool(16);
  auto buffer = pool.allocSendBuffer();
  EXPECT_EQ(buffer, std::vector<uint8_t>(16));
  buffer[0] = 1;
  pool.releaseSendBuffer(buffer);
  for (int swap = 0; swap < 9; ++swap) {
    EXPECT_EQ(pool.allocSendBuffer()[0], 0) << swap;
    pool.swapBuffers();
  }
  EXPECT_EQ(pool.allocSendBuffer()[0], 1);
  EXPECT_EQ(pool.allocSendBuffer()[0], 0);
}

TEST(RunArgs, ReadsTheArgumentAfterAKey) {
  RunArgs args({"-a", "1", "-a", "2", "-b"});
  List<Text> values;
  args.read("-a", [&](const Text& value) { values.add(value); });
  EXPECT_EQ(values, (List<Text>{"1", "2"}));
  EXPECT_EQ(args.getArg("-a"), "1");
  EXPECT_EQ(args.getArg("-b", "none"), "none");
  EXPECT_EQ(args.getArg("-A", "none"), "none");
  EXPECT_EQ(args.getArg(3), "2");
  EXPECT_EQ(args.getArg(5), "");
}

TEST(ProcessHelper, ReadsTheOutputOfAProgram) {
  EXPECT_EQ(ProcessHelper::run("printf", {"%s\\n", "a b", "$HOME"}), "a b$HOME");
  EXPECT_THROW(ProcessHelper::run("/no/such/program", {}), Error);

  std::string seen;
  ProcessHelper::runAsync(
      "pwd", {}, [&](const Text& line) { seen += line.isAbsent() ? "end " : line.str() + " "; },
      [&] { seen += "exited"; }, "/")
      .join();
  EXPECT_EQ(seen, "/ end exited");
}

}  // namespace
}  // namespace TovakCoreLib
