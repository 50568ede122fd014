#include "Kelvo/Classes.h"

#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildBattleFieldResultWindow.h"
#include "Kelvo/screens/guild/GuildCreateWidget.h"
#include "Kelvo/screens/guild/GuildDonateWidget.h"
#include "Kelvo/screens/guild/GuildHistoryWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/GuildMarkCell.h"
#include "Kelvo/screens/guild/GuildMemberDonateHistoryWidget.h"
#include "Kelvo/screens/guild/GuildMemberInfoWidget.h"
#include "Kelvo/screens/guild/GuildMemberItemWidget.h"
#include "Kelvo/screens/guild/GuildMembersWidget.h"
#include "Kelvo/screens/guild/GuildNewsItem.h"
#include "Kelvo/screens/guild/GuildSimpleInfoWidget.h"
#include "Kelvo/screens/guild/GuildStoreWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/PvpKillPopUp.h"

namespace Kelvo {

void addGuildClasses() {
  addComponentClasses({
      &componentClass<GuildAttendanceWidget>(),
      window<GuildBasicWidget>(),
      window<GuildBattleFieldResultWindow>(),
      window<GuildCreateWidget>(),
      window<GuildDonateWidget>(),
      &componentClass<GuildHistoryItem>(),
      &componentClass<GuildHistoryWidget>(),
      window<GuildInfoWindow>(),
      &componentClass<GuildListItemWidget>(),
      window<GuildListWindow>(),
      &componentClass<GuildMarkCell>(),
      &componentClass<GuildMemberDonateHistoryItem>(),
      window<GuildMemberDonateHistoryWidget>(),
      &componentClass<GuildMemberInfoWidget>(),
      &componentClass<GuildMemberItemWidget>(),
      window<GuildMembersWidget>(),
      &componentClass<GuildNewsItem>(),
      &componentClass<GuildSimpleInfoWidget>(),
      window<GuildStoreWidget>(),
      window<GuildWindow>(),
      &componentClass<PvpKillPopUp>(),
  });
}

}  // namespace Kelvo
