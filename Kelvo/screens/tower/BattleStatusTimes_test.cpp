/*
 * Checks which rows the timetable shows at given times. The fixture fills the tables with one
 * world boss, one showdown and one arena, and a fixed clock takes the place of the real time. The
 * tests set the clock, add server rows if needed, and compare the names returned by rows(), which
 * runs update() first. Many cases lie one second apart, on both sides of a limit.
 */
#include "Kelvo/screens/tower/BattleStatusTimes.h"

#include "Kelvo/Base.h"
#include "Kelvo/screens/tower/WorldBosses.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

using enum ContentType;

struct Timetable : WithTables {
  Timetable() {
    add<WorldBossData>(BattleType::WorldBoss, "giant");
    add<ShowDownSingleData>(BattleType::ShowDown_Single, "valley");
    add<ArenaFieldData>(BattleType::Arena, "arena");
    // A period is a day, a start and an end. The boss and the showdown leave out the day and are
    // open on the Monday used below, while the arena is bound to Monday.
    put<FieldInfoTable>(
        "giant,Battle_WorldBoss,,,,,,,,,,2000,2100\n"
        "valley,Battle_ShowDownSingle,,,,,,,,,,1200,1230,,1500,1530\n"
        "arena,Battle_Arena,,,,,,,,,Monday,0900,1000\n");
  }
  template <class Field>
  void add(BattleType type, const char* id) {
    auto field = make<Field>();
    field->type = type;
    field->id = id;
    table<FieldTable>()->Add(field);
  }
  void setServerRow(ContentType content, int phase, int end) {  // end: seconds from now
    auto info = make<BattleStatusTimes::Info>();
    info->contentType = content;
    info->phase = phase;
    // Reads the clock, so set that first. A negative `end` wraps around in the addition and
    // results in a time in the past: -1 is one second ago.
    info->endTime = TimeUtil::GetCurrentUSec() + uint32_t(end);
    times.setServerRow(info);
  }
  std::string rows(bool isInGuild = true) {
    times.update(isInGuild);
    std::string names;
    // Cuts off the seven characters of "Battle_". A space follows each name, so the expected texts
    // end with one.
    for (auto [content, info] : times.rows()) names += std::string(toText(content).substr(7)) + " ";
    return names;
  }
  FixedClock clock;
  BattleStatusTimes times;
};

// The server uses UTC.
TEST_F(Timetable, ShowsOpeningHoursInLocalTime) {
  auto boss = make<WorldBossData>();
  boss->id = "giant";
  EXPECT_EQ(WorldBosses::openTime(*boss), "20:00 ~ 21:00");
  // In this notation the sign is reversed: the zone is nine hours ahead of UTC, so 20:00 becomes
  // 05:00 of the next day.
  FixedClock phone("KST-9");
  TimeUtil::Init(&phone, DateKind::Utc, DateTime(2017, 1, 4, 0, 0, 0, DateKind::Utc));
  EXPECT_EQ(WorldBosses::openTime(*boss), "05:00 ~ 06:00");
}

TEST_F(Timetable, ShowsContentsNearTheirOpeningHours) {
  struct {
    int day, hour, minute, second;
    const char* rows;
  } cases[] = {
      {6, 8, 49, 0, ""},  // a Monday
      {6, 8, 49, 1, "Arena "},
      {6, 8, 59, 1, ""},  // less than a minute before it opens
      {6, 9, 0, 0, "Arena "},
      {6, 9, 30, 0, "Arena "},
      {6, 9, 59, 1, ""},
      {7, 9, 30, 0, ""},
      {6, 11, 50, 0, ""},
      {6, 11, 50, 1, "ShowDownSingle "},
      {6, 12, 30, 0, "ShowDownSingle "},
      {6, 12, 30, 1, ""},
      {6, 19, 49, 0, ""},
      {6, 19, 49, 1, "WorldBoss "},
      {6, 19, 59, 0, "WorldBoss "},
      {6, 19, 59, 1, ""},
      {6, 20, 49, 0, ""},
      {6, 20, 49, 1, "WorldBoss "},
      {6, 20, 59, 0, "WorldBoss "},
      {6, 20, 59, 1, ""},
      {6, 21, 30, 0, ""},
  };
  for (auto& c : cases) {
    // `times` is kept between the cases, so an empty result also proves that the row of an earlier
    // case was removed.
    clock.set({2020, 1, c.day, c.hour, c.minute, c.second});
    EXPECT_EQ(rows(), c.rows) << c.day << ", " << c.hour << ":" << c.minute << ":" << c.second;
  }
}

TEST_F(Timetable, FindsTheCurrentOrNextPeriod) {
  clock.set({2020, 1, 6, 13, 0, 0});
  // The period at 12:00 is over, so the next one is from 15:00 to 15:30, 7200 to 9000 seconds
  // away. With two periods a day, Sunday has the indices 0 and 1 and Monday 2 and 3.
  auto next = BattleStatusTimes::hoursOf("valley");
  // The second period on Monday.
  EXPECT_EQ(std::tuple(next->toStart, next->toEnd, next->round), std::tuple(7200, 9000, 3));
  EXPECT_FALSE(next->isOpen());
  clock.set({2020, 1, 6, 15, 0, 0});
  EXPECT_TRUE(BattleStatusTimes::hoursOf("valley")->isOpen());
  // The arena has closed at 10:00, so it opens a week later at 09:00, which is six hours less than
  // seven days from now.
  EXPECT_EQ(BattleStatusTimes::hoursOf("arena")->toStart, (7 * 24 - 6) * 3600);
  EXPECT_FALSE(BattleStatusTimes::hoursOf("nowhere"));
}

TEST_F(Timetable, ShowsRowsFromTheServer) {
  // No opening hours are near at this time, so only rows from the server can appear.
  clock.set({2020, 1, 6, 2, 0, 0});
  constexpr int quiet = int(GuildPvPSeasonPhase::OffSeason);
  struct {
    ContentType content;
    int phase, end;
    bool isInGuild;
    const char* rows;
  } cases[] = {
      {Battle_GuildPvP, 0, 9000, true, "GuildPvP "}, {Battle_GuildPvP, 0, 9000, false, ""},
      {Battle_GuildPvP, quiet, 900, true, ""},       {Battle_GuildPvP, quiet, 600, true, "GuildPvP "},
      {Battle_GuildPvP, quiet, -1, true, ""},        {Battle_Castle, 3, 900, true, ""},
      {Battle_Castle, 2, 900, true, "Castle "},      {Battle_FieldBoss, 0, 900, false, "FieldBoss "},
      {Battle_FieldBoss, 0, -1, false, ""},
  };
  for (auto& c : cases) {
    // Drops the rows of the previous case, which would otherwise show up in this one.
    times = {};
    setServerRow(c.content, c.phase, c.end);
    EXPECT_EQ(rows(c.isInGuild), c.rows) << toText(c.content) << c.phase << ", " << c.end;
  }
  times = {};
  setServerRow(Battle_GuildPvP, 0, 900);
  setServerRow(Battle_FieldBoss, 0, 900);
  EXPECT_EQ(rows(), "GuildPvP FieldBoss ");
  times.clearServerRows();
  EXPECT_EQ(rows(), "GuildPvP FieldBoss ") << "rows must stay until the server replies";
  times.replaceServerRows(empty);
  EXPECT_EQ(rows(), "");
}

}  // namespace
}  // namespace Kelvo
