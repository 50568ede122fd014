/*
 * Lets the player queue for a guild battlefield and shows his weekly standing there. The window
 * keeps one selected field, on which its drawing and requests depend. Selecting or showing a field
 * asks the server for its status, and OnStart asks for a place, which OnMsg turns into a waiting
 * number or a starting time.
 */
#include "Kelvo/screens/guild/battles/GuildBattleFieldWindow.h"

#include "Kelvo/screens/characters/TeamStatsWidget.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildBattleFieldWindow, GuildBattleFieldStateWidget)

void GuildBattleFieldWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Start, *this, &GuildBattleFieldWindow::OnStart);
}

void GuildBattleFieldWindow::SelectField(Ptr<const FieldData> data) {
  auto field = DungeonStages::as<GuildBattleFieldData>(data);
  // Ignores data of other kinds of fields, and a repeated selection, which would only send the
  // same request again.
  if (!field || field == selected_) return;
  selected_ = field;
  Invalidate();
  requestStatus<GuildBattleField_GetStatus>(*this, selected_->id);
}

void GuildBattleFieldWindow::Show(bool show) {
  auto& fields = Data::table<FieldTable>()->guildBattleFields;
  // Each opening goes back to the first field. This happens before the base class shows the
  // window, so that it already finds a selection.
  if (show && !fields.isEmpty()) selected_ = fields.first().get();
  QueueWindow::Show(show);
  if (show && selected_) requestStatus<GuildBattleField_GetStatus>(*this, selected_->id);
}

void GuildBattleFieldWindow::DoInvalidate() {
  // Without any battlefield in the table nothing is selected, and there is no id to draw a queue
  // for.
  if (!selected_) return;
  drawQueue(ContentType::Battle_GuildBattleField, selected_->id);
  BattleWindow::DoInvalidate();
}

void GuildBattleFieldWindow::OnStart() {
  if (!selected_) return;
  auto request = make<GuildBattleField_StartBattle>();
  request->dungeonId = selected_->id;
  requestOnce(*this, request);  // OnMsg handles the reply
}
void GuildBattleFieldWindow::DoLeave() { leaveBy<GuildBattleField_Leave>(*this); }

void GuildBattleFieldWindow::OnMsg(const Ref<NetMsgResult>& message) {
  // The notification carries the time at which the battle starts, while the reply to OnStart
  // carries the player's place in the queue.
  if (auto start = message.as<GuildBattleField_StartingNotify>()) setStarting(start->startTime);
  if (auto place = message.as<GuildBattleField_StartBattle::Result>()) setWaiting(place->reservationNumber);
}

// --- GuildBattleFieldStateWidget

void GuildBattleFieldStateWidget::SetMyRanking(uint32_t rank) {
  myRank_ = rank;
  Invalidate();
}

void GuildBattleFieldStateWidget::DoInvalidate() {
  // Either the widget or the hero can be missing, in which case the stats stay as they are.
  if (auto hero = MainUI::hero(); teamStats && hero) teamStats->Set(hero);
  GUIHelper::setFormat(tmp_ranking, {int(myRank_)});
  // Rank 0 means unranked, so exactly one of the two nodes is shown.
  SceneHelper::setActive(noRanking, myRank_ == 0);
  SceneHelper::setActive(tmp_ranking, myRank_ != 0);
  // Counts down to the next game week, when the current one ends.
  UITimeUpdater::SetRefreshMsg(tmp_remainTime, TimeUtil::getNextGameWeekUSec());
}

}  // namespace Kelvo
