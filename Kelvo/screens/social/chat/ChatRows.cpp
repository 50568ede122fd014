/*
 * Provides small chat views: a short message row, a message that hides itself after a few seconds,
 * and a numbered button. In the row, Set() stores the log and redraws, and Refresh() repeats the
 * redraw so that the elapsed time stays current. Its message, sender and portrait may be absent,
 * so they are tested before use.
 */
#include "Kelvo/screens/social/chat/ChatRows.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChatItemWidget, ChatWidget, ChatHotkeyItem)

void ChatItemWidget::onWake() {
  for (auto& label : {message, sender})
    if (label) TextLinkHandlerHelper::addTextLinkHandler(*label);
}

void ChatItemWidget::Set(const Ref<ChatLog>& log) {
  log_ = log;
  DoInvalidate();
}

void ChatItemWidget::DoInvalidate() {
  // May be called before Set() has supplied a message.
  if (!log_) return;
  if (message) message->setText(log_->msg);
  UITimeUpdater::SetElapsedTimeForChat(time, log_->receiveTime);
  bool hasSender = log_->senderId != 0;
  SceneHelper::setActive(portrait, hasSender);
  if (portrait && hasSender) portrait->Set(log_->senderId, log_->senderName);
  if (sender && hasSender)
    TextLinkHandlerHelper::setLinkText(*sender, "chr", log_->senderName);
  else if (sender)
    sender->setText(format("<color=red>{0}</color>", translated("System")));
}

Routine ChatItemWidget::Refresh() {
  while (true) {
    co_await seconds(60);
    DoInvalidate();
  }
}

void ChatWidget::showRecentMsg(const Text& text) {
  SceneHelper::setActive(holder, true);
  // A second message after 3 of 5 seconds starts a full 5 again.
  remaining_ = recentMsgShowTime;
  if (label) label->setText(text);
}

void ChatWidget::onFrame() {
  if (remaining_ <= 0) return;
  remaining_ -= frameTime.delta;
  if (remaining_ <= 0) SceneHelper::setActive(holder, false);
}

void ChatHotkeyItem::onWake() {
  // The handler reads idx_ and onSend_ at the click, so a later Set() takes effect without
  // registering again.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](ChatHotkeyItem& self) {
    if (self.onSend_) self.onSend_(self.idx_);
  });
}

void ChatHotkeyItem::Set(int idx, Callback<int> onSend) {
  idx_ = idx;
  onSend_ = std::move(onSend);
  if (number) number->setText(format("{0}", idx));
}

}  // namespace Kelvo
