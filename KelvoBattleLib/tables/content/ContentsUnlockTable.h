#pragma once
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct GuildJoinStateSchema;
struct TeamInfo;

ENUM(UnlockParamType, None, Level, Maintenance, UnderDevelop, HasGuild = 11, HasRaid, QuestChapter = 21, Quest,
     AdultOnly);
ENUM(TicketType, None, Time, Entrance);

// Condition that has to hold before a content opens.
struct UnlockParam : Record {
  UnlockParamType type{};
  Text val;
  bool isNull() const { return false; }  // a row has all of its conditions, used or not
  FIELDS(type, val)

  int getInt() const;  // what nobody reaches for a text that is no number
};

// When a content opens, and the tickets that its entries cost.
struct ContentsUnlockData : CSVTableData {
  ContentType id{};
  List<Ref<const UnlockParam>> param;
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

  // 0 for a condition that isn't there.
  int getParamInt(int idx) const;
  int getParamInt(UnlockParamType paramType) const;  // of the first one of its kind
};

struct ContentsUnlockTable : DataTable<ContentsUnlockData> {
  // 0 for a content without a row.
  int GetDefaultTicket(ContentType content) const;
  int GetRechargeableTime(ContentType content) const;
  bool IsEntranceTicketType(ContentType content) const;

  // Whether a content is open to a character, as one without a row always is. `lockedType` is the condition that closes
  // it; of an open one it is the last condition that it had, or None.
  static bool checkState(const TeamInfo& teamInfo, const Ref<GuildJoinStateSchema>& guildJoinState,
                         Ptr<const ContentsUnlockData> data, UnlockParamType& lockedType);

  // The level that opens a slot; 999 for one that never opens.
  int getSkillSlotUnlockLevel(ShortcutSlotIdx slot) const;
  int getSkillSlotUnlockLevel(ContentType skill) const;
  std::pair<bool, UnlockParamType> getSkillPresetUnlock(const Ref<TeamInfo>& teaminfo) const;  // the second preset
  bool isUnlockable(ContentType contentType) const;  // whether it has all three conditions
};

}  // namespace KelvoBattleLib
