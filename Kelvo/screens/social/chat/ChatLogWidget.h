#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/ui/lists/SmartGridEx.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace KelvoBattleLib {
struct EmotionData;
}

namespace Kelvo {

class AvatarWidget;

// A chat message. Other players' messages are on the left, with photo and name, the player's own on the right, and
// system messages in the middle. The height depends on the text, which is measured once.
class ChatLogWidget : public Component, public SmartGridEx::ILayoutItem {
 public:
  Live<AvatarWidget> avatar;
  Live<Rect> messageHolder;
  Live<Image> bubble, emoji;
  Live<Label> name, message, time, server;
  Colour txtColorOther{0.93f, 0.94f, 0.96f, 1}, txtColorMy{0.93f, 0.94f, 0.96f, 1}, txtColorSys{1, 0.67f, 0, 1},
      txtColorWorld{0.16f, 0.12f, 0.02f, 1}, txtColorGlobal{0.2f, 0.05f, 0.14f, 1};
  Colour bgColorOther{0.25f, 0.3f, 0.39f, 1}, bgColorMy{0.17f, 0.44f, 0.72f, 1}, bgColorSys{0, 0, 0, 0.3f},
      bgColorWorld{1, 0.87f, 0.4f, 1}, bgColorGlobal{1, 0.67f, 0.87f, 1};
  float MaxWidth = 300;   // maximum width of the text
  Vector2 span{20, 10};   // padding around the text
  float baseHeight = 23;  // height of a line of text
  FIELDS(avatar, messageHolder, bubble, emoji, name, message, time, server, txtColorOther, txtColorMy, txtColorSys,
         txtColorWorld, txtColorGlobal, bgColorOther, bgColorMy, bgColorSys, bgColorWorld, bgColorGlobal, MaxWidth,
         span, baseHeight)
  void plain(Node& node);

  // The kind of message, which determines its colours and its side.
  ENUM(Kind, System, My, MyWorld, MyGlobal, Other, World, Global);
  static Kind kindOf(const ChatLog& log);

  void Set(const Ref<ChatLog>& log);
  Vector2 getSize(ChatLog& log);  // size of the bubble, or of the emoticon

  void onWake() override;
  void onFrame() override;
  Vector2 getLayoutSize(Object& log) override;
  float minSize(Axis axis) override { return axis == Axis::Horizontal ? MaxWidth : baseHeight; }
  float preferredSize(Axis axis) override { return axis == Axis::Horizontal ? MaxWidth : calculatedHeight_; }
  int layoutPriority() override { return 1; }

 private:
  void showHead(const ChatLog& log, Kind kind);
  void setFrame(int frame);

  float calculatedHeight_ = 100;
  Ptr<const EmotionData> emoticon_;  // null for a text
  int curFrame_ = 0;
  float frameElapsed_ = 0;
};

// A list of chat messages, with the newest at the bottom. New messages scroll the list only while the bottom is
// visible; otherwise a button leads back there.
class ChatLogList : public Component {
 public:
  Live<SmartGridEx> grid;
  Live<Button> Btn_Newest;
  Live<Node> silence;  // shown while there are no messages
  FIELDS(grid, Btn_Newest, silence)
  void plain(Node& node);

  // While `remainCount` is above 0, older messages can be requested: `loadMore` receives the number of those already
  // loaded.
  void Show(const ChatClient::Logs& logs, std::function<void(int)> loadMore = {}, int remainCount = 0);
  void toNewest();
  bool isScrolledUp() const;

  void onWake() override;
  void onFrame() override;

 private:
  ChatClient::Logs logs_ = empty;
  bool follows_ = true;  // scrolls to the newest message in the next frame
};

}  // namespace Kelvo
