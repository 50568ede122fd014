#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {

// A character's tickets for one content, which is its subId: free ones that are renewed each game day, and paid ones
// that stay. An entry costs some of them, or a stay one for each second.
struct TicketSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(1260)
  TicketSchema() = default;
  TicketSchema(uint64_t team, ContentType content, int currentDay);

  int remainFree = 0;
  int remainPaid = 0;
  int changedDay = 0;  // of the last renewal
  int paidCount = 0;   // recharges on that day
  FIELDS(base<TeamCombinedElementSchemaBase>(this), remainFree, remainPaid, changedDay, paidCount)

  ContentType contentType() const { return ContentType(subId); }
  static int getDefault(ContentType content);
  static int getRechargeableTime(ContentType content);

  int getRemain(int currentDay) const;  // with those that a renewal would bring
  int getPaidCount(int currentDay) const { return currentDay == changedDay ? paidCount : 0; }
  void ResetIfDayChanged(int currentDay);
  void AddPaid(int val, int currentDay);

  // These take what there is, free ones first. Who refuses an entry asks before.
  void useSimple(int used, int currentDay);
  int useTimedTicket(uint32_t startUsec, uint32_t endUsec);  // day by day; answers how many
  // Whether a stay takes more than there is on any of its days.
  static bool IsOutOfTimedTicket(uint32_t startUsec, uint32_t endUsec, ContentType content, int changedDay,
                                 int remainFree, int remainPaid);
  static int CalcUsedTicket(uint32_t from, uint32_t to) { return to > from ? int(to - from) : 0; }

 private:
  int take(int used);
};

}  // namespace KelvoBattleLib
