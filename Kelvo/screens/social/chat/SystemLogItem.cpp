/*
 * Shows an event as a row with its time, text and optional icon. Set takes all of these from the
 * container and its builder and passes a press on to the container. The size methods answer from
 * the fields of the row and do not measure the text.
 */
#include "Kelvo/screens/social/chat/SystemLogItem.h"

#include "Kelvo/screens/social/chat/SystemMsgBuilder.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SystemLogItem)

// Adds the time, the text and the icon.
void SystemLogItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float time = 90, icon = 36;
  node.add<FitContent>();
  auto& press = addPlate(node, "btn", look.row);
  press.hitTarget = true;
  press.round = look.round;
  btn = press.node().add<Button>();
  elapsed = addText(node, "elapsed", {}, {}, look.small);
  // Both anchors lie on the left edge, so the negative margin gives the label its width of 90. The
  // message starts right after it.
  stretch(elapsed->node(), {0, 0}, {0, 1}, {0, 0}, {-time, 0});
  msg = addText(node, "msg", {}, {}, look.small);
  msg->side = TextSide::Left;
  msg->setWraps(true);
  shrinkToFit(*msg);
  stretch(msg->node(), {0, 0}, {1, 1}, {time, 0}, {icon + look.gap, 0});
  imgBg = addPicture(node, "imgBg", {}, {icon, icon}, look.field);
  pin(imgBg->node(), {1, 0.5f}, {-2, 0});
  img = addPlate(imgBg->node(), "img", {});
}

void SystemLogItem::onWake() {
  // Keeps a label that already has a handler from getting a second one.
  if (msg && !msg->node().get<TextLinkHandler>()) TextLinkHandlerHelper::addTextLinkHandler(*msg);
}

float SystemLogItem::preferredSize(Axis axis) {
  if (axis == Axis::Vertical) return calculatedHeight;
  return parentTr ? parentTr->size().x : MaxWidth;
}

void SystemLogItem::Set(const Ref<SystemMsgContainer>& log) {
  if (!log) return;
  UITimeUpdater::SetElapsedTimeForChat(elapsed, log->Time);
  msg->setText(log->BuildString());
  auto icon = log->builder->icon(*log->msg);
  if (icon) GUIHelper::setSprite(img, *icon);
  // img is a child of imgBg, so this hides both.
  imgBg->node().setActive(icon.has_value());
  // Unlike the line above, this turns off only the picture of the background and leaves the icon
  // visible.
  imgBg->setEnabled(log->msg.as<LocalPvpLog>() == nullptr);  // its icon has a frame of its own
  if (btn) GUIHelper::SetButtonHandler(btn, *this, [log](SystemLogItem&) { log->OnClick(); });
}

}  // namespace Kelvo
