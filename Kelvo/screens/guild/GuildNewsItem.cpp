/*
 * Fills one row of guild news. plain() lays the row out, onWake() attaches the handler for links
 * in the message, and each call of Set() replaces both texts.
 */
#include "Kelvo/screens/guild/GuildNewsItem.h"

#include "Kelvo/screens/guild/GuildDescTool.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildNewsItem)

void GuildNewsItem::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.column, 46});
  // The message spans 0 to 0.75 of the width and the time 0.75 to 1, so the two share a line
  // without overlapping.
  tmp_msg = addLine(node, "text", {0, 0}, {0.75f, 1}, look.gap, 0);
  tmp_msg->setWraps(true);
  tmp_msg->hitTarget = true;
  tmp_date = addLine(node, "time", {0.75f, 0}, {1, 1}, 0, look.gap, TextSide::Right);
  tmp_date->colour = look.faint;
}

void GuildNewsItem::onWake() {
  if (tmp_msg) TextLinkHandlerHelper::addTextLinkHandler(*tmp_msg);
}

void GuildNewsItem::Set(const Ref<GuildNewsSchema>& news) {
  if (tmp_msg) tmp_msg->setText(GuildDescTool::buildNewsMsg(*news));
  UITimeUpdater::SetElapsedTimeForChat(tmp_date, news->time);
}

}  // namespace Kelvo
