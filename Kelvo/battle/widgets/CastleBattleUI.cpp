/*
 * Shows a castle battle: its countdowns, the towers on the minimap, the guilds' scores, notices
 * and the result. The figures come from the simulation's CastleBattleParam, fetched through
 * param(), and the refresh methods do nothing without it. onFrame updates the timers and the
 * minimap, while each scoreboard row calls back into refreshScoreUI to recount its own points.
 * onEvent turns state messages into notices, a sound or the kill pop-up; onResult then swaps these
 * for the end panel and gives the rows the time of the victory. plain builds the nodes that the
 * other methods fill.
 */
#include "Kelvo/battle/widgets/CastleBattleUI.h"

#include <algorithm>

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/GuildBattleUIs.h"
#include "Kelvo/battle/widgets/PlainBoard.h"
#include "Kelvo/battle/widgets/PlainNotices.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/guild/battles/PvpKillPopUp.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CastleBattleScoreListItem, CastleBattleUI)

using SceneHelper::setActive;

// Gives "-" for a null guild as well as for one without a name, so callers can pass the result of
// a failed lookup.
static Text nameOf(const Ref<GuildSimpleInfo>& guild) {
  return guild && !guild->name.isAbsent() ? guild->name : Text("-");
}

// --- CastleBattleScoreListItem

void CastleBattleScoreListItem::Set(const Ref<GuildSimpleInfo>& guild, int points, int place, int side,
                                    Callback<CastleBattleScoreListItem&> update) {
  // UpdateUI finds the guild's score and towers by this flag, so it must be set before the
  // callback first runs.
  teamFlag = side;
  callback = std::move(update);
  auto colour = MonsterTeamFlagType::getColor(side);
  if (guildName) guildName->setText(nameOf(guild));
  if (guildName) guildName->colour = colour;
  // A row without a guild gets 0 for both the id and the mark.
  if (guildMark) guildMark->Set(guild ? guild->id : 0, guild ? guild->mark : 0);
  GUIHelper::setInt(rank, place);
  GUIHelper::setInt(score, points);
  if (score) score->colour = colour;
  if (icon) icon->colour = colour;
}

// Recounts from the stored score each time and doesn't add to the number on display, so calling it
// every frame can't count a tower twice. With a stored score of 30 and two captured towers of this
// side worth 5 and 7, it shows 42; a tower that is still being built adds nothing.
void CastleBattleScoreListItem::UpdateUI(const CastleBattleParam& param) {
  int points = param.scores.get(teamFlag);
  // Passes 0 while the battle runs. After SetResultInfo it passes the time of the victory, so that
  // tower points stop growing there although the row still updates every frame.
  uint32_t until = gameresultInfo.isGameEnd ? gameresultInfo.winTimeSec : 0;
  for (auto& tower : param.towerStates)
    if (tower->state == CastleBattleTowerState::State::Captured && tower->teamFlag == teamFlag)
      points += int(tower->GetScore(until));
  GUIHelper::setInt(score, points);
}

void CastleBattleScoreListItem::onFrame() {
  if (callback) callback(*this);
}

// --- CastleBattleUI

Ref<CastleBattleParam> CastleBattleUI::param() const {
  // Also null as long as there is no simulation, which lets the refresh methods run at any time.
  return simul() ? simul()->param().as<CastleBattleParam>() : nullptr;
}

void CastleBattleUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(simul);
  if (minimap) minimap->init(simul->world().fieldData(), false);
  // Looks for the scene only if there is a minimap to feed. The subscription is kept in entities_,
  // and whileAlive ties its calls to the life of the minimap.
  if (auto scene = minimap ? BattleScene::instance() : nullptr)
    entities_ = scene->minimapStore_Entity()->Subscribe(whileAlive(*minimap, &MinimapWidget::setEntityList));
  if (killPopUp) {
    killPopUp->node().setActive(false);
    // Remembers where the layout put the pop-up, since ShowKill passes this position with every
    // kill.
    auto place = Rect::of(killPopUp->node()).anchoredPos();
    popupStartPos_ = {place.x, place.y, 0};
  }
  refreshTimer();
  Refresh();
}

void CastleBattleUI::onFrame() {
  DungeonUI::onFrame();
  refreshTimer();
  refreshMinimap();
}

void CastleBattleUI::Refresh() {
  refreshMinimap();
  refreshScoreBoard();
}

// Before the start, the timer shows the full duration.
void CastleBattleUI::refreshTimer() {
  auto siege = param();
  if (!siege) return;
  bool waits = !siege->started();
  // Switches the parent, which is the whole waiting panel, so that the caption disappears together
  // with the time.
  if (timerWait) setActive(timerWait->node().parent(), waits);
  if (timerWait && waits) timerWait->SetRemainTimeUntil(siege->startTick);
  if (!timerCastleBattne) return;
  // With startTick 1000 and limitTick 7000, the timer stands at 6000 until the start and then
  // counts down to tick 7000.
  if (waits)
    timerCastleBattne->SetRemainTime(siege->limitTick - siege->startTick, 0);
  else
    timerCastleBattne->SetRemainTimeUntil(siege->limitTick);
}

// Writes both results on every path: an unknown tower, or a battle of another kind, gives the
// Observer side and a rate of 0.
void CastleBattleUI::getTowerBuildingRate(uint64_t towerId, int& teamFlag, float& buildingRate) const {
  auto siege = param();
  auto tower = siege ? siege->GetTowerState(towerId) : nullptr;
  teamFlag = tower ? tower->teamFlag : int(MonsterTeamFlagType::Observer);
  buildingRate = tower ? tower->buildingRate : 0;
}

void CastleBattleUI::refreshMinimap() {
  auto siege = param();
  if (!siege || !minimap) return;
  for (auto& tower : siege->towerStates) {
    // These can stay uninitialised because getTowerBuildingRate sets both in any case.
    int side;
    float rate;
    getTowerBuildingRate(tower->towerId, side, rate);
    minimap->SetTowerState(tower->towerId, side, rate);
  }
}

void CastleBattleUI::refreshScoreBoard() {
  auto siege = param();
  if (!siege || !scoreBoardGrid) return;
  struct Row {
    uint64_t guildId;
    int score, place;
  };
  List<Row> rows = empty;
  for (auto [guildId, score] : siege->GetScoreCounts()) rows.add({guildId, score, 0});
  // Places are the positions after this sort, so it has to come before the loop below. Guilds with
  // equal scores keep the order of GetScoreCounts and still get different places: scores of 20, 30
  // and 20 become 30, 20, 20 with places 1, 2, 3.
  std::ranges::stable_sort(rows, std::greater(), &Row::score);
  for (int i = 0; i < rows.size(); ++i) rows[i].place = i + 1;
  scoreBoardGrid->show<CastleBattleScoreListItem>(
      *this, rows, [siege](CastleBattleUI& self, const Row& row, CastleBattleScoreListItem& item) {
        // The row first shows the bare stored score; the callback adds the points of the towers on
        // its next frame.
        item.Set(self.getGuildByGuildId(row.guildId), row.score, row.place, siege->getTeamFlag(row.guildId),
                 whileAlive(self, &CastleBattleUI::refreshScoreUI));
      });
}

void CastleBattleUI::refreshScoreUI(CastleBattleScoreListItem& item) {
  if (auto siege = param()) item.UpdateUI(*siege);
}

// The guilds are stored by team flag, so the id is first turned into its flag. If guild 900 has
// flag 2, this returns guilds.get(2).
Ref<GuildSimpleInfo> CastleBattleUI::getGuildByGuildId(uint64_t guildId) const {
  auto siege = param();
  return siege ? siege->guilds.get(siege->getTeamFlag(guildId)) : nullptr;
}
Ref<GuildSimpleInfo> CastleBattleUI::getGuildByTeamFlag(int teamFlag) const {
  auto siege = param();
  return siege ? siege->guilds.get(teamFlag) : nullptr;
}

// --- events

void CastleBattleUI::onEvent(const CastleBattle_StateNotify& notify) {
  using enum CastleBattle_StateNotify::EventType;
  switch (notify.evt) {
    case BattleStarted:
      return showNotice(start);
    case TowerBuildStarted:
    case TowerBuildCompleted: {
      // For tower events evtArg is the id of the tower's NPC. If the world has no such NPC, the
      // notice shows "-" as its name.
      auto tower = simul()->world().findNpcData(notify.evtArg);
      auto name = tower ? MonsterDescTool::BuildCastleBattleTowerName(tower->id) : Text("-");
      // Both tower notices go off first, so that an earlier one can't stay beside the new one.
      setActive(getPoint_Start, false);
      setActive(getPoint_Completed, false);
      bool isDone = notify.evt == TowerBuildCompleted;
      showNotice(isDone ? getPoint_Completed : getPoint_Start);
      // The sound is only for towers completed by the player's own side, and without a WorldProxy
      // no side counts as the player's own.
      bool isOwn = WorldProxy::instance && WorldProxy::instance->myTeamFlag() == notify.teamFlag;
      if (isDone && isOwn) SoundPlayer::play("tower_captured");
      // The order of the parameters matters to the localized text: first the guild, then the
      // tower.
      return GUIHelper::setParamToLocalString(isDone ? getPointTxt_Completed : getPointTxt_Start,
                                              {nameOf(getGuildByTeamFlag(notify.teamFlag)), name});
    }
    case PlayerDied:
      // For a death, evtArg is the killer and evtArg02 the victim.
      return ShowKill(notify.evtArg, notify.evtArg02);
    default:
      return;
  }
}

void CastleBattleUI::ShowKill(uint64_t killer, uint64_t target) {
  if (killPopUp)
    killPopUp->Show(killer, target, popupStartPos_, Data::table<GameParameters>()->castleBattle->pvpKillPoint);
}

void CastleBattleUI::onResult(uint64_t winnerGuild, uint32_t winTime) {
  // Null if the id belongs to no guild here; the panel then shows "-" and a mark of 0.
  auto winner = getGuildByGuildId(winnerGuild);
  for (auto& notice : {start, getPoint_Start, getPoint_Completed}) setActive(notice, false);  // the panel covers them
  if (killPopUp) killPopUp->node().setActive(false);
  setActive(end, true);
  GUIHelper::setParamToLocalString(victoryTxt, {nameOf(winner)});
  if (victoryGuildMark) victoryGuildMark->Set(winner ? winner->id : 0, winner ? winner->mark : 0);
  if (!scoreBoardGrid) return;
  // The grid can hold empty or inactive entries, which have no guild to freeze.
  for (auto& row : scoreBoardGrid->Objs())
    if (auto item = row && row->active() ? row->get<CastleBattleScoreListItem>() : nullptr)
      item->SetResultInfo(winTime, true);
}

void CastleBattleUI::OnExit() {
  // The callback captures nothing, so it doesn't depend on this panel when it runs.
  confirmExit("confirm_exit_dungeon", [] { FieldBattleSceneParam::GoBackToField(guildWindowOpener(nullptr, true)); });
}

// --- plain templates

using namespace PlainParts;

void CastleBattleScoreListItem::plain(Node& node) {
  guildName = beginBoardRow(node);
  rank = addBoardNumber(node, "rank", TextSide::Left);
  score = addBoardNumber(node, "score", TextSide::Right);
  auto& side = addPicture(node, "side", {}, {4, 20}, look.text);
  pin(side.node(), {0, 0.5f}, {2, 0});
  icon = side;
  auto& picture = addPicture(node, "mark", {}, {18, 18}, {0, 0, 0, 0});
  pin(picture.node(), {0, 0.5f}, {23, 0});
  guildMark = picture.node().add<GuildMarkWidget>();
  guildMark->setNative = false;
  guildMark->sprite = picture;
}

void CastleBattleUI::plain(Node& node) {
  constexpr const char* texts = "guildbattle";
  DungeonUI::plain(node);
  removeWavePanel(*this);
  timerCastleBattne = addTimer(node);
  auto& waiting = addPicture(node, "waiting", {}, {260, 30}, HudLook::glass, look.round);
  placeByOrientation(waiting.node(), {0.5f, 1}, {534, 142}, {360, 372});
  auto& caption = addText(waiting.node(), "caption", {-40, 0}, {170, 30}, look.small);
  localize(caption, texts, "waiting");
  // Must stay a direct child of the waiting panel, because refreshTimer reaches that panel through
  // the parent of this node.
  auto& left = addText(waiting.node(), "left", {80, 0}, {90, 30}, look.normal);
  timerWait = left.node().add<BattleTimer>();
  timerWait->tmp_labelTimer = left;

  auto& notices = addNotices(node);
  start = PlainParts::addNotice(notices, texts, "siege").node();
  // Goes through pointers to the fields, so that each pass fills a pair: the label, whose text
  // onEvent sets, and its node, which is shown and hidden.
  for (auto [notice, label, key] : {std::tuple(&getPoint_Start, &getPointTxt_Start, "towerstarted"),
                                    {&getPoint_Completed, &getPointTxt_Completed, "towerdone"}}) {
    *label = PlainParts::addNotice(notices, texts, key);
    *notice = (*label)->node();
  }

  constexpr int guilds = 4;
  scoreBoardGrid = addBoard(node, "scores", guilds);
  placeBoard(scoreBoardGrid->scroll->node());
  minimap = addPlain<MinimapWidget>(node, "minimap");
  killPopUp = addPlain<PvpKillPopUp>(node, "kill");
  placeByOrientation(killPopUp->node(), {0.5f, 1}, {590, 246}, {360, 760});

  auto& end = addEnd(node, 120);
  // The local variable hides the field of the same name, hence this->. Without the assignment,
  // onResult would have no panel to show.
  this->end = end;
  auto& mark = addPicture(end, "mark", {0, 24}, {look.icon, look.icon}, {0, 0, 0, 0});
  victoryGuildMark = mark.node().add<GuildMarkWidget>();
  victoryGuildMark->setNative = false;
  victoryGuildMark->sprite = mark;
  victoryTxt = addText(end, "winner", {0, -32}, {400, 36}, look.normal);
  localize(*victoryTxt, texts, "castlewon");
}

}  // namespace Kelvo
