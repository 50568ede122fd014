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

// A condition for unlocking a content.
struct UnlockParam : Record {
  UnlockParamType type{};
  Text val;
  bool isNull() const { return false; }  // a row always has all of its conditions, even unused ones
  FIELDS(type, val)

  int getInt() const;  // the highest int if the text isn't a number, so that nobody meets the condition
};

// The conditions for unlocking a content, and its tickets.
struct ContentsUnlockData : CSVTableData {
  ContentType id{};
  List<Ref<const UnlockParam>> param;
  TexturePath icon;
  TicketType ticketType{};
  int defaultTickets = 0;  // free tickets per game day
  int rechargeableTime = 0;
  int maxRechargeCount = 0;
  ItemType rechargePriceType{};
  int rechargePrice = 0;
  FIELDS(id, param, icon, ticketType, defaultTickets, rechargeableTime, maxRechargeCount, rechargePriceType,
         rechargePrice)
  COLUMNS(id, exactly<3>(param), icon, ticketType, defaultTickets, rechargeableTime, maxRechargeCount,
          rechargePriceType, rechargePrice)

  // Returns 0 if there is no such condition.
  int getParamInt(int idx) const;
  int getParamInt(UnlockParamType paramType) const;  // for the first condition of this type
};

struct ContentsUnlockTable : DataTable<ContentsUnlockData> {
  // Return 0 or false for a content without a row.
  int GetDefaultTicket(ContentType content) const;
  int GetRechargeableTime(ContentType content) const;
  bool IsEntranceTicketType(ContentType content) const;

  // Returns whether a content is open to a character. A content without a row is always open. `lockedType` is set to
  // the condition that fails. If none does, it is the last condition of the row, or None without conditions.
  static bool checkState(const TeamInfo& teamInfo, const Ref<GuildJoinStateSchema>& guildJoinState,
                         Ptr<const ContentsUnlockData> data, UnlockParamType& lockedType);

  // Returns the level that unlocks a slot, or 999 if it never unlocks.
  int getSkillSlotUnlockLevel(ShortcutSlotIdx slot) const;
  int getSkillSlotUnlockLevel(ContentType skill) const;
  // Returns whether the second preset is unlocked, and the condition for it.
  std::pair<bool, UnlockParamType> getSkillPresetUnlock(const Ref<TeamInfo>& teaminfo) const;
  bool isUnlockable(ContentType contentType) const;  // whether all three conditions are in use
};

}  // namespace KelvoBattleLib
