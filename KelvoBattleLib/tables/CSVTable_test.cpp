#include "KelvoBattleLib/tables/CSVTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/CSVWriter.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

ENUM(Grade, None, C, B, A);
ENUM(Ability, None = -1, Strength, MaxHp);
enum class ItemFlag { NoSell = 16, NoTrade = 32 };
ENUM_CATALOGUE(Goods, None, Potion = 9, Sword);

struct Amount : Record {
  bool isRate = false;
  float value = 0;
  void sync(ISynchronizer& s) override {
    if (s.lists() == ISynchronizer::Lists::Columns) return syncAmount(s, isRate, value);
    fieldList(s);
  }
  FIELD_LIST(fieldList, isRate, value)
};

struct Buff : Record {
  Ability ability = Ability::None;
  Ref<Amount> amount;
  int minStrengthen = 0;
  bool isNull() const { return ability == Ability::None; }
  FIELDS(ability, amount, minStrengthen)
};

struct ItemRow : CSVTableData {
  Goods id{};
  Grade grade = Grade::C;
  List<Text> groups;
  List<Ref<Buff>> buffs;
  float sight = 5;
  int flag = 0;
  Goods material{};
  FIELDS(id, grade, groups, buffs, sight, flag, material)
  COLUMNS(id, grade, groups, upTo<3>(buffs), unused(), orElse(sight, 0.f), bit(flag, ItemFlag::NoSell),
          bit(flag, ItemFlag::NoTrade), lenient(material))
};

struct Values : CSVTableData {
  Text id;
  bool flag = false;
  int8_t tiny = 0;
  uint64_t large = 0;
  float real = 0;
  double wide = 0;
  DateTime date;
  Vector3 place;
  std::optional<Vec3> scale = Vec3(1, 1, 1);
  GridPos cell;
  Tuple2 pair;
  List<bool> flags;
  List<int> numbers;
  List<Vec3> path;
  List<Grade> grades;
  List<Ref<Amount>> amounts;
  FIELDS(id, flag, tiny, large, real, wide, date, place, scale, cell, pair, flags, numbers, path, grades, amounts)
};

struct Wave : Record {
  int delay = 0;
  List<int> monsters;
  FIELDS(delay, monsters)
  COLUMNS(delay, untilEmpty(monsters))
};
struct Tower : CSVTableDataMultiLine {
  Text id, boss;
  List<Ref<Wave>> waves;
  FIELDS(id, boss, waves)
  COLUMNS(id, required(boss), lines(waves))
};

struct Blessing : CSVTableDataMultiLine {
  Text id;
  List<Ref<Buff>> buffs;
  FIELDS(id, buffs)
  COLUMNS(id, lines(buffs))
};

struct Level {
  List<int64_t> exps;
  bool isNull() const { return exps.isEmpty(); }
  FIELDS(exps)
  COLUMNS(untilEmpty<3>(exps))
};
struct Curve : CSVTableDataMultiLine {
  Text name;
  List<Level> levels;
  Text GetId() const { return name; }
  FIELDS(name, levels)
  COLUMNS(name, numberedLines<1>(levels))
};

struct Prize : Record {
  Grade grade{};
  int gold = 0;
  FIELDS(grade, gold)
};
struct Arena : CSVTableDataMultiLine {
  Text id;
  Dict<int, Ref<const Prize>> prizes;
  int sum = 0;
  FIELDS(id, prizes, sum)
  COLUMNS(id, withFirst(lines(prizes, &Prize::grade)))
  void afterColumns() override {
    for (auto [grade, prize] : prizes) sum += prize->gold;
  }
};
struct Climb : Curve {
  FIELDS(name, levels)
  COLUMNS(name, withFirst(numberedLines<1>(levels)))
};

struct Shares : CSVTableData {
  int first = 0;
  List<float> rest;
  bool isValid() const { return first >= 0; }
  FIELDS(first, rest)
  COLUMNS(first, exactly<3>(rest))
};

struct Aim : CSVTableData {
  int id = 0;
  std::optional<Vec3> offset;
  FIELDS(id, offset)
};

struct Reals : CSVTableData {
  int id = 1;
  float one = 0;
  double wide = 0;
  List<float> several;
  Vector3 place;
  bool isValid() const { return true; }
  FIELDS(id, one, wide, several, place)
};

struct Season : CSVTableData {
  Text id;
  int firstDay = 7;
  void sync(ISynchronizer& s) override {
    s.sync(id);
    syncGameDay(s, firstDay);
  }
};

RECORDS(Buff, ItemRow, Values, Wave, Tower, Blessing, Level, Curve, Prize, Arena, Climb, Shares, Aim, Reals)

struct Read {
  std::string table;  // the rows, written again without a header line
  std::vector<std::string> failures;
};

template <class T>
Read read(std::string_view csv, CSVOptions options = {.headers = false}) {
  Read result;
  auto rows = readRows<T>(csv, "T.csv", [&](auto& e) { result.failures.push_back(toText(e)); }, options);
  result.table = writeRows(rows, "").substr(1);
  EXPECT_EQ(writeRows(clone(rows), "").substr(1), result.table);  // unchanged after a binary round trip
  return result;
}

// Checks that `csv` is written back as `written`, and that `written` stays the same.
template <class T>
void expectRows(std::string_view csv, std::string_view written) {
  for (auto text : {csv, written}) {
    auto result = read<T>(text);
    EXPECT_EQ(result.table, written);
    EXPECT_THAT(result.failures, testing::IsEmpty());
  }
}

TEST(CSVTable, ReadsAndWritesRowsByTheirColumns) {
  expectRows<ItemRow>(
      "potion,,a;;b;,,5,,maxhp,10%,2,,,,no column,,true,yes,Gone\n"
      "Sword,B,\"x,y\",Strength,,,,,,MaxHp,3,,,7.5,,TRUE",
      "Potion,C,a;b,MaxHp,10%,2,,,,,,,,0,TRUE,FALSE,None\n"
      "Sword,B,\"x,y\",Strength,,0,MaxHp,3,0,,,,,7.5,FALSE,TRUE,None\n");
}

TEST(CSVTable, EmptyCellsKeepTheDefaults) {
  expectRows<Values>("a\n", "a,FALSE,0,0,0,0,0001-01-01 00:00:00,0;0;0,1;1;1,0;0,0;0,,,,,\n");
}

TEST(CSVTable, RoundTripsEveryTypeOfValue) {
  std::string row =
      "\" \"\"a\"\"\nb\",TRUE,-5,18446744073709551615,0.1,1E+20,2017-01-04 09:30:00,1;2.5;-3,2;2;2,4;7,3;4,True;False,"
      "1;-2,1;2;3;4;5;6,A;None,1;50%\n";
  expectRows<Values>(row, row);
  expectRows<Values>("a,1,300,,\"1,000\",,no date,1;2,1;2;3;4,4;7;9,5,true; FALSE ,;1;,1;2;3;4,\"a\",7",
                     "a,FALSE,44,0,1000,0,0001-01-01 00:00:00,0;0;0,1;1;1,0;0,5;5,True;False,1,1;2;3,A,7\n");
}

TEST(CSVTable, VectorNeedsThreeNumbers) { expectRows<Aim>("1,1;2\n2,1;2;3\n3\n", "1,\n2,1;2;3\n3,\n"); }

TEST(CSVTable, WritesGameDaysAsDates) {
  FixedClock clock("UTC-9");
  expectRows<Season>("a,2017-01-05 18:00\nb\n", "a,2017-01-05 00:00:00\nb,2017-01-11 00:00:00\n");
  EXPECT_THAT(read<Season>("a,soon").failures,
              testing::ElementsAre("Season T.csv at Season 1,B value 'soon': not a date"));
}

TEST(CSVTable, RoundTripsFloatsExactly) {
  for (float real : {0.1f + 0.2f, 1 / 3.f, 16777215.f, 1e-40f, 3.4e38f}) {
    Reals reals;
    reals.one = real;
    reals.wide = real;
    reals.several = {real, 1};
    reals.place = {real, 1, 2};
    CSVWriter writer;
    writer.row(reals);
    auto row = readRows<Reals>(writer.text(), {}, [](auto& e) { FAIL() << toText(e); }, {.headers = false})[0];
    EXPECT_EQ(toBytes(*row), toBytes(reals)) << writer.text();
  }
}

TEST(CSVTable, RoundTripsPercentages) {
  for (int i = 1; i <= 2000; ++i) {
    for (std::string cell : {std::to_string(i) + "%", std::to_string(i / 100) + "." + std::to_string(i % 100) + "%"}) {
      auto row = read<Values>("a,,,,,,,,,,,,,,," + cell).table;
      EXPECT_EQ(read<Values>(row).table, row);
      if (cell[0] != '0' && cell.find('.') == cell.npos) EXPECT_TRUE(row.ends_with("," + cell + "\n")) << row;
    }
  }
}

TEST(CSVTable, SkipsLinesWithoutAKey) {
  // Text after an empty key is a note.
  EXPECT_EQ(read<ItemRow>("\n,a note\nnone,a note\nPotion\n").table, "Potion,C,,,,,,,,,,,,0,FALSE,FALSE,None\n");
  expectRows<Shares>("-1\n\n5,,2\n", "0,0,0,0\n5,0,2,0\n");
}

TEST(CSVTable, ReadsRowsOfSeveralLines) {
  expectRows<Tower>(
      ",1,2\n"
      "a,boss\n"
      "#c,boss\n"
      "\n"
      ",1,10,11,,12\n"
      "0,\n"
      "dropped,,\n"
      ",x\n"
      "b,boss\n",
      "a,boss\n,1,10,11\n,0\nb,boss\n");
  expectRows<Curve>("a\n,2,5,6,7,8\n,,9\n,4,1,0,3\n,5\n", "a\n,2,5,6,7\n,4,1\n");
}

TEST(CSVTable, ReadsElementsInTheFirstLineAndIntoAMap) {
  expectRows<Arena>("a,B,5\n,None,1\n,C\nb\n", "a,None,1\n,C,0\n,B,5\nb,None,0\n");
  expectRows<Climb>("a,2,7\n,1,5,6\nb\n", "a,1,5,6\n,2,7\nb\n");

  // A row that was only read up to an error still gets its afterColumns() call.
  std::string sums;
  auto rows = readRows<Arena>("header\na,B,5\n,C,2\n,B,1\n", "", [&](auto& e) { sums = toText(e); });
  EXPECT_EQ(sums, "Arena  at Arena 4,B value 'B': repeated key");
  EXPECT_EQ(rows[0]->sum, 7);
}

TEST(CSVTable, StopsAtTheFirstBadRow) {
  std::string csv = "header\nPotion\n\"Sword\",B,\"a\nb\"\nSword,Z\nSword,C,,Strength,1.5.2\nPotion\n";
  auto first = read<ItemRow>(csv, {});
  EXPECT_EQ(std::count(first.table.begin(), first.table.end(), 'F') / 4, 1);
  EXPECT_THAT(first.failures,
              testing::ElementsAre("ItemRow T.csv at ItemRow 4,B value 'Z': ParseEnum failed type:Grade "
                                   "val:Z"));
  EXPECT_EQ(read<ItemRow>(csv, {.strict = true}).failures.size(), 2u);

  // A row of several lines keeps the part before the error.
  auto tower = read<Tower>("a,b\n,1,2\n,x\n,3\nc,d\n");
  EXPECT_EQ(tower.table, "a,b\n,1,2\n");
  EXPECT_THAT(tower.failures, testing::ElementsAre("Tower T.csv at Tower 3,B value 'x': 'x' is not a number"));
}

TEST(CSVTable, StrictReadingReportsAllErrors) {
  std::string csv;
  for (int i = 0; i < 200; ++i) csv += "a,,,,,,,,,,,,,,,1;x\n";
  auto result = read<Values>(csv + "b,,,,,,,,,,,,,,,1;2\n", {.headers = false, .strict = true});
  EXPECT_EQ(result.failures.size(), 200u);
  EXPECT_TRUE(result.table.ends_with(",1;2\n"));
}

TEST(CSVTable, StrictReadingRejectsInvalidValues) {
  // The cells of Values, beginning with the flag.
  for (std::string cells : {"TURE", ",,,,,someday", ",,,,,,1;2", ",,,,,,,1;2", ",,,,,,,,1", ",,,,,,,,,1;2;3",
                            ",,,,,,,,,,,,1;2;3;4", ",,,,,,,,,,,,,9"}) {
    EXPECT_THAT(read<Values>("a," + cells).failures, testing::IsEmpty()) << cells;
    EXPECT_EQ(read<Values>("a," + cells, {.headers = false, .strict = true}).failures.size(), 1u) << cells;
  }
  EXPECT_THAT(read<Aim>("1" + std::string(26, ',') + "x", {.headers = false, .strict = true}).failures,
              testing::ElementsAre("Aim T.csv at Aim 1,AA value 'x': the table has no such column"));
  std::string buffs = "a\n,MaxHp,5\n,,\n,,7\n";  // the last line lacks its ability
  EXPECT_THAT(read<Blessing>(buffs).failures, testing::IsEmpty());
  EXPECT_THAT(read<Blessing>(buffs, {.headers = false, .strict = true}).failures,
              testing::ElementsAre(testing::HasSubstr("at Blessing 4,C value '': the line has no effect")));
  std::string levels = "a\n,1,5\n,,6\n,two,7\n";
  EXPECT_THAT(read<Curve>(levels).failures, testing::IsEmpty());
  EXPECT_THAT(read<Curve>(levels, {.headers = false, .strict = true}).failures,
              testing::ElementsAre("Curve T.csv at Curve 4,B value 'two': not a number"));
}

TEST(CSVTable, LenientColumnsAcceptUnknownNames) {
  LogLines log;
  std::string cells = "Potion,,,,,,,,,,,,,,,,";
  EXPECT_TRUE(read<ItemRow>(cells + "Gone").failures.empty());
  EXPECT_EQ(read<ItemRow>(cells + "Gone", {.headers = false, .strict = true}).failures.size(), 1u);
  EXPECT_EQ(read<ItemRow>("Gone").failures.size(), 1u);
}

TEST(CSVTable, OnlyAnAbsentTextIsANullKey) {
  EXPECT_TRUE(isKeyNull(Text()));
  EXPECT_FALSE(isKeyNull(Text("")));
  EXPECT_FALSE(isKeyNull(0));
  EXPECT_FALSE(isKeyNull(Goods::None));
}

TEST(CSVWriter, WritesRawHeadersAndJson) {
  CSVWriter writer;
  writer.raw("id,name");
  writer.endLine();
  Buff buff;
  buff.ability = Ability::MaxHp;
  writer.json(buff);
  EXPECT_EQ(writer.text(), "id,name\n\"{'ability':'MaxHp'}\"");
}

TEST(CSVWriter, LeavesNothingOfARowThatCantBeWritten) {
  CSVWriter writer;
  ItemRow row;
  row.id = Goods::Potion;
  row.buffs = List<Ref<Buff>>::filled(4, make<Buff>());
  EXPECT_THROW(writer.row(row), Error);  // there are only columns for three
  EXPECT_EQ(writer.text(), "");
}

TEST(CSVWriter, RejectsKeysThatReadAsAnotherKindOfLine) {
  for (auto key : {"", "0", "#1"}) {
    CSVWriter writer;
    Tower tower;
    tower.id = key;
    EXPECT_THROW(writer.row(tower), Error) << key;
    tower.id = "a";
    writer.row(tower);
    EXPECT_EQ(writer.text(), "a,\n") << key;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
