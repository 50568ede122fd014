/*
 * Runs the waiting room in which teams gather before a dungeon or battle. Set stores the room and
 * its field, and Show(true) empties the slots and starts to receive server messages, which OnMsg
 * hands to MessageHandlers. These update masterId_, members_ and the slots, and then call
 * refreshStatus or SetStartingState. Starting, inviting and banning only send requests; the room
 * changes when the server's news arrive. As news of entering and leaving are compared with roomId,
 * Set must have stored it by then.
 */
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"

#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/MessageHandlers.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/dungeons/Countdown.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(DungeonWaitingSlot, DungeonWaitingWidget, DungeonWaitingRoom, DungeonWaitingRoom_ShowDownSingle,
        DungeonMatchingWidget)

using SceneHelper::setActive;

// --- DungeonWaitingSlot

static constexpr Vector2 slotSize{600, 62};

// A slot has two layers in the same place, empty and descRoot; enter and leave switch between
// them.
void DungeonWaitingSlot::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 press{110, 36};
  setFixedLayout(node, slotSize);
  addPlate(node, "row", look.row).round = look.round;
  auto& free = addText(node, "empty", {}, {}, look.normal);
  free.rect().fill();
  free.colour = look.faint;
  localize(free, "dungeonwaitingroom", "free");
  empty = free.node();
  auto& taken = addPart(node, "descRoot", {}, {});
  stretch(taken, {0, 0}, {1, 1});
  descRoot = taken;
  avatar = addPlain<AvatarWidget>(taken, "avatar");
  pin(avatar->node(), {0, 0.5f}, {look.gap, 0});
  auto& leader = addText(taken, "MasterMark", {}, {press.x, press.y}, look.small);
  leader.colour = look.title;
  // Lies exactly where Btn_Ban is, left of Btn_Detail: both end two gaps and 110 units from the
  // right. This works because Refresh never shows both.
  pin(leader.node(), {1, 0.5f}, {-2 * look.gap - press.x, 0});
  localize(leader, "dungeonwaitingroom", "leader");
  MasterMark = leader.node();
  auto& buttons = addPart(taken, "btnGrid", {}, {2 * press.x + look.gap, press.y});
  pin(buttons, {1, 0.5f}, {-look.gap, 0});
  btnGrid = buttons.rect();
  Btn_Detail = addTextButton(buttons, "Btn_Detail", {}, press, "View profile");
  pin(Btn_Detail->node(), {1, 0.5f}, {});
  Btn_Ban = addTextButton(buttons, "Btn_Ban", {}, press, "Send away");
  for (auto& button : {Btn_Detail, Btn_Ban}) button->node().get<Image>()->bare = look.otherButton;
  pin(Btn_Ban->node(), {0, 0.5f}, {});
}

void DungeonWaitingSlot::onWake() {
  // The handlers read teamId() at the tap, so they apply to the team that holds the slot then.
  GUIHelper::AddButtonHandler(Btn_Detail, *this,
                              [](DungeonWaitingSlot& self) { MainUI::showOtherChrInfo(self.teamId()); });
  GUIHelper::AddButtonHandler(Btn_Ban, *this, [](DungeonWaitingSlot& self) {
    // Only asks the server; the slot is freed when onLeave gets the news.
    auto request = make<DungeonRoomBan>();
    request->teamId = self.teamId();
    NetMsgExtension::Request(request);
  });
}

uint64_t DungeonWaitingSlot::teamId() const { return team_ ? team_->teamId : 0; }

// The team must not be null; leave is the way to free a slot.
void DungeonWaitingSlot::enter(Ref<AvatarGuildSchema> team) {
  team_ = std::move(team);
  setActive(empty, false);
  setActive(descRoot, true);
  if (!avatar) return;
  avatar->SetReqTeamId(team_->teamId, team_->teamName);
  avatar->SetAvatarInfo(team_);
}
void DungeonWaitingSlot::enter(const TeamInfo& team, const Ref<GuildJoinStateSchema>& guild) {
  enter(make<AvatarGuildSchema>(*team.team, guild));
}

void DungeonWaitingSlot::leave() {
  team_ = nullptr;
  setActive(empty, true);
  setActive(descRoot, false);
  if (avatar) avatar->SetReqTeamId(0, "");
}

void DungeonWaitingSlot::Refresh(bool isMaster, uint64_t masterId) {
  // If the leader has id 7, player 7 sees the mark on the own slot and Btn_Ban on the other teams,
  // while player 9 sees Btn_Ban nowhere.
  bool leads = teamId() == masterId;
  setActive(MasterMark, leads);
  setActive(Btn_Ban, isMaster && !leads);
  // Btn_Ban may have appeared or vanished, so the buttons are arranged again.
  SceneHelper::rebuildLayoutSafe(btnGrid);
}

// --- DungeonWaitingRoom

void DungeonWaitingRoom::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{648, 600}, press{190, look.line};
  constexpr int places = 5;
  coverScreen(node);
  node.add<PlainWindow>();
  auto& panel = addPicture(node, "full", {}, size, look.panel, look.round);
  panel.hitTarget = true;
  full = panel.node();
  auto text = [&](const char* name, const Vector2& share, const Vector2& pos, float width, float textSize,
                  TextSide side) -> Label& {
    auto& label = addText(panel.node(), name, {}, {width, 32}, textSize);
    label.side = side;
    pin(label.node(), share, pos);
    return label;
  };
  auto& title = text("title", {0, 1}, {24, -14}, 360, look.large, TextSide::Left);
  title.colour = look.title;
  this->title = title;
  bossName = text("bossName", {0, 1}, {24, -50}, 360, look.small, TextSide::Left);
  userNum = text("userNum", {1, 1}, {-84, -14}, 150, look.normal, TextSide::Right);
  addCaption(*userNum, "dungeonwaitingroom", "players");
  pin(addTextButton(panel.node(), "close", {}, {look.line, look.line}, "×").node(), {1, 1}, {-16, -12});
  // Takes the last child, which is the close button just added, so nothing may be added to the
  // panel in between.
  panel.node().child(panel.node().childCount() - 1).add<CloseWindowBtn>();
  for (int i = 0; i < places; ++i) {
    auto& slot = addPlain<DungeonWaitingSlot>(panel.node(), "slot");
    // Each slot takes 62 + 6 = 68 units: the fifth starts at 358 and ends at 420, which leaves 180
    // of the 600 for states and buttons.
    pin(slot.node(), {0.5f, 1}, {0, -86 - (slotSize.y + 6) * float(i)});
    slots.add(slot);
  }
  // The three labels share one place, since SetStartingState shows only the one that matches.
  for (auto [state, key] : {std::pair(&state_NotStarting, "gathering"),
                            {&state_FindingMatch, "searching"},
                            {&state_WillBeStarted, "starting"}}) {
    auto& label = text(key, {0.5f, 0}, {0, 128}, 400, look.normal, TextSide::Centre);
    localize(label, "dungeonwaitingroom", key);
    *state = label.node();
  }
  startCountdown = addPlain<Countdown>(panel.node(), "startCountdown");
  pin(startCountdown->node(), {1, 0}, {-40, 120});
  auto below = [&](Node& part, int place, float height) {
    Rect::of(part).setSize(press);
    // The columns start at 24, 229 and 434. The last one ends at 624, so the panel of 648 has a
    // margin of 24 on both sides.
    pin(part, {0, 0}, {24 + (press.x + 15) * float(place), height});
  };
  for (auto [tab, caption, place] :
       {std::tuple(&Tab_ChangeOption, "Open to all", 0), {&Tab_AutoStart, "Start when full", 1}}) {
    *tab = addPlain<TabMenu>(panel.node(), caption);
    (*tab)->setText(caption);
    below((*tab)->node(), place, 72);
  }
  for (auto [button, name, caption, place, height] : {std::tuple(&Btn_Minimize, "Btn_Minimize", "Minimise", 2, 72.f),
                                                      {&Btn_Invite, "Btn_Invite", "Invite", 0, 16.f},
                                                      {&Btn_Start, "Btn_Start", "Start", 2, 16.f}}) {
    *button = addTextButton(panel.node(), name, {}, press, caption);
    (*button)->node().get<Image>()->bare = button == &Btn_Start ? look.mainButton : look.otherButton;
    below((*button)->node(), place, height);
  }
  auto& little = addPicture(node, "minimized", {}, {180, 44}, look.panel, look.round);
  pin(little.node(), {0.5f, 0}, {-30, 215});
  minimized = little.node().add<DungeonWaitingWidget>();
  for (auto [state, key] : {std::pair(&minimized->finding, "gathering"), {&minimized->matchedNotify, "starting"}}) {
    auto& label = addText(little.node(), key, look.small);
    localize(label, "dungeonwaitingroom", key);
    *state = label.node();
  }
  // Transparent and as large as the small picture, so a tap anywhere on it opens the full window.
  auto& enlarge = addTextButton(little.node(), "Btn_Maximize", {}, {}, "");
  enlarge.node().get<Image>()->bare = {0, 0, 0, 0};
  Rect::of(enlarge.node()).fill();
  Btn_Maximize = enlarge;
}

void DungeonWaitingRoom::onWake() {
  GUIHelper::AddButtonHandler(Btn_Start, *this, &Room::OnStart);
  GUIHelper::AddButtonHandler(Btn_Invite, *this, &Room::OnInvite);
  GUIHelper::AddButtonHandler(Btn_Minimize, *this, [](Room& self) { self.ShowFull(false); });
  GUIHelper::AddButtonHandler(Btn_Maximize, *this, [](Room& self) { self.ShowFull(true); });
  if (Tab_ChangeOption)
    Tab_ChangeOption->callback.add(*this, [](Room& self, TabMenu& tab) { self.toggle(tab, &Room::isPublic_); });
  if (Tab_AutoStart)
    Tab_AutoStart->callback.add(*this, [](Room& self, TabMenu& tab) { self.toggle(tab, &Room::isAutoStart_); });
}

// Can be called again for the same room, as onOption does when just the options have changed.
// Members and slots are left alone.
void DungeonWaitingRoom::Set(uint64_t id, const Text& fieldId, bool isPublic, bool isAutoStart) {
  roomId = id;
  fieldId_ = fieldId;
  fieldData_ = Data::row<FieldTable>(fieldId);
  isPublic_ = isPublic;
  isAutoStart_ = isAutoStart;
  if (Tab_ChangeOption) Tab_ChangeOption->setSelected(isPublic);
  if (Tab_AutoStart) Tab_AutoStart->setSelected(isAutoStart);
  if (title) title->setText(FieldDescTool::buildFieldName(fieldId));
  auto boss = fieldData_ ? fieldData_->getBoss() : nullptr;
  // Without a boss the text is emptied, so the name from an earlier field doesn't remain.
  if (bossName) bossName->setText(boss ? MonsterDescTool::BuildName(boss->race()) : Text(""));
  if (auto text = state_FindingMatch ? state_FindingMatch->get<LabelLocalFormat>() : nullptr) {
    // The key is set in both cases, because the window may have shown another battle type before;
    // refreshUI then applies it to the label.
    text->stringkey = isOf(BattleType::GuildPvP) ? "searchingguild" : "searching";
    text->refreshUI();
  }
}

bool DungeonWaitingRoom::isOf(BattleType type) const { return fieldData_ && fieldData_->type == type; }
bool DungeonWaitingRoom::isMaster() const { return masterId_ == Session::teamId(); }
bool DungeonWaitingRoom::hasEmptySlot() const {
  // Both conditions matter: with a limit of 4 and 5 slots, four members leave a slot free although
  // the room is full.
  return memberCount() < maxMembers() && slots.any([](auto& slot) { return slot && slot->isEmpty(); });
}

int DungeonWaitingRoom::maxMembers() const {
  auto parameters = Data::table<GameParameters>();
  bool isParty = isOf(BattleType::NormalDungeon) || isOf(BattleType::BossDungeon);
  // Party dungeons follow the table; other battles, or a missing table, allow one member per slot.
  return isParty && parameters ? parameters->dungeonMaxMember : slots.size();
}

// --- lifecycle

void DungeonWaitingRoom::Show(bool show) {
  auto client = GameClient::Instance();
  if (show) {
    // The window is reused, so the teams and the state of the last room are removed before new
    // messages are received.
    for (auto& slot : slots)
      if (slot) slot->leave();
    members_.clear();
    SetStartingState(StartingState::None);
    if (client) client->addReceiveFilter(*this);
  } else {
    if (client) client->removeReceiveFilter(*this);
    // While MainUI is clearing, the server isn't told and roomId keeps its value.
    if (!MainUI::clearing()) leaveRoom();
  }
  // isActive() must be asked before the base class changes it. A second Show(true) thus doesn't
  // subscribe again.
  if (show != isActive() && DataStore::instance) {
    Logger::log(format("subscribeGuildPvPState {0}", show));
    phases_.end();
    if (show)
      phases_ =
          DataStore::instance->GuildPvPStateChanged.listen(whileAlive(*this, &DungeonWaitingRoom::OnStateChanged));
  }
  WidgetWindow::Show(show);
  Active = show;
  if (ChatWindow::instance) ChatWindow::instance->refreshTab();
}

// Notifies the server, unless the player is already in the dungeon, which he has started with the others.
void DungeonWaitingRoom::leaveRoom() {
  auto here = MainUI::fieldData();
  bool hasStarted = here && here->id == fieldId_;
  // exchange sets roomId to 0, so a second call sends nothing. The room's field being the current
  // one means that the dungeon has begun.
  if (std::exchange(roomId, 0) != 0 && !hasStarted) NetMsgExtension::Request(make<DungeonQueue_Dequeue>());
  if (auto invitation = engine::find<InviteWindow>()) invitation->Close();
}

bool DungeonWaitingRoom::Close() {
  // A guild room returns to GuildPvPWindow, and then the result is true whatever the base class
  // returned.
  bool leadsBack = isOf(BattleType::GuildPvP) && !MainUI::clearing();
  bool closed = WidgetWindow::Close();
  if (leadsBack) BattleMenu::Open("GuildPvPWindow");
  return closed || leadsBack;
}

void DungeonWaitingRoom::OnCloseWindowBtn() {
  // The main menu window does the closing, so without one nothing happens.
  if (auto menu = MainUI::mainMenuWindow()) menu->CloseDungeonWaitingRoom(false);
}

void DungeonWaitingRoom::OnStateChanged(GuildPvPSeasonPhase phase) {
  // Closes only guild rooms, and in any phase other than InBattle.
  if (phase == GuildPvPSeasonPhase::InBattle || !isOf(BattleType::GuildPvP)) return;
  MessageWindow::ShowOk("guildpvp.notbattlephase");
  Close();
}

void DungeonWaitingRoom::ShowFull(bool on) {
  setActive(full, on);
  setActive(minimized, !on);
}

void DungeonWaitingRoom::SetStartingState(StartingState state) {
  using enum StartingState;
  // Labels, small view, start button and countdown all follow the state from here, so it shouldn't
  // be assigned elsewhere. A minimised window is enlarged too, which lets the player see the
  // change.
  startingState_ = state;
  setActive(state_NotStarting, state == None);
  setActive(state_FindingMatch, state == FindingMatch);
  setActive(state_WillBeStarted, state == WillBeStarted);
  if (minimized) {
    // The small view has just two labels, so a running search also appears as gathering.
    setActive(minimized->finding, state != WillBeStarted);
    setActive(minimized->matchedNotify, state == WillBeStarted);
  }
  ShowFull(true);
  GUIHelper::SetInteractable(Btn_Start, state == None);
  if (!startCountdown) return;
  constexpr int seconds = 5;
  // The countdown runs for 5 seconds in WillBeStarted and is stopped in the other states, so a
  // cancellation ends it.
  state == WillBeStarted ? startCountdown->SetStart(seconds) : startCountdown->SetStop();
}

// --- actions of the player

void DungeonWaitingRoom::OnStart() {
  if (startingState_ != StartingState::None) return;
  if (isOf(BattleType::ChaosDungeon) && ContentsLockManager::isBattleLocked(ContentType::Battle_ChaosDungeon)) return;
  // The state isn't changed here; onSearching, onStarting and onCanceled do that when the server
  // reports it.
  NetMsgExtension::Request(make<DungeonRoomStart>());
}

void DungeonWaitingRoom::OnInvite() {
  if (auto window = MainUI::inviteWindow()) window->Show(Live<InviteWindow::Context>(*this));
}

void DungeonWaitingRoom::toggle(TabMenu& tab, bool Room::* option) {
  if (!isMaster()) return;
  // The tab still has its old selection at this point, so the new value is the inverse: a selected
  // tab turns the option off. For players other than the leader nothing changes.
  this->*option = !tab.selected();
  tab.setSelected(this->*option);
  // The request carries both options, so the untouched one is sent with its current value.
  auto request = make<DungeonRoomChangeOption>();
  request->isPublic = isPublic_;
  request->isAutoStart = isAutoStart_;
  NetMsgExtension::Request(request);
}

float DungeonWaitingRoom::inviteCooltime(uint64_t invitee) const {
  auto* last = inviteCooltimeTicks_.find(invitee);
  // Positive while the wait lasts, 0 for a team without a recorded invitation, and negative once
  // the time is over, so callers test for > 0.
  return last ? INVITE_COOLTIME_SECONDS - float(double(TimeUtil::NowTicks() - *last) / ticksPerSecond) : 0;
}

bool DungeonWaitingRoom::isInvited(uint64_t teamId) const { return inviteCooltime(teamId) > 0; }

void DungeonWaitingRoom::onInvite(uint64_t invitee) {
  // The rest is rounded up, so 0.2 s left reads 1 and not 0.
  if (float left = inviteCooltime(invitee); left > 0)
    return Toast::ShowMsg(
        Toast::KeyWithParam("invite.req_cooltime", {INVITE_COOLTIME_SECONDS, toInt(std::ceil(left))}));
  auto request = make<DungeonRoomInvite>();
  request->roomId = roomId;
  request->invitee = invitee;
  NetMsgExtension::Request(request, *this, [invitee](Room& self, DungeonRoomInvite::Result& reply) {
    Toast::ShowMsg(Toast::Key("inviteresult", toText(reply.result)));
    if (reply.result != DungeonRoomInvite::ResultCode::Success) return;
    // The wait starts with a successful reply, so a failed invitation can be repeated at once.
    self.inviteCooltimeTicks_.set(invitee, TimeUtil::NowTicks());
    Session::fireDungeonWaitingRoomChanged();
  });
}

// --- messages from the server

struct DungeonWaitingRoom::MessageHandlers {
  using Start = DungeonRoomStart;

  static void onEnter(Room& room, DungeonRoomEnterNotify& news) {
    if (news.roomId != room.roomId) return;
    // Set before doEnter, whose refreshStatus compares the slots with it.
    room.masterId_ = news.masterId;
    for (auto& team : news.enteringTeams) room.doEnter(team);
    room.refreshStatus();
    room.playNotice();
  }
  static void onLeave(Room& room, DungeonRoomLeaveNotify& news) {
    if (news.roomId != room.roomId) return;
    // Taken from the news, as the leader may be the one who left.
    room.masterId_ = news.masterId;
    for (auto& slot : room.slots)
      if (slot && slot->teamId() == news.leavingTeam) slot->leave();
    room.members_.remove(news.leavingTeam);
    room.refreshStatus();
    room.playNotice();
  }

  static void onStarting(Room& room, Start::WillBeStartedNotify& news) {
    room.SetStartingState(StartingState::WillBeStarted);
    // Readiness is reported only for a battle with an id; with 0 just the state changes.
    if (news.battleId != 0) NetMsgExtension::Request(make<DungeonRoomReady>());
  }
  static void onSearching(Room& room, Start::FindingMatchNotify&) {
    room.SetStartingState(StartingState::FindingMatch);
  }
  static void onCanceled(Room& room, Start::CanceledNotify&) {
    room.SetStartingState(StartingState::None);
    Toast::ShowMsg(Toast::Key("dungeonwaitingroom.canceled"));
  }

  static void onBanned(Room& room, DungeonRoomBan::Notify&) {
    // The single showdown explains itself with a message and closes directly; other rooms go the
    // way of the close button.
    if (room.isOf(BattleType::ShowDown_Single)) {
      MessageWindow::ShowOk("showdownstart.notenough");
      room.Close();
    } else {
      room.OnCloseWindowBtn();
    }
  }
  static void onOption(Room& room, DungeonRoomChangeOption::Notify& news) {
    room.Set(room.roomId, room.fieldId_, news.isPublic, news.isAutoStart);
  }
};

void DungeonWaitingRoom::OnMsg(const Ref<NetMsgResult>& message) {
  // Built once, on the first message. A new handler takes effect only when it's listed here as
  // well.
  static const MessageTable<Room> handlers = {
      messageHandlers<MessageHandlers::onEnter, MessageHandlers::onLeave, MessageHandlers::onStarting,
                      MessageHandlers::onSearching, MessageHandlers::onCanceled, MessageHandlers::onBanned,
                      MessageHandlers::onOption>()};
  handlers.handle(*this, *message);
}

void DungeonWaitingRoom::doEnter(const Ref<AvatarGuildSchema>& team) {
  // A team that already has a slot isn't entered twice. If no slot is free, the team is still kept
  // in members_.
  if (slots.any([&](auto& slot) { return slot && slot->teamId() == team->teamId; })) return;
  if (auto free = slots.getIf([](auto& slot) { return slot && slot->isEmpty(); })) free->enter(team);
  members_.set(team->teamId, team);
  refreshStatus();
}

void DungeonWaitingRoom::refreshStatus() {
  setActive(Btn_Start, isMaster());
  setActive(Btn_Invite, isInvitable());
  for (int i = 0; i < slots.size(); ++i) {
    if (!slots[i]) continue;
    slots[i]->Refresh(isMaster(), masterId_);
    // With a limit of 4 the fifth slot is hidden while it's empty, but a team that sits there
    // stays visible.
    setActive(slots[i], i < maxMembers() || !slots[i]->isEmpty());
  }
  GUIHelper::setInt(userNum, memberCount());
}

void DungeonWaitingRoom::playNotice() {
  // Just the small view gets this hint: it swells to 1.2 times its size and shrinks back.
  if (minimized && minimized->isActive())
    ScaleTween::Play(minimized->node(), 1, 1.2f, 0.3f, false, EaseValue::Method::EaseInOut, EaseValue::Style::PingPong);
}

// --- DungeonWaitingRoom_ShowDownSingle

void DungeonWaitingRoom_ShowDownSingle::plain(Node& node) {
  using namespace PlainParts;
  // Must run first, because it creates full, to which the labels are added.
  DungeonWaitingRoom::plain(node);
  for (auto [label, name, x] : {std::tuple(&timeToStart, "timeToStart", 24.f), {&waitingUserNum, "waiting", 270.f}}) {
    auto& text = addText(*full, name, {}, {230, 30}, look.small);
    text.side = TextSide::Left;
    pin(text.node(), {0, 1}, {x, -50});
    *label = text;
  }
  localize(*waitingUserNum, "dungeonwaitingroom", "waiting");
}

void DungeonWaitingRoom_ShowDownSingle::ShowFull(bool on) {
  DungeonWaitingRoom::ShowFull(on);
  // onFolded is optional and gets true when the window is minimised.
  if (onFolded) onFolded(!on);
}

void DungeonWaitingRoom_ShowDownSingle::refreshStatus() {
  auto [second, day] = TimeUtil::getSecsOfDay();
  auto hours = Data::table<FieldInfoTable>()->GetAvailablePeriod(fieldId(), second, day);
  // Both values count seconds of the day: with an end at 72000 and now 70200, the countdown ends
  // in 1800 s. Without an available period the label is cleared.
  if (hours)
    UITimeUpdater::SetRemainTimePlane(timeToStart, TimeUtil::GetCurrentUSec() + uint32_t(hours->endSec - second), true);
  else
    UITimeUpdater::Clear(timeToStart);
  GUIHelper::setParamToLocalString(waitingUserNum, {memberCount()});
  DungeonWaitingRoom::refreshStatus();
}

// --- DungeonMatchingWidget

void DungeonMatchingWidget::onWake() {
  // The widget closes after the reply whatever its result is, and stays open until then.
  GUIHelper::AddButtonHandler(Btn_Leave, *this, [](DungeonMatchingWidget& self) {
    NetMsgExtension::RequestWithLock(make<DungeonQueue_Dequeue>(), self,
                                     [](DungeonMatchingWidget& self, DungeonQueue_Dequeue::Result&) { self.Close(); });
  });
}

}  // namespace Kelvo
