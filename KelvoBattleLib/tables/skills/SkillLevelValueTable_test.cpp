/*
 * Checks how a line of level values changes a skill, and how such lines are read, stored and
 * written. levelOf() turns a map of cells into the setters of level 1, and busySkill() supplies a
 * skill with filled operations, so that the setters have something to change. The tests apply the
 * setters to a clone and let changes() compare it with the untouched original, cell by cell. The
 * cases therefore pair a cell of the level line with a cell of the skill or projectile row, both
 * counted from 1.
 */
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillChecks.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

// Returns the values of level 1, read from a line with these cells.
Ref<const SkillLevelValueSetters> levelOf(CellMap cells) {
  // The level is in the third cell. The race and the skill number are on the line before it.
  cells[3] = "1";
  return readLines<SkillLevelValueData>("Crusader,3\n" + line(cells))[0]->getLevel(1);
}

// Returns a skill with all possible operations, in which each number is 1.
Ref<SkillData> busySkill(const std::string& projectileKind = "") {
  // Offsets from cell 43, which has the number of the operation: 11 ends up in cell 54, the
  // attribute of the damage.
  const CellMap oper = {{2, "1"},      {11, "Fire"},  {12, "1"},     {15, "Fire"},  {19, "Stun"},
                        {28, "MaxHp"}, {29, "1"},     {30, "MaxMp"}, {31, "1"},     {32, "1"},
                        {37, "Push"},  {44, "Wolf"},  {45, "1"},     {51, "1"},     {52, "Taunt"},
                        {53, "1;1"},   {54, "MaxHp"}, {55, "1"},     {56, "MaxMp"}, {57, "1"}};
  std::string text;
  for (int number : {0, 1, 99}) {
    CellMap cells = {{43, std::to_string(number)}, {101, "EEE"}};
    // The first line alone has the key and the projectile; the lines of operations 1 and 99 leave
    // the cells of the skill empty.
    if (number == 0) cells.insert({{1, "Crusader"}, {2, "3"}, {34, "Arrow"}, {35, "1"}, {36, "1"}});
    for (auto& [at, cell] : oper) cells[43 + at] = cell;
    text += line(cells);
  }
  auto skill = readLines<SkillData>(text)[0];
  // Reading the lines leaves projectileData null, which SkillTable would fill from ProjectileTable
  // after loading.
  skill->projectile->projectileData = readLines<ProjectileData>("Arrow,,,,,,,,,,,,," + projectileKind + '\n')[0];
  return skill;
}

// Returns the lines and cells in which two rows differ, with the new content, such as "0,13=7".
template <class Row>
std::string changes(const Ref<Row>& before, const Ref<Row>& after) {
  // Changes are joined without a separator. The bounds come from the old cells, so both rows need
  // the same number of lines and cells.
  std::string text;
  auto old = cellsOf(before), now = cellsOf(after);
  for (size_t l = 0; l < old.size(); ++l)
    for (size_t c = 0; c < old[l].size(); ++c)
      if (old[l][c] != now[l][c]) text += std::to_string(l) + ',' + std::to_string(c + 1) + '=' + now[l][c];
  return text;
}

TEST(SkillLevelValue, ChangesItsMemberOfTheSkill) {
  const int skillCells[] = {13, 14, 27, 28, 29, 30, 35, 36};
  // 53 appears twice, because two level values share the list of arguments: the first changes
  // "1;1" to "7;1", the second to "1;7".
  const int operCells[] = {12, 13, 16, 17, 18, 21, 23, 25, 29, 31, 27, 32, 45, 48, 46, 51, 53, 53, 55, 57, 39, 41, 43};
  std::vector<std::pair<int, std::string>> cases;  // a cell of the level, and the expected change
  for (int i = 0; i < 8; ++i) cases.emplace_back(4 + i, "0," + std::to_string(skillCells[i]) + "=7");
  // An operation has 23 cells in the level line, starting at 25, 48 or 71. With oper 1 and i 0,
  // cell 48 has to change cell 43 + 12 = 55 of the second line, so "1,55=7" is expected.
  for (int oper = 0; oper < 3; ++oper)
    for (int i = 0; i < 23; ++i)
      cases.emplace_back(25 + 23 * oper + i, std::to_string(oper) + ',' + std::to_string(43 + operCells[i]) + '=' +
                                                 (i == 16   ? "7;1"
                                                  : i == 17 ? "1;7"
                                                            : "7"));
  for (auto& [cell, change] : cases) {
    auto skill = busySkill(), copy = skill->Clone();
    levelOf({{cell, "7"}})->Apply(*copy);
    EXPECT_EQ(changes(skill, copy), change) << cell;
  }
}

TEST(SkillLevelValue, ChangesItsMemberOfTheProjectile) {
  // The kind decides which values a projectile has: place 17 of its row is set by cell 14 for
  // ArrowRain, 16 for Pierce and 20 for Dot.
  const struct {
    int cell;
    std::string kind;
    int place;
  } cases[] = {{12, "ArrowRain", 15}, {13, "ArrowRain", 16}, {14, "ArrowRain", 17},    {15, "ArrowRain", 19},
               {16, "Pierce", 17},    {17, "Pierce", 15},    {18, "MultiMissile", 17}, {19, "Dot", 15},
               {20, "Dot", 17},       {21, "Chain", 15},     {22, "Chain", 19},        {23, "Mine", 15},
               {24, "Mine", 16}};
  for (auto& c : cases) {
    auto skill = busySkill(c.kind), copy = skill->Clone();
    levelOf({{c.cell, "7"}})->Apply(*copy);
    // The projectile rows are compared directly, because the columns of a skill leave
    // projectileData out.
    EXPECT_EQ(changes(Ref(skill->projectile->projectileData.get()), Ref(copy->projectile->projectileData.get())),
              "0," + std::to_string(c.place) + "=7")
        << c.cell;
  }
}

TEST(SkillLevelValue, KeepsPointsAndRatesOfTheSkill) {
  auto skill = busySkill();
  // Mana and healing keep their own type and take just the number, so 20% turns into 0.2 points.
  // The shield and the attack buff become rates, as in the cell.
  levelOf({{5, "20%"}, {32, "30%"}, {36, "50%"}, {40, "40%"}})->Apply(*skill);
  EXPECT_EQ(toText(*skill->mana), "0.2");  // still points
  EXPECT_EQ(toText(*skill->oper0->healOp->amount), "0.5");
  EXPECT_EQ(skill->oper0->abnormalStateOp->shieldAmount->type, Amount::Type::RATE);
  EXPECT_EQ(skill->oper0->summonOp->attackBuf->type, Amount::Type::RATE);
  skill->mana = Amount::Rate(0.1f);
  levelOf({{5, "2"}})->Apply(*skill);
  EXPECT_EQ(toText(*skill->mana), "200%");
}

TEST(SkillLevelValue, IsLoggedIfTheSkillHasNoSuchMember) {
  auto skill = readLines<SkillData>(
      line({{1, "Crusader"}, {2, "3"}, {62, "Stun"}, {71, "MaxHp"}, {72, "1"}, {95, "Taunt"}, {101, "EEE"}}))[0];
  LogLines log;
  // Cells 12, 34, 41 and 48 aim at members that this skill lacks: a projectile, a second buff, an
  // argument and oper1. Cell 31 comes after the first of them and is still applied, as the last
  // check shows.
  levelOf({{12, "1"}, {34, "2"}, {41, "1"}, {48, "1"}, {31, "9"}})->Apply(*skill);
  using testing::StartsWith;
  EXPECT_THAT(log.take(), ElementsAre(StartsWith("E [Crusader.3 oper99 proj.arrowrain.radius] "),
                                      StartsWith("E [Crusader.3 oper0 abnormalStateOp.units[1].amount] "),
                                      StartsWith("E [Crusader.3 oper0 specialOp.args0] "),
                                      StartsWith("E [Crusader.3 oper1 damageOp.dmgRate] ")));
  EXPECT_EQ(skill->oper0->abnormalStateOp->keepTime, 9);
}

TEST(SkillLevelValue, IsOmittedForAnEmptyCellOrZero) {
  // Zero gives no setter, but a negative number does. The cooltime is shown with one decimal, and
  // a list by the count of its nonempty entries, so "0.5;;1" shows 2.
  const struct {
    int cell;
    std::string text, shown;
  } cases[] = {{4, "0.0", ""},  {4, "-1", "-1.0"}, {4, "2.25", "2.3"}, {5, "0%", ""},  {5, "12%", "12%"},
               {5, "3", "3.0"}, {9, "0", ""},      {9, "4", "4"},      {10, ";", "0"}, {10, "0.5;;1", "2"}};
  for (auto& c : cases) {
    std::string shown;
    auto level = levelOf({{c.cell, c.text}});
    for (auto& value : level->values) shown += value.dispvalue();
    EXPECT_EQ(shown, c.shown) << c.cell << ' ' << c.text;
  }
}

// --- levels

TEST(SkillLevelValueTable, HasALineForEachLevel) {
  // Level 2 is left out, level 3 occurs twice, and one line has no level. The 0 in a first cell
  // doesn't start a new row.
  auto table = make<SkillLevelValueTable>();
  for (auto& row :
       readLines<SkillLevelValueData>("Saint,1,x\n,,1,5,,,,,,,,,,,,,,,,,,,,,,,,,,3\n0,,3,9,7\n,,3,,8\n,,,6\nArcher\n"))
    table->Add(row);
  RaceType saint("Saint");
  EXPECT_EQ(table->getMaxLevel(saint, 1), 3);
  EXPECT_EQ(table->getMaxLevel(saint, 2), 0);
  EXPECT_EQ(table->getMaxLevel(RaceType(), 1), 0);
  EXPECT_TRUE(table->getValue(RaceType("Archer"), 0));

  auto bytes = toBytes(*table);
  auto stored = make<SkillLevelValueTable>();
  fromBytes(bytes, *stored);
  EXPECT_EQ(toBytes(*stored), bytes);
  auto row = stored->GetAll().get("Saint.1");
  EXPECT_FALSE(row->getLevel(2) || row->getLevel(4));
  ASSERT_EQ(row->getLevel(3)->values.size(), 1);  // read from the second of its lines
  EXPECT_EQ(row->getLevel(3)->values[0].key(), "mana");

  auto lines = cellsOf(row);
  ASSERT_EQ(lines.size(), 3);
  EXPECT_EQ(lines[0].size(), 85);
  // Level lines have 93 cells: 24 up to the projectile values, then 3 times 23 for the operations.
  std::vector<std::string> first(93);
  first[2] = "1", first[3] = "5", first[29] = "3";
  EXPECT_EQ(lines[1], first);
  EXPECT_EQ(lines[2][2], "3");
}

TEST(SkillLevelValueTable, StopsAtAnInvalidLevel) {
  // Just below and just above the range of a uint8_t, and no number at all.
  for (auto* level : {"-1", "256", "two"}) {
    int failures = 0;
    readRows<SkillLevelValueData>("Saint,1\n,," + std::string(level) + ",5\n", "", [&](auto&) { ++failures; },
                                  {.headers = false});
    EXPECT_EQ(failures, 1) << level;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
