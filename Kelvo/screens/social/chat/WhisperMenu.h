#pragma once
#include "Kelvo/screens/social/chat/WhisperManager.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class AvatarWidget;
class ChatLogList;

// The whispers with one player, with buttons to befriend or block him, or to end the conversation.
class WhisperMenu : public WidgetBase {
 public:
  Live<ChatLogList> list;
  Live<Label> name;
  Live<AvatarWidget> avatar;
  Live<Button> Btn_AddFriend, Btn_Block, Btn_Leave;
  FIELDS(list, name, avatar, Btn_AddFriend, Btn_Block, Btn_Leave)
  void plain(Node& node);

  using WidgetBase::Show;
  void Show(const WhisperManager::WhisperContainer& whisper);
  void onWake() override;

 private:
  void showName(const Text& name);
  void addFriend();
  void block();
  void leave();

  uint64_t teamId_ = 0;
  Text teamName_ = "";  // empty until the server has sent it
};

}  // namespace Kelvo
