#pragma once
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class AvatarWidget;

// A chat message in short form.
class ChatItemWidget : public WidgetBase {
 public:
  Live<AvatarWidget> portrait;
  Live<Label> message, sender, time;
  FIELDS(portrait, message, sender, time)

  void Set(const Ref<ChatLog>& log);
  Routine Refresh();  // updates the time once per minute
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ref<ChatLog> log_;
};

// Shows a message for a few seconds.
class ChatWidget : public Component {
 public:
  Live<Node> holder;
  Live<Label> label;
  float recentMsgShowTime = 5;
  FIELDS(holder, label, recentMsgShowTime)

  void showRecentMsg(const Text& text);
  void onFrame() override;

 private:
  float remaining_ = 0;
};

// A button that passes its number to the callback.
class ChatHotkeyItem : public Component {
 public:
  Live<Label> number;
  FIELDS(number)

  void Set(int idx, Callback<int> onSend);
  void onWake() override;

 private:
  int idx_ = 0;
  Callback<int> onSend_;
};

}  // namespace Kelvo
