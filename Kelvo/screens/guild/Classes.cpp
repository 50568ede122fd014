#include "Kelvo/Classes.h"

#include "Kelvo/screens/guild/CastleBattleResultPopUp.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildBattleFieldResultWindow.h"
#include "Kelvo/screens/guild/GuildBattleFieldWindow.h"
#include "Kelvo/screens/guild/GuildCastleBattleWindow.h"
#include "Kelvo/screens/guild/GuildCastleBidWindow.h"
#include "Kelvo/screens/guild/GuildCreateWidget.h"
#include "Kelvo/screens/guild/GuildDonateWidget.h"
#include "Kelvo/screens/guild/GuildExpDungeonWidget.h"
#include "Kelvo/screens/guild/GuildHistoryWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/GuildManageBasicWidget.h"
#include "Kelvo/screens/guild/GuildManageMembersWidget.h"
#include "Kelvo/screens/guild/GuildManagerWindow.h"
#include "Kelvo/screens/guild/GuildMarkChangeWidget.h"
#include "Kelvo/screens/guild/GuildMemberChangeWidget.h"
#include "Kelvo/screens/guild/GuildMemberDonateHistoryWidget.h"
#include "Kelvo/screens/guild/GuildMemberInfoWidget.h"
#include "Kelvo/screens/guild/GuildMemberItemWidget.h"
#include "Kelvo/screens/guild/GuildMembersWidget.h"
#include "Kelvo/screens/guild/GuildNewsItem.h"
#include "Kelvo/screens/guild/GuildPvPWidget.h"
#include "Kelvo/screens/guild/GuildPvPWindow.h"
#include "Kelvo/screens/guild/GuildRaidParticipants.h"
#include "Kelvo/screens/guild/GuildRaidStoneWidget.h"
#include "Kelvo/screens/guild/GuildRaidsWidget.h"
#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"
#include "Kelvo/screens/guild/GuildStoreWidget.h"
#include "Kelvo/screens/guild/GuildUnionFilterWidget.h"
#include "Kelvo/screens/guild/GuildUnionWindow.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/PvpKillPopUp.h"
#include "Kelvo/screens/guild/UnionWidget.h"

namespace Kelvo {

void addGuildClasses() {
  addComponentClasses({
      {&componentClass<CastleBattleResultPopUp>(), "ui/popups/castlebattleresultpopup.template"},
      &componentClass<GuildAttendanceWidget>(),
      window<GuildBasicWidget>(),
      window<GuildBattleFieldResultWindow>(),
      &componentClass<GuildBattleFieldStateWidget>(),
      window<GuildBattleFieldWindow>(),
      window<GuildCastleBattleWindow>(),
      window<GuildCastleBidWindow>(),
      &componentClass<GuildCastleParticipantItem>(),
      window<GuildCastleStoreWidget>(),
      &componentClass<GuildCastleWidget>(),
      window<GuildCreateWidget>(),
      window<GuildDonateWidget>(),
      &componentClass<GuildExpDungeonItemWidget>(),
      window<GuildExpDungeonWidget>(),
      &componentClass<GuildHistoryItem>(),
      &componentClass<GuildHistoryItem_Raid>(),
      &componentClass<GuildHistoryWidget>(),
      window<GuildInfoChangeWidget>(),
      window<GuildInfoWindow>(),
      &componentClass<GuildListItemWidget>(),
      window<GuildListWindow>(),
      window<GuildManageApplicantsWidget>(),
      window<GuildManageBasicWidget>(),
      window<GuildManageMembersWidget>(),
      window<GuildManagerWindow>(),
      window<GuildMarkChangeWidget>(),
      &componentClass<GuildMarkUploadCustomWidget>(),
      window<GuildMemberChangeWidget>(),
      &componentClass<GuildMemberDonateHistoryItem>(),
      window<GuildMemberDonateHistoryWidget>(),
      &componentClass<GuildMemberInfoWidget>(),
      &componentClass<GuildMemberItemWidget>(),
      window<GuildMembersWidget>(),
      &componentClass<GuildNewsItem>(),
      &componentClass<GuildPvPRankingItem>(),
      window<GuildPvPWidget>(),
      window<GuildPvPWindow>(),
      &componentClass<GuildRaidItemWidget>(),
      &componentClass<GuildRaidParticipantItem>(),
      window<GuildRaidParticipantList>(),
      &componentClass<GuildRaidStoneItem>(),
      &componentClass<GuildRaidStoneWidget>(),
      window<GuildRaidsWidget>(),
      &componentClass<GuildSimpleInfoWidget>(),
      window<GuildStoreWidget>(),
      &componentClass<GuildUnionFilterListItem>(),
      &componentClass<GuildUnionFilterWidget>(),
      &componentClass<GuildUnionItemWidget>(),
      window<GuildUnionWidget>(),
      window<GuildUnionWindow>(),
      window<GuildWindow>(),
      &componentClass<PvpKillPopUp>(),
      &componentClass<UnionListItem>(),
      &componentClass<UnionWidget>(),
  });
}

}  // namespace Kelvo
