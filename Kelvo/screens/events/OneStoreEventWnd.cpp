/*
 * Requests a pin from the server, shows it, and opens the event's web address when the player
 * presses the button. Show() starts the request, and its reply makes the window visible.
 */
#include "Kelvo/screens/events/OneStoreEventWnd.h"

#include "engine/platform/Device.h"
#include "engine/ui/Label.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OneStoreEventWnd)

void OneStoreEventWnd::onWake() {
  GUIHelper::AddButtonHandler(Btn_Apply, *this, [](OneStoreEventWnd& self) { device().openAddress(self.url_); });
}

void OneStoreEventWnd::Show() {
  // The address is set by the reply, so until then a press would open an empty one.
  GUIHelper::SetInteractable(Btn_Apply, false);
  NetMsgExtension::RequestWithLock(make<ApplyOneStoreEvent>(), *this,
                                   [](OneStoreEventWnd& self, ApplyOneStoreEvent::Result& reply) {
                                     // The window can be destroyed while the request is under way.
                                     if (self.isDestroyed()) return;
                                     self.node().setActive(true);
                                     if (self.pin) self.pin->setText(reply.pin);
                                     self.url_ = Data::table<GameParameters>()->OneStoreEventUrl;
                                     GUIHelper::SetInteractable(self.Btn_Apply, true);
                                   });
}

}  // namespace Kelvo
