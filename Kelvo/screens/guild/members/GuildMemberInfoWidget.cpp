/*
 * Shows a guild member's character, equipment and costumes from details fetched from the server.
 * Set fills the avatar at once, hides the description and sends the request; the reply fills the
 * other parts. OnToggle swaps equipment and costumes, and Show(false) cleans up the model.
 */
#include "Kelvo/screens/guild/members/GuildMemberInfoWidget.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildMemberInfoWidget)

using SceneHelper::setActive;

void GuildMemberInfoWidget::Set(const Ref<GuildMemberInfo>& member) {
  info = member;
  if (avatar) avatar->Set(member->teamId, member->GetName());
  if (ToggleCostume) {
    // Set runs again for each member. Without the clear, OnToggle would be added once more every
    // time.
    ToggleCostume->callback.clear();
    ToggleCostume->callback.add(*this, &GuildMemberInfoWidget::OnToggle);
  }
  // Hidden until the reply, so that the former member's description doesn't stand beside the new
  // avatar.
  setActive(desc, false);
  auto request = make<GuildGetMemberInfo>();
  request->memberId = member->teamId;
  NetMsgExtension::RequestWithLock(request, *this,
                                   [member](GuildMemberInfoWidget& self, GuildGetMemberInfo::Result& reply) {
                                     // By now the widget may be gone or show someone else, whose
                                     // details must not be overwritten by these.
                                     if (self.isDestroyed() || self.info != member) return;
                                     auto& details = *reply.teamInfo;
                                     setActive(self.desc, true);
                                     if (self.modelViewer)
                                       self.modelViewer->LoadCharacter(details.monsterInfo, "LobbyAni_stand");
                                     if (self.desc) self.desc->Set(details.monsterInfo, details.guildJoinState);
                                     if (self.equips)
                                       self.equips->Set(details.monsterInfo, 0, details.allowCheckStat, {});
                                     if (self.costumes)
                                       self.costumes->Set(details.monsterInfo, details.allowCheckStat, {});
                                   });
}

void GuildMemberInfoWidget::OnToggle(TabMenu& tab) {
  setActive(equips, tab.selected());
  setActive(costumes, !tab.selected());
}

void GuildMemberInfoWidget::Show(bool show) {
  // Nothing here loads the model again on Show(true). It comes back with the reply to the next
  // Set.
  if (!show && modelViewer) modelViewer->Cleanup();
  WidgetBase::Show(show);
}

}  // namespace Kelvo
