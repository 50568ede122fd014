/*
 * Declares the pop-up that asks whether to join a room, and the queue entry that holds one
 * invitation until it can be shown. The entry keeps all four arguments of Show unchanged, while
 * the pop-up stores just the three that an acceptance sends.
 */
#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace KelvoBattleLib {
struct DungeonQueue_Enqueue;
}

namespace Kelvo {

class AvatarWidget;

// Invitation to a waiting room. A refusal isn't sent to the server.
class DungeonRoomInvitePopUp : public PopUpBase {
 public:
  // Seconds from Show until the pop-up closes without an answer.
  float closeDelay = 60;
  Live<Button> Btn_Close;
  Live<AvatarWidget> avatar;
  Live<Label> inviteMsg, dungeonName;
  Live<Button> Btn_Accept, Btn_Reject;
  FIELDS(closeDelay, Btn_Close, avatar, inviteMsg, dungeonName, Btn_Accept, Btn_Reject)
  void plain(Node& node);

  void Show(const Text& dungeonId, uint64_t roomId, int difficulty, const Ref<AvatarGuildSchema>& invitor);
  void OnAccept();
  void onWake() override;

 private:
  // Checks today's tickets for the stored dungeon.
  bool isAcceptValid() const;

  Text dungeonId_;
  uint64_t roomId_ = 0;
  int difficulty_ = 0;
};

// A queued DungeonRoomInvitePopUp.
class DungeonRoomInviteQueue : public IPopupQueue {
 public:
  // Taken by value, so that temporaries are moved instead of copied.
  DungeonRoomInviteQueue(Text dungeonId, uint64_t roomId, int difficulty, Ref<AvatarGuildSchema> invitor)
      : dungeonId_(std::move(dungeonId)), roomId_(roomId), difficulty_(difficulty), invitor_(std::move(invitor)) {}
  bool show(MainUI& ui) override;
  void hide(MainUI& ui) override;
  bool isCompleted(MainUI& ui) override;

 private:
  const Text dungeonId_;
  const uint64_t roomId_;
  const int difficulty_;
  const Ref<AvatarGuildSchema> invitor_;
};

}  // namespace Kelvo
