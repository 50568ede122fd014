/*
 * Requests the guild's history whenever the page is shown and lists the reply in a grid, one row
 * per entry, with raid details where the entry has them.
 */
#include "Kelvo/screens/guild/battles/GuildHistoryWidget.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/battles/GuildRaidParticipants.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildHistoryItem, GuildHistoryWidget)

void GuildHistoryItem::setRaid(const Ref<GuildRaidSchema>& info, const Ref<GuildRaidParticipant>& mine) {
  SceneHelper::setActive(raid, true);
  if (raid) raid->Set(info, mine);
}

void GuildHistoryWidget::Set(const List<Ref<GuildHistoryInfo>>& histories) {
  if (grid)
    grid->show<GuildHistoryItem>(histories, [](auto& history, GuildHistoryItem& row) {
      SceneHelper::setActive(row.raid, false);  // the row may have shown another entry before
      // Without raidInfo the raid part stays hidden; setRaid switches it on again before filling
      // it.
      if (history->raidInfo) row.setRaid(history->raidInfo, history->myParticipant);
    });
}

void GuildHistoryWidget::Show(bool show) {
  if (show)
    NetMsgExtension::RequestWithLock(make<GetGuildHistory>(), *this,
                                     [](GuildHistoryWidget& self, GetGuildHistory::Result& reply) {
                                       // The reply can arrive after the page has been destroyed,
                                       // and Set would then work on a grid that is gone.
                                       if (!self.isDestroyed()) self.Set(reply.histories);
                                     });
  WidgetWindow::Show(show);
}

}  // namespace Kelvo
