/*
 * Keeps the latest chat messages on the main screen as one block of text, with a row of buttons
 * for emotions, saved lines and the background. plain builds the widgets, onWake connects the
 * buttons, and onBegin subscribes to the chat client and restores the background. An incoming log
 * goes through addChat, which filters and formats it, stores the text in latests_ and rewrites the
 * whole label from that list. The toggle's state is written through serialize and read back in
 * deserialize, both under one key.
 */
#include "Kelvo/screens/social/chat/ChatWindowMini.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ChatWindowMini)

// Above the joystick in portrait, and to the right of it in landscape.
void ChatWindowMini::plain(Node& node) {
  using namespace PlainParts;
  using namespace HudLook;
  constexpr Vector2 size{272, 178};  // in landscape on a tablet, the quick slots begin beside it
  constexpr float line = 44, press = 44;
  setFixedLayout(node, size);
  pin(node, {0, 0}, {});
  auto& place = node.add<PositionByOrientation>();
  place.landscape = {232, 16};
  place.portrait = {edge, 256};

  auto& back = addPlate(node, "background", {1, 1, 1, 1});
  // The 46 units (line + 2) left free here hold the row of buttons, so 132 of the 178 remain for
  // messages.
  stretch(back.node(), {0, 0}, {1, 1}, {}, {0, line + 2});
  back.colour = {0, 0, 0, glass.a};  // dark enough to read messages in front of snow
  back.round = look.round;
  back.hitTarget = true;
  background = back;
  Btn_Open = back.node().add<Button>();
  // Five wrapped messages can be taller than the plate. The text is aligned to the bottom, so the
  // mask cuts the oldest lines and the newest stay visible.
  back.node().add<Mask>();
  auto& log = addPane(back.node(), "log");  // a direct child of the button would shrink instead of wrapping
  messages = addText(log, "messages", {}, {}, look.small);
  messages->setWraps(true);
  messages->side = TextSide::Left;
  messages->height = TextHeight::Bottom;
  messages->rect().fill({look.gap, 2});
  auto& unread = addPlain<NotifierWidget>(back.node(), "unread");
  unread.types = {NotifierManager::NotifyType::Whisper};
  unread.notifyIcon->rect()->setAnchoredPos({size.x - 14, -14});  // within the mask

  emotionWidget = addPlain<EmotionWidget>(node, "emotionWidget");
  Rect::of(emotionWidget->node()).setSize({2 * press + gap, line});
  pin(emotionWidget->node(), {0, 1}, {});
  // Each tab gets half the width less half a gap, (2 * 44 + gap) / 2 - gap / 2 = 44, which makes
  // it as wide as the other buttons.
  stretch(*emotionWidget->Tab_Ani, {0, 0}, {0.5f, 1}, {}, {gap / 2, 0});
  stretch(*emotionWidget->Tab_Emoticon, {0.5f, 0}, {1, 1}, {gap / 2, 0}, {});
  makeIconButton(emotionWidget->Tab_Ani->node(), "moves");
  makeIconButton(emotionWidget->Tab_Emoticon->node(), "faces");
  Btn_Macro = addTextButton(node, "Btn_Macro", {}, {press, line}, "");
  makeIconButton(Btn_Macro->node(), "lines");
  pin(Btn_Macro->node(), {0, 1}, {2 * (press + gap), 0});
  backgroundToggle = addPlain<Toggle>(node, "Light");
  auto& light = backgroundToggle->node();
  Rect::of(light).setSize({press, line});
  pin(light, {1, 1}, {});
  makeIconButton(light, "light");
  macroWidget = addPlain<MacroChatWidget>(node, "macroWidget");
  auto& macros = Rect::of(macroWidget->node());
  macros.setAnchors({0, 1}, {0, 1});
  macros.setPivot({0, 0});
  macros.setAnchoredPos({0, look.gap});
}

void ChatWindowMini::onWake() {
  GUIHelper::AddButtonHandler(Btn_Open, *this, &ChatWindowMini::ToggleChatWindow);
  GUIHelper::AddButtonHandler(Btn_Macro, *this,
                              [](ChatWindowMini& self) { self.macroWidget->Show(!self.macroWidget->isActive()); });
}

void ChatWindowMini::onBegin() {
  WriteChatHistory("");
  if (auto chat = ChatClient::Instance) chat->OnChat.add(*this, &ChatWindowMini::addChat);
  if (emotionWidget)
    emotionWidget->init([self = Live(*this)](Ptr<const EmotionData> emotion) {
      // The panel may be gone when an emotion is picked, hence the check of self. The list stays
      // open if send returns false.
      if (self && EmotionWidget::send(ChatType::Public, emotion)) self->emotionWidget->Hide();
    });
  // Loading comes before the subscription below. Otherwise setting the toggle could run
  // onBackground and store the value that was just read.
  deserialize();
  if (backgroundToggle) backgroundToggle->onChanged.add(*this, [](ChatWindowMini& self, bool) { self.onBackground(); });
}

// --- messages

static std::string_view colourOf(ChatType channel) {
  switch (channel) {
    case ChatType::System:
      return "ffaa00";
    case ChatType::Guild:
      return "ccff00";
    case ChatType::Party:
      return "00ffff";
    case ChatType::World:
      return "ffdd00";
    case ChatType::Global:
      return "ffaadd";
    case ChatType::Whisper:
      return "ffff99";
    // Public ends up here. The empty colour makes coloured return the text without a tag.
    default:
      return {};
  }
}
static Text coloured(std::string_view colour, const Text& text) {
  return colour.empty() ? text : Text(format("<color=#{0}>{1}</color>", colour, text));
}

Text ChatWindowMini::ApplyChatMessage(const ChatLog& log) {
  if (log.senderId == 0 || log.isSystemMsg)
    return coloured("ffaa00", format("[{0}]{1}", translated("System"), log.msg));
  auto text = log.msg.str();
  std::ranges::replace(text, '\n', ' ');  // the next line could pretend to be from somebody else
  // An empty message stands for an emotion. Its own colour tag ends up inside the channel's tag,
  // so 99ccff is what shows, even in a guild line.
  if (text.empty()) text = coloured("99ccff", LocalStringMgr::getString("emotionmsg", log.emotion, true)).str();
  return format("[{0}]{1}", log.senderName, coloured(colourOf(log.type), text));
}

void ChatWindowMini::addChat(const Ref<ChatLog>& log) {
  bool isLoud = log->type == ChatType::World || log->type == ChatType::Global;
  // The value 1 hides World and Global here. A message dropped this way isn't stored, so changing
  // the option later doesn't bring it back.
  if (isLoud && OptionManager::options().miniChatWorldOn.get() == 1) return;
  latests_.add(ApplyChatMessage(*log));
  if (latests_.size() > MaxLatests) latests_.removeAt(0);
  WriteChatHistory(join(latests_, "\n"));
}

void ChatWindowMini::WriteChatHistory(const Text& text) {
  if (messages) messages->setText(text);
}

void ChatWindowMini::ToggleChatWindow() {
  auto window = MainUI::chatWindow();
  if (!window) return;
  // Closing comes before the lock check, so a window that is already open can be closed even while
  // chat is locked.
  if (window->isFullOpened()) return window->Hide();
  if (!ContentsLockManager::isLocked(ContentLockType::Chat)) window->Show(0, ChatWindow::MenuCategory::Chat);
}

// --- background

static constexpr auto ChatBg = "0";

Text ChatWindowMini::serialize() { return backgroundToggle && backgroundToggle->on() ? "True" : "False"; }

void ChatWindowMini::deserialize() {
  auto saved = ClientSaveData::HeroDependency::Get<ChatWindowMini>(Session::teamId(), ChatBg);
  // Anything but "true" in some letter case, an empty text included, selects the dark background.
  if (backgroundToggle) backgroundToggle->setOn(equalsIgnoreCase(saved.view(), "true"));
  showBackground();
}

void ChatWindowMini::showBackground() {
  float light = backgroundToggle && backgroundToggle->on() ? 1 : 0;
  GUIHelper::setColorWithoutAlpha(background, {light, light, light, 1});
}

void ChatWindowMini::onBackground() {
  showBackground();
  // With a team id of 0 there is no character to store the setting for, so only the colour
  // changes.
  if (Session::teamId()) ClientSaveData::HeroDependency::Set(Session::teamId(), *this, ChatBg);
}

}  // namespace Kelvo
