/*
 * Draws the timetable of contents and keeps it up to date. UpdateAll() drives it: a pass asks the
 * server for new rows if one has ended, lets `times_` work out which rows to show, reports their
 * number and redraws the grid if the window is active. Replies from the server only change the
 * stored rows, which appear with the next pass. A guild war row takes its time from a second
 * reply, kept in `season_`, which replaces the one from the timetable.
 */
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"

#include "engine/play/ShowRandom.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/tower/WorldBosses.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/model/people/CastleRecords.h"
#include "KelvoBattleLib/tables/content/BattleStatusTimeTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(BattleStatusTimeItem, BattleStatusTimeWindow)

static void log(const Text& line) { MYLOG::Log("BattleStatusTime", line); }

// --- BattleStatusTimeItem

void BattleStatusTimeItem::plain(Node& node) {
  // `contentBtn` gets no value here, so Set() has to check it.
  auto row = DungeonStages::plainTwoLines(node);
  nameTxt = row.name;
  timeTxt = row.right;
  icon = row.picture;
  destroyNow(*row.selected);
}

void BattleStatusTimeItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &BattleStatusTimeItem::OnClick);
}

// Builds the key of a localized name, with an ending for contents that have phases. The phase is
// the index into the list, so phase 1 of a castle ends in "_Prepase" and the order of the lists
// must not change.
Text BattleStatusTimeItem::GetStatusTimeType(ContentType content, int phase) {
  static const List<Text> guildHandlers = {"_InBattle", "_Closing", "_OffSeason"};
  static const List<Text> ofCastles = {"_Bidding", "_Prepase", "_Proceeding", "_BidRemain"};
  auto text = [](const Text& key) { return LocalStringMgr::getString("BattleStatusTimeWindow", key); };
  auto ofPhase = [&](const List<Text>& ends) {
    return text(ends.has(phase) ? Text(format("{0}{1}", content, ends[phase])) : Text(""));
  };
  using enum ContentType;
  switch (content) {
    case Battle_Arena:
    case Battle_ShowDownSingle:
    case Battle_WorldBoss:
    case Battle_FieldBoss:
      return text(toText(content));
    case Battle_GuildPvP:
      return ofPhase(guildHandlers);
    case Battle_Castle:
      return ofPhase(ofCastles);
    default:
      return "";
  }
}

// Only rows from the server use `endTime` for the displayed time. The computed ones hold remaining
// minutes or seconds there, so showHours() looks up their period again by `targetId`.
void BattleStatusTimeItem::Set(const BattleStatusTime::Info& info) {
  contentType_ = info.contentType;
  if (contentBtn) contentBtn->contentType = contentType_;
  auto row = Data::row<BattleStatusTimeTable>(toText(contentType_));
  if (row) GUIHelper::setSprite(icon, row->icon);
  auto name = GetStatusTimeType(contentType_, info.phase);
  using enum ContentType;
  switch (contentType_) {
    case Battle_ShowDownSingle:
      // `round` counts from 0, so index 3 is shown as round 4.
      if (auto hours = BattleStatusTimes::hoursOf(info.targetId))
        name = LocalStringMgr::getFormat("BattleStatusTimeWindow", "round", {name, hours->round + 1});
      showHours(info.targetId);
      break;
    case Battle_WorldBoss:
      name = format("{0} - {1}", name, WorldBosses::titleOf(info.targetId, info.raceType));
      showHours(info.targetId);
      break;
    case Battle_Arena:
      showHours(info.targetId);
      break;
    case Battle_GuildPvP:
      showPhase(GuildPvPSeasonPhase(info.phase), info.endTime);
      break;
    case Battle_Castle:
      if (info.phase == int(CastleInfo::Phase::Result))
        UITimeUpdater::SetBeforeEntryTime(timeTxt, info.endTime);
      else
        UITimeUpdater::SetRemainTime(timeTxt, info.endTime);
      break;
    case Battle_FieldBoss:
      UITimeUpdater::SetRemainTime(timeTxt, info.endTime);
      break;
    default:
      break;
  }
  if (nameTxt) nameTxt->setText(name);
  // Sets the colour in both cases, so that a row which is set again doesn't keep the red of its
  // former content.
  if (timeTxt) timeTxt->colour = BattleStatusTimes::endsSoon(info) ? colorDeadline : colorBase;
}

void BattleStatusTimeItem::showPhase(GuildPvPSeasonPhase phase, uint32_t end) {
  if (phase == GuildPvPSeasonPhase::OffSeason)
    UITimeUpdater::SetBeforeEntryTime(timeTxt, end);
  else
    UITimeUpdater::SetRemainTime(timeTxt, end);
}

void BattleStatusTimeItem::showHours(const Text& fieldId) {
  auto hours = BattleStatusTimes::hoursOf(fieldId);
  if (!hours) return;
  auto now = TimeUtil::GetCurrentUSec();
  if (hours->isOpen())
    UITimeUpdater::SetRemainTime(timeTxt, now + USec(hours->toEnd));
  else
    UITimeUpdater::SetBeforeEntryTime(timeTxt, now + USec(hours->toStart));
}

// Does nothing more if the check fails, so the window stays open. The window is looked up before
// the menu opens, and this row isn't needed after that.
void BattleStatusTimeItem::OnClick() {
  log(format("OnClick, contentType:{0}", contentType_));
  if (!ContentsButton::Check(contentType_, false, true)) return;
  auto window = node().getAbove<BattleStatusTimeWindow>();
  BattleMenu::Open(contentType_);
  if (window) window->Close();
}

// --- BattleStatusTimeWindow

void BattleStatusTimeWindow::plain(Node& node) {
  node.get<BattleStatusTimeWindow>()->grid = addPlain<SmartGrid>(node, "rows");
}

void BattleStatusTimeWindow::Show(bool show) {
  // UpdateAll() leaves the grid alone while the window is inactive, so it must be filled here to
  // not show old rows.
  if (show) UpdateGrid();
  WidgetWindow::Show(show);
}

void BattleStatusTimeWindow::Refresh() {
  // A request leaves the visible rows in place, so without this the row of a dead boss would stay
  // until the reply.
  times_.hide(ContentType::Battle_FieldBoss);
  RequestServerInfo();
}

void BattleStatusTimeWindow::RequestServerInfo() {
  log("RequestServerInfo");
  lastRequestedTime_ = frameTime.sinceStart;
  // With no server rows left, UpdateRequestInfo() finds nothing that has ended and doesn't repeat
  // the request while the reply is on its way.
  times_.clearServerRows();
  NetMsgExtension::Request(make<BattleStatusTime>(), *this, [](BattleStatusTimeWindow& self, auto& reply) {
    self.times_.replaceServerRows(reply.infoList);
  });
}

// Requests the next phase when one has ended, with a random delay, so that not all players do it at the same time.
void BattleStatusTimeWindow::UpdateRequestInfo() {
  constexpr int delay = 10;  // seconds
  for (auto [content, info] : times_.serverRows()) {
    if (info->endTime >= TimeUtil::GetCurrentUSec()) continue;
    // The wait counts from the last request, and its random part is drawn again on each call.
    if (frameTime.sinceStart - lastRequestedTime_ <= delay + showRandom().Next(delay)) continue;
    times_.hide(content);
    // Must leave the loop, because the request clears the rows it iterates over.
    return RequestServerInfo();
  }
}

void BattleStatusTimeWindow::UpdateAll() {
  constexpr double pause = 5;
  if (frameTime.sinceStart - oldTime_ <= pause) return;
  oldTime_ = frameTime.sinceStart;
  UpdateRequestInfo();
  // Comes before the count, the grid and the closing, which all use its result.
  times_.update(Session::guildId() != 0);
  if (updateCountFunc) updateCountFunc(format("{0}", GetCount()));
  if (isActive()) UpdateGrid();
  if (isOpened(true) && GetCount() == 0) Close();
}

void BattleStatusTimeWindow::UpdateGrid() {
  if (!grid) return;
  List<Ref<const BattleStatusTime::Info>> rows = empty;
  for (auto [content, info] : times_.rows()) rows.add(info);
  grid->show<BattleStatusTimeItem>(*this, rows, [](BattleStatusTimeWindow& self, auto& info, auto& row) {
    row.Set(*info);
    if (info->contentType != ContentType::Battle_GuildPvP) return;
    // Must come before `season_` is read: it drops the reply for an earlier phase. Until the new
    // one arrives, the row keeps the time set by Set().
    self.askSeason(*info);
    if (self.season_) row.showPhase(self.season_->phase, self.season_->phaseEndSec);
  });
  if (!rows.isEmpty()) grid->setPos(rows.size() - 1);
}

// Sends one request per phase.
void BattleStatusTimeWindow::askSeason(const BattleStatusTime::Info& info) {
  // Compares values, as a later reply can bring the same phase in another object. This also ends
  // the circle in which the reply redraws the grid and the grid calls this method again.
  if (askedSeason_ && askedSeason_->phase == info.phase && askedSeason_->endTime == info.endTime) return;
  askedSeason_ = &info;
  season_ = nullptr;
  NetMsgExtension::Request(make<GetGuildPvPRanking>(), *this, [](BattleStatusTimeWindow& self, auto& reply) {
    self.season_ = &reply;
    if (!self.isDestroyed() && self.isActive()) self.UpdateGrid();
  });
}

}  // namespace Kelvo
