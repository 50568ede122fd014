#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/social/chat/ChatLog.h"

namespace engine {
class Toggle;
}

namespace Kelvo {

class EmotionWidget;
class MacroChatWidget;

// Shows the latest chat messages on the main screen. A press opens the chat window.
class ChatWindowMini : public Component, public ClientSaveData::HeroDependency::IHandle {
 public:
  static constexpr int MaxLatests = 5;

  Live<Label> messages;
  Live<Button> Btn_Open, Btn_Macro;
  Live<Toggle> backgroundToggle;  // light or dark; stored for each character
  Live<Image> background;
  Live<MacroChatWidget> macroWidget;
  Live<EmotionWidget> emotionWidget;
  FIELDS(messages, Btn_Open, Btn_Macro, backgroundToggle, background, macroWidget, emotionWidget)
  void plain(Node& node);

  static Text ApplyChatMessage(const ChatLog& log);  // returns the message with its colour and sender
  void ToggleChatWindow();
  void WriteChatHistory(const Text& text);

  Text serialize() override;
  void deserialize() override;
  void onWake() override;
  void onBegin() override;

 private:
  void addChat(const Ref<ChatLog>& log);
  void onBackground();
  void showBackground();

  List<Text> latests_ = empty;  // oldest first
};

}  // namespace Kelvo
