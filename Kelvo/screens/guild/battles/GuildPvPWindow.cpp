/*
 * Runs the window where players gather for a guild war battle: they open a room, queue for one, or
 * pick one from the list. Show chooses a field if none is set, then requests the ranking and that
 * field's rooms separately. The ranking lands in the static result_, which DoInvalidate turns into
 * numbers, phase and button states. All three ways in end in enter, which sends the request and
 * passes the reply to EnterRoom. A change to any phase but InBattle closes the window.
 */
#include "Kelvo/screens/guild/battles/GuildPvPWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/rooms/DungeonRoomListItem.h"
#include "Kelvo/screens/rooms/EnterRoom.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(GuildPvPWindow)

using Phase = GuildPvPSeasonPhase;
static constexpr auto content = ContentType::Battle_GuildPvP;

void GuildPvPWindow::plain(Node& node) {
  BattleWindow::plain(node);
  tmp_title = addPlain<Label>(node, "title");
  tmp_guildAndRank = addPlain<Label>(node, "guild");
  PlainParts::localize(*tmp_guildAndRank, "GuildWindow", "season.rank");
  tmp_phase = addPlain<Label>(node, "phase");
  tmp_season = addPlain<Label>(node, "remaining_time");
  for (auto [label, name] : {std::pair(&tmp_win, "won_count"),
                             {&tmp_draw, "draw_count"},
                             {&tmp_lose, "lost_count"},
                             {&tmp_point, "point_count"}})
    *label = addPlain<Label>(node, name);
  roomList = addPlain<SmartGrid>(node, "rooms");
  roomList->setEmptyText("GuildWindow", "season.norooms");
  Btn_Create = addPlain<Button>(node, "Btn_OpenARoom");
  Btn_Join = addPlain<Button>(node, "Btn_FindPlayers");
  skipPlainFields(node, {"Btn_RewardInfo"});
}

void GuildPvPWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Create, *this, &GuildPvPWindow::OnCreate);
  GUIHelper::AddButtonHandler(Btn_Join, *this, &GuildPvPWindow::OnJoin);
}

static void logSubscription(bool on) { Logger::log(format("subscribeGuildPvPState {0}", on)); }
void GuildPvPWindow::onEnable() {
  logSubscription(true);
  if (auto store = DataStore::instance)
    listening_ = store->GuildPvPStateChanged.listen(*this, &GuildPvPWindow::OnStateChanged);
}
void GuildPvPWindow::onDisable() {
  logSubscription(false);
  listening_.end();
}

void GuildPvPWindow::SelectField(Ptr<const FieldData> data) {
  // Field data of another kind gives null here and leaves the earlier choice in place.
  if (auto field = DungeonStages::as<GuildPvPData>(data)) selected_ = field;
  Invalidate();
}

void GuildPvPWindow::Show(bool show) {
  if (show) {
    auto& fields = Data::table<FieldTable>()->guildPvPs;
    // Has to happen before RefreshRoomList, which sends nothing without a selected field.
    if (!selected_ && !fields.isEmpty()) selected_ = fields.first().get();
    RefreshRankingInfo();
    RefreshRoomList();
  }
  BattleWindow::Show(show);
}

void GuildPvPWindow::RefreshRankingInfo() {
  NetMsgExtension::RequestWithLock(make<GetGuildPvPRanking>(), *this,
                                   [](GuildPvPWindow& self, GetGuildPvPRanking::Result& reply) {
                                     // result_ is static, so the ranking outlives this window and
                                     // is there at once when the next one opens.
                                     result_ = GuildPvPWidget::Result(&reply);
                                     GuildPvPWidget::storeSeason(reply);
                                     self.Invalidate();
                                   });
}

void GuildPvPWindow::RefreshRoomList() {
  if (!selected_) return;
  auto request = make<DungeonRoomGetList>();
  request->dungeonId = selected_->id;
  NetMsgExtension::Request(request, *this, [](GuildPvPWindow& self, DungeonRoomGetList::Result& reply) {
    // The reply may come after the window has been destroyed. Presses come later still, so the row
    // callback is wrapped in whileAlive as well.
    if (self.isDestroyed() || !self.roomList) return;
    self.roomList->show<DungeonRoomListItem>(self, reply.rooms, [](GuildPvPWindow& self, auto& room, auto& item) {
      item.Set(room, whileAlive(self, [](GuildPvPWindow& self, auto& pressed) { self.OnRoomListClicked(*pressed); }));
    });
  });
}

void GuildPvPWindow::OnStateChanged(Phase phase) {
  // The start of a battle phase leaves the window open; any other phase tells the player why it
  // closes and then closes it.
  if (phase == Phase::InBattle) return;
  MessageWindow::ShowOk("guildpvp.notbattlephase");
  if (auto menu = MainUI::mainMenuWindow()) menu->CloseBattleWindow(true);
  Show(false);
}

void GuildPvPWindow::DoInvalidate() {
  auto own = Session::guildJoinState();
  auto name = own ? own->guildName : Text("");
  // Rank 0 stands for no rank: GuildPvPWidget sets it when a new season starts. It is shown as
  // "-", while rank 3 is shown as 3.
  bool isRanked = result_ && result_->myGuildRank > 0;
  GUIHelper::setFormat(tmp_guildAndRank, {name, isRanked ? FormatValue(int(result_->myGuildRank)) : FormatValue("-")});
  // Takes a pointer to member, so one helper serves the four counters. It can be called before any
  // ranking is known and then writes "-" instead of reading result_.
  auto number = [&](Live<Label> label, int GetGuildPvPRanking::Result::* value) {
    if (result_)
      GUIHelper::setInt(label, (*result_).*value);
    else if (label)
      label->setText("-");
  };
  number(tmp_win, &GetGuildPvPRanking::Result::myGuildPvPWin);
  number(tmp_draw, &GetGuildPvPRanking::Result::myGuildPvPDraw);
  number(tmp_lose, &GetGuildPvPRanking::Result::myGuildPvPLose);
  number(tmp_point, &GetGuildPvPRanking::Result::myGuildPoint);
  if (tmp_phase)
    tmp_phase->setText(result_ ? LocalStringMgr::getString("guildpvpphases", toText(result_->phase)) : Text(""));
  if (result_) {
    UITimeUpdater::SetRemainTimePlane(tmp_season, result_->phaseEndSec);
  } else if (tmp_season) {
    // The countdown is stopped before the dash is written, so that it cannot write a time over it.
    UITimeUpdater::Stop(tmp_season);
    tmp_season->setText("-");
  }
  bool isOpen = result_ && result_->phase == Phase::InBattle;
  // Both buttons stay disabled until a ranking is known. The message about the phase is passed
  // only once there is a reply to base it on; before that the key is empty.
  for (auto& button : {Btn_Create, Btn_Join})
    GUIHelper::SetInteractable(button, isOpen, result_ ? Toast::Key("guildpvp.notinbattlephase") : ToastKey());
  if (selected_) {
    setTitle(selected_->id);
    setRule(selected_->id);
  }
  BattleWindow::DoInvalidate();
}

// --- entering a room

template <class M>
void GuildPvPWindow::enter(const Ref<M>& request) {
  // Serves creating a room as well as queueing, since both are answered with a
  // DungeonQueue_Enqueue::Result. The handler holds the request because EnterRoom needs the
  // dungeonId that was sent, and selected_ may have changed by the time the reply arrives.
  requestOnce(*this, request, [request](GuildPvPWindow&, DungeonQueue_Enqueue::Result& reply) {
    EnterRoom(reply, request->dungeonId);
  });
}

void GuildPvPWindow::OnCreate() {
  if (!selected_ || ContentsLockManager::isBattleLocked(content)) return;
  auto request = make<DungeonRoomCreate>();
  request->dungeonId = selected_->id;
  enter(request);
}

void GuildPvPWindow::OnJoin() {
  if (!selected_ || ContentsLockManager::isBattleLocked(content)) return;
  // Names only the dungeon; roomId is left unset, unlike in OnRoomListClicked, where the player
  // asks for one particular room.
  auto request = make<DungeonQueue_Enqueue>();
  request->dungeonId = selected_->id;
  enter(request);
}

void GuildPvPWindow::OnRoomListClicked(const DungeonRoomInfo& room) {
  auto request = make<DungeonQueue_Enqueue>();
  // Taken from the room, not from selected_: the list may still show rooms of a field that was
  // selected earlier, since SelectField does not reload it.
  request->dungeonId = room.dungeonId;
  request->roomId = room.roomId;
  request->difficulty = room.difficulty;
  enter(request);
}

}  // namespace Kelvo
