/*
 * Fills a row of the event log from one entry: its age, text, icon and the action of a press. The
 * entry's container and builder supply the content, so the row treats entries alike, except for
 * the background of a LocalPvpLog.
 */
#include "Kelvo/screens/social/SystemLogItem.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/screens/social/SystemMsgBuilder.h"
#include "Kelvo/screens/social/SystemMsgStore.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SystemLogItem)

void SystemLogItem::onWake() {
  if (parentTr) parentWidth_ = parentTr->size().x;
  // The check keeps a label that already has a handler from getting a second one.
  if (msg && !msg->node().get<TextLinkHandler>()) TextLinkHandlerHelper::addTextLinkHandler(*msg);
}

void SystemLogItem::Set(const Ref<SystemMsgContainer>& log) {
  if (!log) return;
  UITimeUpdater::SetElapsedTimeForChat(elapsed, log->Time);
  msg->setText(log->BuildString());
  auto icon = log->builder->icon(*log->msg);
  if (icon) GUIHelper::setSprite(img, *icon);
  imgBg->node().setActive(icon.has_value());
  imgBg->setEnabled(log->msg.as<LocalPvpLog>() == nullptr);  // its picture has a frame of its own
  // The handler holds `log` itself, so a press acts on the entry that was set last.
  if (btn) GUIHelper::SetButtonHandler(btn, *this, [log](SystemLogItem&) { log->OnClick(); });
}

}  // namespace Kelvo
