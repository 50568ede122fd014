/*
 * Registers the classes of the guild screens with the user interface, in one function that sorts
 * them into windows, a popup with its own folder, and components. The classes are passed as
 * template arguments, so renaming or removing one breaks the build here, while a new class without
 * an entry still compiles. Some come from a header with another name, such as
 * GuildAttendanceWidget from GuildBasicWidget.h.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/guild/battles/CastleBattleResultPopUp.h"
#include "Kelvo/screens/guild/battles/GuildBattleFieldResultWindow.h"
#include "Kelvo/screens/guild/battles/GuildBattleFieldWindow.h"
#include "Kelvo/screens/guild/battles/GuildCastleBattleWindow.h"
#include "Kelvo/screens/guild/battles/GuildCastleBidWindow.h"
#include "Kelvo/screens/guild/battles/GuildExpDungeonWidget.h"
#include "Kelvo/screens/guild/battles/GuildHistoryWidget.h"
#include "Kelvo/screens/guild/battles/GuildPvPWidget.h"
#include "Kelvo/screens/guild/battles/GuildPvPWindow.h"
#include "Kelvo/screens/guild/battles/GuildRaidParticipants.h"
#include "Kelvo/screens/guild/battles/GuildRaidStoneWidget.h"
#include "Kelvo/screens/guild/battles/GuildRaidsWidget.h"
#include "Kelvo/screens/guild/battles/PvpKillPopUp.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildCreateWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/GuildNewsItem.h"
#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"
#include "Kelvo/screens/guild/GuildStoreWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/managing/GuildManageBasicWidget.h"
#include "Kelvo/screens/guild/managing/GuildManageMembersWidget.h"
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"
#include "Kelvo/screens/guild/managing/GuildMarkChangeWidget.h"
#include "Kelvo/screens/guild/members/GuildDonateWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberDonateHistoryWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberInfoWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberItemWidget.h"
#include "Kelvo/screens/guild/members/GuildMembersWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionFilterWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionWindow.h"
#include "Kelvo/screens/guild/unions/UnionWidget.h"

namespace Kelvo {

void addGuildClasses() {
  // Pages go here, including those that open inside another page, such as GuildDonateWidget. The
  // base class does not decide the group: GuildRaidParticipantList derives from WidgetBase and is
  // still listed here. Names are in alphabetical order, which makes a missing or double entry easy
  // to find.
  addWindows<GuildBasicWidget, GuildBattleFieldResultWindow, GuildBattleFieldWindow, GuildCastleBattleWindow,
             GuildCastleBidWindow, GuildCastleStoreWidget, GuildCreateWidget, GuildDonateWidget, GuildExpDungeonWidget,
             GuildInfoChangeWidget, GuildInfoWindow, GuildListWindow, GuildManageApplicantsWidget,
             GuildManageBasicWidget, GuildManageMembersWidget, GuildManagerWindow, GuildMarkChangeWidget,
             GuildMemberChangeWidget, GuildMemberDonateHistoryWidget, GuildMembersWidget, GuildPvPWidget,
             GuildPvPWindow, GuildRaidParticipantList, GuildRaidsWidget, GuildStoreWidget, GuildUnionWidget,
             GuildUnionWindow, GuildWindow>();
  // This call takes its folder as an argument, which the other two do without. The path is a plain
  // string, so a wrong one is not noticed when compiling.
  addScreens<CastleBattleResultPopUp>("ui/popups/");
  // Parts that a page or a list contains, again in alphabetical order. GuildAttendanceWidget
  // belongs here although GuildBasicWidget, from the same header, is a window.
  addComponents<GuildAttendanceWidget, GuildBattleFieldStateWidget, GuildCastleParticipantItem, GuildCastleWidget,
                GuildExpDungeonItemWidget, GuildHistoryItem, GuildHistoryItem_Raid, GuildHistoryWidget,
                GuildListItemWidget, GuildMarkUploadCustomWidget, GuildMemberDonateHistoryItem, GuildMemberInfoWidget,
                GuildMemberItemWidget, GuildNewsItem, GuildPvPRankingItem, GuildRaidItemWidget,
                GuildRaidParticipantItem, GuildRaidStoneItem, GuildRaidStoneWidget, GuildSimpleInfoWidget,
                GuildUnionFilterListItem, GuildUnionFilterWidget, GuildUnionItemWidget, PvpKillPopUp, UnionListItem,
                UnionWidget>();
}

}  // namespace Kelvo
