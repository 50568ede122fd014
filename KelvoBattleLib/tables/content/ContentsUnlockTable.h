#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

ENUM(UnlockParamType, None, Level, Maintenance, UnderDevelop, HasGuild = 11, HasRaid, QuestChapter = 21, Quest,
     AdultOnly);
ENUM(TicketType, None, Time, Entrance);

// What has to hold before a content opens.
struct UnlockParam : Record {
  UnlockParamType type{};
  Text val;
  bool isNull() const { return false; }  // a row has all of its conditions, used or not
  FIELDS(type, val)
};

// When a content opens, and the tickets that its entries cost.
struct ContentsUnlockData : CSVTableData {
  ContentType id{};
  List<Ref<UnlockParam>> param;
  TexturePath icon;
  TicketType ticketType{};
  int defaultTickets = 0;  // free ones for each game day
  int rechargeableTime = 0;
  int maxRechargeCount = 0;
  ItemType rechargePriceType{};
  int rechargePrice = 0;
  FIELDS(id, param, icon, ticketType, defaultTickets, rechargeableTime, maxRechargeCount, rechargePriceType,
         rechargePrice)
  COLUMNS(id, exactly<3>(param), icon, ticketType, defaultTickets, rechargeableTime, maxRechargeCount,
          rechargePriceType, rechargePrice)
};

struct ContentsUnlockTable : DataTable<ContentsUnlockData> {
  // 0 for a content without a row.
  int GetDefaultTicket(ContentType content) const;
  int GetRechargeableTime(ContentType content) const;
};

}  // namespace KelvoBattleLib
