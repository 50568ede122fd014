/*
 * Keeps count of free tickets, which are renewed each game day, and paid ones, which last until
 * they are used. Methods that change the counts first call ResetIfDayChanged() and then take() or
 * add. Timed stays are split into game days by eachDay(), which serves both the real charge and
 * the trial run.
 */
#include "KelvoBattleLib/model/items/TicketSchema.h"

#include <algorithm>

#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(TicketSchema)

TicketSchema::TicketSchema(uint64_t team, ContentType content, int currentDay)
    : TeamCombinedElementSchemaBase(team, int(content)), remainFree(getDefault(content)), changedDay(currentDay) {}

int TicketSchema::getDefault(ContentType content) {
  auto contents = Data::table<ContentsUnlockTable>();
  return contents ? contents->GetDefaultTicket(content) : 0;
}
int TicketSchema::getRechargeableTime(ContentType content) {
  auto contents = Data::table<ContentsUnlockTable>();
  return contents ? contents->GetRechargeableTime(content) : 0;
}

int TicketSchema::getRemain(int currentDay) const {
  // Only computes what a reset would give: on another day the stored free count is outdated and
  // the default counts instead.
  return remainPaid + (currentDay == changedDay ? remainFree : getDefault(contentType()));
}

void TicketSchema::ResetIfDayChanged(int currentDay) {
  if (currentDay == changedDay) return;
  remainFree = getDefault(contentType());
  changedDay = currentDay;
  // Purchases are counted per day, but remainPaid is left alone, so paid tickets carry over.
  paidCount = 0;
}

void TicketSchema::AddPaid(int val, int currentDay) {
  // Must come first, or the next reset would wipe the count of this purchase.
  ResetIfDayChanged(currentDay);
  ++paidCount;
  remainPaid += val;
}

int TicketSchema::take(int used) {
  // Free tickets go first. With 3 free and 1 paid, a use of 5 takes 3 + 1 and returns 4, so a
  // result below `used` means there were too few.
  int free = std::min(used, remainFree);
  int paid = std::min(used - free, remainPaid);
  remainFree -= free;
  remainPaid -= paid;
  return free + paid;
}

void TicketSchema::useSimple(int used, int currentDay) {
  ResetIfDayChanged(currentDay);
  take(used);
}

// Calls `spend` with each game day of a stay and the number of seconds on that day, until it returns false.
static void eachDay(uint32_t start, uint32_t end, FunctionRef<bool(int day, int seconds)> spend) {
  int last = TimeUtil::calcGameDay(end);
  for (int day = TimeUtil::calcGameDay(start); day <= last; ++day) {
    // Clips the stay to this day: the first day begins at start, the last one stops at end, and
    // days between count in full.
    auto from = std::max(start, TimeUtil::CalcEndOfDayInUSec(day - 1));
    auto to = std::min(end, TimeUtil::CalcEndOfDayInUSec(day));
    if (!spend(day, TicketSchema::CalcUsedTicket(from, to))) return;
  }
}

int TicketSchema::useTimedTicket(uint32_t startUsec, uint32_t endUsec) {
  int taken = 0;
  eachDay(startUsec, endUsec, [&](int day, int used) {
    // Each day is paid from its own free tickets; those left over from the day before are gone.
    ResetIfDayChanged(day);
    taken += take(used);
    return true;
  });
  return taken;
}

bool TicketSchema::IsOutOfTimedTicket(uint32_t startUsec, uint32_t endUsec, ContentType content, int changedDay,
                                      int remainFree, int remainPaid) {
  // Works on a temporary record, so the check uses up nothing. The given counts replace the
  // constructor's default.
  TicketSchema tickets(0, content, changedDay);
  tickets.remainFree = remainFree;
  tickets.remainPaid = remainPaid;
  bool isOut = false;
  eachDay(startUsec, endUsec, [&](int day, int used) {
    tickets.ResetIfDayChanged(day);
    isOut = tickets.take(used) < used;
    // Stops at the first day that falls short; otherwise a later day with new free tickets would
    // set isOut back to false.
    return !isOut;
  });
  return isOut;
}

}  // namespace KelvoBattleLib
