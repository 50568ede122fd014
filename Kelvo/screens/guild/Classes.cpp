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
