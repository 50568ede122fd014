/*
 * Shows chat channels and whisper partners as tabs, each with a badge for unread messages. Set()
 * fills a tab and tells its badge through watch() what to look at; Check() then gives the badge's
 * state. Channel badges compare the newest message with seenChannels, which they share, while
 * whisper badges ask WhisperManager. SetOff() marks a channel as read.
 */
#include "Kelvo/screens/social/chat/ChatTab.h"

#include "engine/ResetAtStart.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChatTab, WhisperTab)

// --- badges

// What the player has read. It isn't stored in the badges, since the rows of the list are reused for other channels.
struct SeenChannel {
  Ref<ChatLog> last;
  bool isLit = false;
};
static Dict<ChatType, SeenChannel>& seenChannels = resetAtStart(empty);
static SeenChannel& seenOf(ChatType channel) { return seenChannels.getOrAdd(channel); }
void ChatNotifierWidget::clearSeenChannels() { seenChannels.clear(); }

static Ref<ChatLog> lastOf(ChatType channel) {
  return ChatClient::Instance ? ChatClient::Instance->GetLastChatLog(channel) : nullptr;
}

void ChatNotifierWidget::plain(Node& node) {
  NotifierWidget::plain(node);
  using enum NotifierManager::NotifyType;
  node.get<ChatNotifierWidget>()->types = {Chat, Whisper, FamilyChat};
}

void ChatNotifierWidget::watch(ChatType chatType) {
  chatType_ = chatType;
  Register();
  Invalidate();
}

int ChatNotifierWidget::Check() {
  auto& seen = seenOf(chatType_);
  auto last = lastOf(chatType_);
  bool isOpen = ChatWindow::instance && ChatWindow::instance->isFullOpened();
  // A new message lights the badge unless the window is fully open. It then stays lit until
  // SetOff(), even if Check() runs again with the window open. A channel without messages leaves
  // the state alone.
  if (last && last != seen.last && !isOpen) seen.isLit = true;
  return seen.isLit;
}

void ChatNotifierWidget::SetOff() {
  // Remembers the newest message as read, so that the same one can't light the badge again.
  seenOf(chatType_) = {lastOf(chatType_), false};
  NotifierWidget::SetOff();
}

void WhisperNotifierWidget::plain(Node& node) {
  NotifierWidget::plain(node);
  node.get<WhisperNotifierWidget>()->types = {NotifierManager::NotifyType::Whisper};
}

void WhisperNotifierWidget::watch(uint64_t id) {
  id_ = id;
  Register();
  Invalidate();
}

int WhisperNotifierWidget::Check() {
  auto whispers = WhisperManager::instance ? WhisperManager::instance->Get(id_) : nullptr;
  return whispers && whispers->isUnread;
}

// --- tabs

template <class Badge>
static void addBadge(Node& node) {
  // The base must build the node first, since the TabMenu is fetched from it afterwards.
  TabMenu::plain(node);
  auto& tab = *node.get<TabMenu>();
  PlainParts::useSmallText(node);
  tab.notifier = addPlain<Badge>(node, "badge");
  tab.notifier->node().findBelow("Icon")->rect()->setAnchoredPos({14, -look.line / 2});  // the list clips the rest
}

void ChatTab::plain(Node& node) { addBadge<ChatNotifierWidget>(node); }
Live<ChatNotifierWidget> ChatTab::badge() const {
  return notifier ? notifier->node().get<ChatNotifierWidget>() : nullptr;
}

static Text nameOf(ChatType channel, const Text& fieldId) {
  // Only the public tab is named after its field; with no field entered it reads as not connected.
  if (channel != ChatType::Public) return LocalStringMgr::getString("chattype", toText(channel));
  return fieldId.isEmpty() ? LocalStringMgr::getString("chattype", "notconnected")
                           : LocalStringMgr::getString("fieldnames", fieldId);
}

void ChatTab::Set(ChatType chatType, bool selected, Callback<ChatType> pick, const Text& enteredChatFieldId) {
  setText(nameOf(chatType, enteredChatFieldId));
  setSelected(selected);
  // Tabs are reused: without this, a click would also pick the channel shown before.
  callback.clear();
  callback.add(*this, [=](ChatTab&, TabMenu&) { pick(chatType); });
  if (auto mark = badge()) mark->watch(chatType);
}

void WhisperTab::plain(Node& node) { addBadge<WhisperNotifierWidget>(node); }
Live<WhisperNotifierWidget> WhisperTab::badge() const {
  return notifier ? notifier->node().get<WhisperNotifierWidget>() : nullptr;
}

void WhisperTab::Set(uint64_t id, bool selected, Callback<uint64_t> pick) {
  // Clears the former partner's name until the new one arrives; with the same id the text stays,
  // so it doesn't flicker.
  if (std::exchange(teamId_, id) != id) setText("");
  setSelected(selected);
  callback.clear();
  callback.add(*this, [=](WhisperTab&, TabMenu&) { pick(id); });
  if (auto mark = badge()) mark->watch(id);
  // The answer may come after the tab is gone or shows somebody else, so it is dropped unless the
  // id still matches. A null avatar gives the name "Deleted".
  AvatarManager::Get(id, node(), [self = Live(*this)](uint64_t of, auto& avatar) {
    if (self && self->teamId_ == of) self->setText(avatar ? avatar->teamName : translated("Deleted"));
  });
}

}  // namespace Kelvo
