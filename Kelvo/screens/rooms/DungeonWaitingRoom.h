#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"

namespace KelvoBattleLib {
struct GuildJoinStateSchema;
}

namespace Kelvo {

class AvatarWidget;
class Countdown;
class LabelLocalFormat;
class TabMenu;

// A slot for a player in a waiting room.
class DungeonWaitingSlot : public WidgetBase {
 public:
  Live<Node> empty, descRoot;  // active while the slot is free, or taken
  Live<AvatarWidget> avatar;
  Live<Node> MasterMark;
  Live<Button> Btn_Detail, Btn_Ban;
  Live<Rect> btnGrid;  // contains both buttons
  FIELDS(empty, descRoot, avatar, MasterMark, Btn_Detail, Btn_Ban, btnGrid)
  void plain(Node& node);

  void enter(Ref<AvatarGuildSchema> team);
  void enter(const TeamInfo& team, const Ref<GuildJoinStateSchema>& guild);
  void leave();
  void Refresh(bool isMaster, uint64_t masterId);  // isMaster: whether this player leads the room
  bool isEmpty() const { return !team_; }
  uint64_t teamId() const;  // 0 if the slot is free
  void onWake() override;

 private:
  Ref<AvatarGuildSchema> team_;
};

// The minimized room, which lets the player do other things.
class DungeonWaitingWidget : public WidgetBase {
 public:
  Live<Node> finding, matchedNotify;
  FIELDS(finding, matchedNotify)
};

// Waiting room in which a party gathers before a dungeon. Closing it leaves the room, unless the dungeon has started.
class DungeonWaitingRoom : public WidgetWindow, public IReceiveFilter, public InviteWindow::Context {
 public:
  ENUM(StartingState, None, FindingMatch, WillBeStarted);
  static constexpr int INVITE_COOLTIME_SECONDS = 30;  // between two invitations to the same player
  static inline bool& Active = resetAtStart(false);   // whether a room is open

  Live<Node> full;
  Live<DungeonWaitingWidget> minimized;  // shown instead of `full`
  Live<Button> Btn_Start, Btn_Invite, Btn_Minimize, Btn_Maximize;
  List<Live<DungeonWaitingSlot>> slots = empty;
  Live<Node> state_NotStarting, state_WillBeStarted, state_FindingMatch;
  Live<TabMenu> Tab_ChangeOption, Tab_AutoStart;
  Live<Label> title, userNum, bossName;
  Live<Countdown> startCountdown;
  FIELDS(base<WidgetWindow>(this), full, minimized, Btn_Start, Btn_Invite, Btn_Minimize, Btn_Maximize, slots,
         state_NotStarting, state_WillBeStarted, state_FindingMatch, Tab_ChangeOption, Tab_AutoStart, title, userNum,
         bossName, startCountdown)
  void plain(Node& node);
  DungeonWaitingRoom() { showCloseBtn = false; }

  uint64_t roomId = 0;  // 0 if the player isn't in a room
  void Set(uint64_t id, const Text& fieldId, bool isPublic, bool isAutoStart);
  virtual void ShowFull(bool on);
  bool isMaster() const;
  bool hasEmptySlot() const;
  bool isInvitable() const { return isActive() && isMaster() && hasEmptySlot(); }
  StartingState startingState() const { return startingState_; }
  virtual void refreshStatus();

  bool closeOthers() const override { return false; }
  bool shouldBeClosedByOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;
  void OnCloseWindowBtn() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  bool onlyGuild() const override { return isOf(BattleType::GuildPvP); }
  void onInvite(uint64_t invitee) override;
  bool isInvited(uint64_t teamId) const override;
  void onWake() override;

 protected:
  int memberCount() const { return members_.size(); }
  const Text& fieldId() const { return fieldId_; }

 private:
  using Room = DungeonWaitingRoom;
  struct MessageHandlers;  // handles messages from the server
  bool isOf(BattleType type) const;
  int maxMembers() const;
  void leaveRoom();
  void doEnter(const Ref<AvatarGuildSchema>& team);
  void SetStartingState(StartingState state);
  void OnStateChanged(GuildPvPSeasonPhase phase);
  void OnStart();
  void OnInvite();
  float inviteCooltime(uint64_t invitee) const;  // seconds until the player can be invited again
  void toggle(TabMenu& tab, bool Room::* option);
  void playNotice();

  Text fieldId_;
  Ptr<const FieldData> fieldData_;
  uint64_t masterId_ = 0;
  bool isPublic_ = false, isAutoStart_ = false;
  StartingState startingState_{};
  Dict<uint64_t, Ref<AvatarGuildSchema>> members_ = empty;
  // Time of the last invitation by player; kept for the next room.
  Dict<uint64_t, int64_t> inviteCooltimeTicks_ = empty;
  Subscription phases_;
};

// Waiting room for a showdown, which starts at a fixed time. It isn't managed by the main menu.
class DungeonWaitingRoom_ShowDownSingle : public DungeonWaitingRoom {
 public:
  Live<Label> timeToStart, waitingUserNum;
  FIELDS(base<DungeonWaitingRoom>(this), timeToStart, waitingUserNum)
  void plain(Node& node);
  Callback<bool> onFolded;  // true when the room is minimized, false when it is restored
  void ShowFull(bool on) override;
  void refreshStatus() override;
  void OnCloseWindowBtn() override { Close(); }
};

// Shown while the player waits for others without a room.
class DungeonMatchingWidget : public WidgetBase {
 public:
  Live<Node> grid;
  Live<Label> message;
  Live<Button> Btn_Leave;
  FIELDS(grid, message, Btn_Leave)
  void onWake() override;
};

}  // namespace Kelvo
