/*
 * Checks how tickets are renewed and charged across game days 7 and 8. The fixture's table row
 * supplies the daily free amount, and its records start on day 7. Stays are placed around the
 * midnight between the two days, so that one can draw on both.
 */
#include "KelvoBattleLib/model/items/TicketSchema.h"

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

constexpr auto dungeon = ContentType::Battle_ExpDungeon;

class Tickets : public WithItems {
 protected:
  Tickets() {
    auto row = make<ContentsUnlockData>();
    row->id = dungeon;
    row->defaultTickets = 1800;
    row->rechargeableTime = 600;
    table<ContentsUnlockTable>()->Add(row);
  }
  static TicketSchema tickets(int free, int paid) {
    TicketSchema tickets(1, dungeon, 7);
    tickets.remainFree = free;
    tickets.remainPaid = paid;
    return tickets;
  }

  FixedClock clock;
  uint32_t midnight = TimeUtil::CalcEndOfDayInUSec(7);
};

TEST_F(Tickets, FreeOnesAreRenewedEachDay) {
  auto t = tickets(3, 20);
  EXPECT_EQ(t.getRemain(7), 23);
  // A due renewal counts without being stored: 1800 new free tickets plus the 20 paid ones.
  EXPECT_EQ(t.getRemain(8), 1820);
  EXPECT_EQ(t.changedDay, 7);
  t.useSimple(5, 7);
  EXPECT_EQ(t.remainFree, 0);
  EXPECT_EQ(t.remainPaid, 18);
  t.AddPaid(10, 7);
  t.AddPaid(10, 7);
  EXPECT_EQ(t.getPaidCount(7), 2);
  EXPECT_EQ(t.getPaidCount(8), 0);
  // Day 8 has 1800 + 38 tickets, so a charge of 2000 uses them up and stops at 0.
  t.useSimple(2000, 8);
  EXPECT_EQ(t.getRemain(8), 0);
  EXPECT_EQ(t.paidCount, 0);
  EXPECT_EQ(TicketSchema::getRechargeableTime(dungeon), 600);
}

TEST_F(Tickets, StaysAreChargedPerGameDay) {
  // In the third case day 7 has just 30 + 60 tickets for 100 seconds and day 8 gives 50, so 140
  // are taken.
  struct Case {
    uint32_t from, to;
    int free, paid;
    int taken, freeLeft, paidLeft;
    bool isOut;
  } cases[] = {
      {midnight - 5000, midnight - 4400, 1800, 0, 600, 1200, 0, false},
      {midnight - 100, midnight + 50, 30, 200, 150, 1750, 130, false},
      {midnight - 100, midnight + 50, 30, 60, 140, 1750, 0, true},
      {midnight + 50, midnight - 100, 30, 60, 0, 1800, 60, false},
  };
  for (auto& c : cases) {
    EXPECT_EQ(TicketSchema::IsOutOfTimedTicket(c.from, c.to, dungeon, 7, c.free, c.paid), c.isOut);
    auto t = tickets(c.free, c.paid);
    EXPECT_EQ(t.useTimedTicket(c.from, c.to), c.taken);
    EXPECT_EQ(t.remainPaid, c.paidLeft);
    if (c.taken > 0) EXPECT_EQ(t.remainFree, c.freeLeft);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
