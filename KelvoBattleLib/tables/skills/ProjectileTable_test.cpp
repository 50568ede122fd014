/*
 * Checks that the cells of each kind are read into its record and written back in full, that
 * unknown kind names fail, and that a row with several records still has one definite kind. The
 * table cases vary only the cells from the kind on and compare the whole written line. The binary
 * form is checked for its field order and version.
 */
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(ProjectileTable, ReadsTheRecordOfTheKind) {
  const struct {
    std::string_view line, written;  // the cells from the kind on
    bool needSync;
  } cases[] = {
      {"", "", false},
      {",ArrowRain,,,,,,1;2", ",ArrowRain,0,0,0,0,0,0;0;0,0", true},
      {",ArrowRain,1,2,3,4,5,6;7;8,9", ",ArrowRain,1,2,3,4,5,6;7;8,9", true},
      {",BloodSucking", ",BloodSucking", false},
      {",Chain", ",Chain,0,FALSE,FALSE,5,0", true},
      {",Dot,1,2,3", ",Dot,1,2,3", false},
      {",Laser,1", ",Laser,1", false},
      {",Lightning,,2", ",Lightning,0;0;0,2", false},
      {",Pierce,1,2,3", ",Pierce,1,2,3", true},
      {",Tarintus_Skill1,1,2,3", ",Tarintus_Skill1,1,2,3", false},
      {",ThrowMarble", ",ThrowMarble", false},
      {",GhostStorm", ",GhostStorm,0,0,0", false},
      {",CurvedMissile", ",CurvedMissile,0,0", false},
      {",MultiMissile,1,2,3,4,curved,5,6", ",MultiMissile,1,2,3,4,Curved,5,6,", true},
      {",MultiMissile", ",MultiMissile,0,0,0,0,Direct,0,0,", true},
      {",TimeBomb", ",TimeBomb,0,0,0", false},
      {",Mine,,2", ",Mine,0,2,0,0", false},
  };
  for (auto& c : cases) {
    // The common members take 13 cells, so the kind is the 14th. The second line has no name and
    // yields no row, which is why the count stays 1.
    auto table = loadTable<ProjectileTable>(
        "Arrow,,,,,,,,,,,," + std::string(c.line) + "\n,5\n",
        "Arrow,20,0,0,Direct,0,0,FALSE,0,FALSE,FALSE,FALSE,FALSE" + std::string(c.written) + '\n');
    auto row = table->Get("Arrow");
    ASSERT_TRUE(row);
    EXPECT_EQ(row->needSync(), c.needSync) << c.line;
    EXPECT_EQ(row->effPath->path, "Arrow");
    EXPECT_EQ(table->Count(), 1);
  }
}

TEST(ProjectileTable, RejectsUnknownKinds) {
  // The first has the wrong case, Normal is a kind without a record, and 3 is the number of Chain,
  // not its name.
  for (auto* kind : {"chain", "Normal", "3"}) {
    int failures = 0;
    auto text = "Arrow,,,,,,,,,,,,," + std::string(kind) + '\n';
    EXPECT_TRUE(readRows<ProjectileData>(text, "", [&](auto&) { ++failures; }, {.headers = false}).isEmpty()) << kind;
    EXPECT_EQ(failures, 1) << kind;
  }
}

TEST(ProjectileData, UsesTheFirstKindWithARecord) {
  ProjectileData row;
  EXPECT_EQ(row.kind(), ProjectileKind::Normal);
  EXPECT_TRUE(row.targetRelative);
  // A path that no cell has set is Curved, whereas the empty path cells in the table cases are
  // written as Direct.
  EXPECT_EQ(row.movePath->moveType, MovePath::MoveType::Curved);
  row.ext_Mine = make<ProjectileDataExt::Mine>();
  EXPECT_EQ(row.kind(), ProjectileKind::Mine);
  // Chain is set after Mine but precedes it in the order, so it wins.
  row.ext_Chain = make<ProjectileDataExt::Chain>();
  EXPECT_EQ(row.kind(), ProjectileKind::Chain);
}

TEST(ProjectileData, RoundTripsInBinaryForm) {
  expectOnWire<ProjectileData>();
  ProjectileDataExt::Lightning lightning;  // its members have another order than its cells
  EXPECT_EQ(Layout::of(lightning), "duration:float, addOffset:Vec3");
  EXPECT_EQ(toBytes(ProjectileDataExt::MultiMissile())[0], 1);  // the version of its layout
}

}  // namespace
}  // namespace KelvoBattleLib
