/*
 * Runs the finder on a small table of one-letter fields. route() turns a result into text, so that
 * expected routes can be written as strings, and the progress events are checked the same way.
 */
#include "KelvoBattleLib/battle/path/FieldPathFinder.h"

#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

struct FieldPathFinderTest : WithTables {
  // "A>BC" is a field A with warp points to B and C.
  FieldPathFinderTest() {
    auto table = make<FieldTable>();
    // Covers the awkward cases: A warps to itself, twice to B and to X, which isn't in the table.
    // A, B and C form loops, and E leads to A but not back.
    for (std::string way : {"A>ABBX", "B>CA", "C>DB", "D>", "E>A", "F>GC", "G>F"}) {
      auto field = make<FieldData>();
      field->id = way.substr(0, 1);
      field->type = BattleType::Field;
      for (char to : way.substr(2)) {
        auto& point = asMutable(field->npcs.add(make<NpcPointData>()));
        point.npcType = NpcType::WarpPointIn;
        point.arg = std::string(1, to);
      }
      // Every field also has an outgoing point naming D. If the search followed it, A to D would
      // take one warp instead of three.
      auto& out = asMutable(field->npcs.add(make<NpcPointData>()));
      out.npcType = NpcType::WarpPointOut;
      out.arg = "D";
      table->Add(field);
    }
    fields = put(table);
  }
  std::string route(const char* from, const char* to) {
    auto nodes = finder.FindPath(*fields->Get(from), *fields->Get(to));
    // Keeps a missing route apart from the empty one that results when both ends are the same.
    if (nodes.isAbsent()) return "none";
    std::string text;
    for (auto& node : nodes) text += node.current->id;
    return text;
  }
  Ref<FieldTable> fields;
  FieldPathFinder finder;
};

TEST_F(FieldPathFinderTest, FindsTheRouteWithTheFewestWarps) {
  EXPECT_EQ(route("A", "A"), "");
  EXPECT_EQ(route("A", "B"), "A");
  EXPECT_EQ(route("A", "D"), "ABC");
  EXPECT_EQ(route("E", "D"), "EABC");
  EXPECT_EQ(route("F", "D"), "FC");
  EXPECT_EQ(route("A", "E"), "none");
  EXPECT_TRUE(finder.Stopped());

  auto cost = [&](const char* from, const char* to) {
    return fields->getWarpCost(*fields->Get(from), *fields->Get(to));
  };
  // The cost is 1 even without a warp, and 100 without a route.
  EXPECT_EQ(cost("A", "A"), 1);
  EXPECT_EQ(cost("A", "D"), 3);
  EXPECT_EQ(cost("A", "E"), 100);
}

TEST_F(FieldPathFinderTest, ReportsItsProgressAndCanBeStopped) {
  std::string seen;
  finder.DebugProgress = finder.DebugFoundPath = true;
  auto watching = finder.PathFinderDebug.listen([&](auto from, auto field, PathFinderNodeType type, int, int cost) {
    // ABOp1 means that B was opened from A at cost 1. Events without a cost show -1.
    seen += format("{0}{1}{2}{3} ", from ? from->id : Text(), field->id, format("{0}", type).substr(0, 2), cost);
    // B opens C, so A to D stops before C is visited, while A to B ends before that.
    if (type == PathFinderNodeType::Open && field->id == "C") finder.FindPathStop();
  });
  EXPECT_EQ(route("A", "B"), "A");
  EXPECT_EQ(seen, "ASt-1 BEn-1 ACu-1 ABOp1 ACl0 BCu-1 BAPa0 ");
  EXPECT_EQ(route("A", "D"), "none");
}

}  // namespace
}  // namespace KelvoBattleLib
