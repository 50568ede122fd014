#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

// A character's tickets for one type of content, which is stored in subId. Free tickets are renewed each game day, paid
// ones are kept. Depending on the content, an entry costs a fixed number of tickets, or one for each second of the
// stay.
struct TicketSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(1260)
  TicketSchema() = default;
  TicketSchema(uint64_t team, ContentType content, int currentDay);

  int remainFree = 0;
  int remainPaid = 0;
  int changedDay = 0;  // game day of the last renewal
  int paidCount = 0;   // number of recharges on that day
  FIELDS(base<TeamCombinedElementSchemaBase>(this), remainFree, remainPaid, changedDay, paidCount)

  ContentType contentType() const { return ContentType(subId); }
  static int getDefault(ContentType content);
  static int getRechargeableTime(ContentType content);

  int getRemain(int currentDay) const;  // includes a renewal that is due
  int getPaidCount(int currentDay) const { return currentDay == changedDay ? paidCount : 0; }
  void ResetIfDayChanged(int currentDay);
  void AddPaid(int val, int currentDay);

  // These use free tickets first, and no more than there are. Callers have to check beforehand whether there are
  // enough.
  void useSimple(int used, int currentDay);
  int useTimedTicket(uint32_t startUsec, uint32_t endUsec);  // charges each game day; returns the tickets used
  // Returns whether the stay needs more tickets than there are on any of its days.
  static bool IsOutOfTimedTicket(uint32_t startUsec, uint32_t endUsec, ContentType content, int changedDay,
                                 int remainFree, int remainPaid);
  static int CalcUsedTicket(uint32_t from, uint32_t to) { return to > from ? int(to - from) : 0; }

 private:
  int take(int used);
};

}  // namespace KelvoBattleLib
