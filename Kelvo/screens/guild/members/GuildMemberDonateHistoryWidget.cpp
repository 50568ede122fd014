/*
 * Asks the server for one member's donations and lists them beside his member row. Set starts the
 * request and marks the widget as loading; take receives the reply as well as a failure and ends
 * the loading; DoInvalidate draws whichever state holds. The id of the member set last ties each
 * answer to its request.
 */
#include "Kelvo/screens/guild/members/GuildMemberDonateHistoryWidget.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/guild/GuildLook.h"
#include "Kelvo/screens/guild/members/GuildMemberItemWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildMemberDonateHistoryItem, GuildMemberDonateHistoryWidget)

void GuildMemberDonateHistoryItem::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {look.column, 40});
  text = addLine(node, "text", {0, 0}, {0.7f, 1}, look.gap, 0);
  time = addLine(node, "time", {0.7f, 0}, {1, 1}, 0, look.gap, TextSide::Right);
}

void GuildMemberDonateHistoryItem::Set(const Ref<GuildDonateHistory>& history) {
  GUIHelper::setFormat(text, "guildnews", "donatehistory", history->skylight);
  UITimeUpdater::SetElapsedTimeForChat(time, history->time);
}

void GuildMemberDonateHistoryWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "GiftsWindow";
  addModalCloseButton(node);
  info = addPlain<GuildMemberItemWidget>(node, "member");
  auto& waits = addLocalizedText(node, "GuildWindow", "loading");
  loading = waits.node();
  grid = addPlainGrid(node, "gifts", {look.column, 40});
  grid->setEmptyText("GuildWindow", "nogifts");
}

void GuildMemberDonateHistoryWidget::Set(const Ref<GuildMemberInfo>& member) {
  if (info) {
    info->Set(member, false);
    // The row's own Set switches these buttons by the player's rights, so they have to be hidden
    // after it.
    SceneHelper::setActive(info->Btn_DonateHistory, false);
    SceneHelper::setActive(info->Btn_Degrade, false);
  }
  loading_ = true;
  memberId_ = member->teamId;
  // Drawn before the request goes out, so that the former member's gifts are hidden during the
  // wait.
  Invalidate();
  auto request = make<GuildGetDonateHistories>();
  request->teamId = memberId_;
  // A failure is passed to take as an empty list. Otherwise the loading text would stay.
  NetMsgExtension::RequestWithLock(
      request, *this,
      [id = memberId_](GuildMemberDonateHistoryWidget& self, GuildGetDonateHistories::Result& reply) {
        self.take(id, reply.histories);
      },
      [id = memberId_](GuildMemberDonateHistoryWidget& self, const ReqError&) { self.take(id, empty); });
}

void GuildMemberDonateHistoryWidget::take(uint64_t memberId, const List<Ref<GuildDonateHistory>>& histories) {
  // Drops late answers. If Set ran for member 7 and then for 9, the answer for 7 finds memberId_
  // at 9 and leaves the loading state alone.
  if (isDestroyed() || memberId != memberId_) return;
  loading_ = false;
  histories_ = histories;
  Invalidate();
  if (grid) grid->setPos(0);
}

void GuildMemberDonateHistoryWidget::DoInvalidate() {
  SceneHelper::setActive(loading, loading_);
  if (!grid) return;
  grid->setVisible(!loading_);
  if (!loading_) grid->show<GuildMemberDonateHistoryItem>(histories_);
}

}  // namespace Kelvo
