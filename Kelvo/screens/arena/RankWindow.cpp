/*
 * Shows leaderboards by tab and decides when the player's own entry is needed below the list.
 * Choosing a tab calls GetTopRanks, which stores the type in selectedRankType_, redraws from the
 * last reply and sends a request. The reply goes into lists_, which the grid reads through list()
 * when it fills a cell. DoInvalidate then shows or hides the own entry and sizes the list to
 * match; filling a cell invalidates the window too.
 */
#include "Kelvo/screens/arena/RankWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/arena/PlainRows.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RankListItem, RankWindow)

using SceneHelper::setActive;

// --- RankListItem

void RankListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr float width = 112;
  auto player = PlainRows::addPlayer(node, width + look.gap);
  rank = player.rank;
  avatar = player.avatar;
  auto& mine = addPlate(node, "mine", chosen);
  mine.round = look.round;
  // Puts the highlight behind the rank and avatar, which were added before it.
  mine.node().setIndex(0);
  bgMe = mine.node();
  // All five values lie on the same spot, so Set has to hide the others. Here the label's own node
  // also serves as the place to switch on and off.
  for (auto [place, label, name] : {std::tuple(&lvObj, &exp, "progress"),
                                    {&jobLvObj, &jobexp, "job"},
                                    {&battlePowerObj, &battlePower, "power"},
                                    {&infTowerObj, &infTower, "floor"},
                                    {&arenaObj, &arena, "points"}}) {
    auto& value = PlainRows::addAtRight(node, name, look.gap, width);
    value.side = TextSide::Right;
    *label = value;
    *place = value.node();
  }
  localize(*infTower, "formatstr", "floor");
  localize(*arena, "arena", "points");
  skipPlainFields(node, {"bgOther"});
}

void RankListItem::Set(RankType rankType, const Ref<RankSchema>& entry) {
  data_ = entry;
  int value = toInt(entry->rankPoint);
  // A cell can be filled again for another type, so the value shown before has to go first.
  for (auto& place : {lvObj, jobLvObj, battlePowerObj, infTowerObj, arenaObj}) setActive(place, false);
  switch (rankType) {
    case RankType::Level:
      setActive(lvObj, true);
      AvatarManager::UpdateLevel(entry->teamId, value);  // the avatar shows this level
      // A rankPoint of 35.25 means level 35, with the fraction 0.25 shown as a percentage.
      GUIHelper::setPercent2(exp, entry->rankPoint - float(value), 0);
      break;
    case RankType::BattlePower:
      setActive(battlePowerObj, true);
      GUIHelper::setInt(battlePower, value);
      break;
    case RankType::InfTower:
      setActive(infTowerObj, true);
      GUIHelper::setFormat(infTower, {value});
      break;
    case RankType::JobLevel:
      setActive(jobLvObj, true);
      if (jobexp) jobexp->setText(levelText(toInt(value)));
      break;
    // Arena and ShowDownSingle share this label, and so does a RankType without a case of its own.
    default:
      setActive(arenaObj, true);
      GUIHelper::setFormat(arena, {value});
  }
  if (avatar) avatar->Set(entry->teamId, {});
  if (rank) rank->Set(entry->ranking);
  bool isMine = entry->teamId == Session::teamId();
  setActive(bgMe, isMine);
  setActive(bgOther, !isMine);
}

// --- RankWindow

static Text textOf(const char* category, RankType kind) { return LocalStringMgr::getString(category, toText(kind)); }

Text RankWindow::TabData::getText() const { return textOf("ranktypes", type); }
Text RankWindow::TabData::getLabelText() const { return textOf("ranklabels", type); }

// The board fills the space below the tabs. Its list takes the height of rtSaveMin or rtSaveMax.
void RankWindow::plain(Node& node) {
  using namespace PlainParts;
  constexpr float head = 32, own = PlainRows::playerHeight + look.gap;
  localize(addPlain<Label>(node, "title"), "windownames", "rankwindow");
  tabs = addPlain<TabMenuGroupWidget>(node, "kinds");
  auto& board = create("board", &node);
  Rect::of(board).setSize({look.column, 400});
  board.add<FitContent>();
  board.add<LayoutSize>().setFlexible({1, 1});
  valLabel = addText(board, "heading", {}, {}, look.small);
  valLabel->side = TextSide::Right;
  valLabel->colour = look.faint;
  stretch(valLabel->node(), {0, 1}, {1, 1}, {0, -head}, {look.margin + look.gap, 0});
  // These two parts only serve as measures for DoInvalidate. In a board 400 high, rtSaveMax is 368
  // and rtSaveMin is 296 less the gap, which leaves room for the own entry.
  for (auto [frame, name, below] : {std::tuple(&rtSaveMin, "with own place", own), {&rtSaveMax, "without it", 0.f}}) {
    auto& part = addPart(board, name, {}, {});
    *frame = stretch(part, {0, 0}, {1, 1}, {0, below}, {0, head});
  }
  grid = addPlainGrid(board, "places", {400, PlainRows::playerHeight});
  auto& list = Rect::of(grid->scroll->node());
  // With the pivot at the top, a new height moves the lower edge and the list stays below the
  // heading.
  list.setPivot({0.5f, 1});
  stretch(list.node(), {0, 0}, {1, 1}, {}, {0, head});
  rtScrollOfGrid = list;
  myInfo = addPlain<RankListItem>(board, "mine");
  stretch(myInfo->node(), {0, 0}, {1, 0}, {look.gap, 0}, {look.gap, -PlainRows::playerHeight});
  myInfo->node().setActive(false);
  skipPlainFields(node, {"refreshingObj"});
}

void RankWindow::onWake() {
  if (!grid) return;
  // A list counts as empty only after its reply came, so waiting for the first one does not look
  // like an empty board.
  grid->SetEmptyChecker([this] { return lists_.has(selectedRankType_) && list().isEmpty(); });
  grid->show<RankListItem>(
      *this, [](RankWindow& self) { return self.list().size(); },
      [](RankWindow& self, int idx, RankListItem& cell) {
        cell.node().setActive(self.list().has(idx));
        if (self.list().has(idx)) cell.Set(self.selectedRankType_, self.list()[idx]);
        self.Invalidate();  // scrolling may have hidden the player's own entry
      });
}

// Without a reply this is a shared empty list, so callers need no check. Otherwise the reference
// points into lists_, so use it before the next reply replaces the entry.
const List<Ref<RankSchema>>& RankWindow::list() const {
  static const List<Ref<RankSchema>> none = empty;
  auto* known = lists_.find(selectedRankType_);
  return known ? *known : none;
}

void RankWindow::Show(bool show) {
  if (show && tabs) {
    List<Ref<TabData>> kinds = empty;
    // Level comes first, and index 0 below stands for it. BattlePower has no tab here, though
    // RankListItem can show it.
    for (auto kind :
         {RankType::Level, RankType::Arena, RankType::InfTower, RankType::JobLevel, RankType::ShowDownSingle})
      kinds.add(make<TabData>(kind));
    tabs->init<TabData>(
        [self = Live(*this)](TabData& tab) {
          self->GetTopRanks(tab.type);
          self->Invalidate();
        },
        0, kinds);
  } else if (show) {
    GetTopRanks(RankType::Level);
  }
  WidgetWindow::Show(show);
}

void RankWindow::GetTopRanks(RankType rankType) {
  // Comes before Refresh, because list() and the cells read this type.
  selectedRankType_ = rankType;
  if (grid) grid->Refresh(true);  // shows the previous reply until the new one arrives
  auto request = make<Rank_GetInfo>();
  request->rankType = rankType;
  NetMsgExtension::Request(request, *this, [rankType](RankWindow& self, Rank_GetInfo::Result& reply) {
    // Stores the list under the type of the request, since another tab may be selected by now.
    self.lists_.set(rankType, reply.topRanks);
    if (self.isDestroyed()) return;
    if (self.grid) {
      self.grid->Refresh(true);
      self.grid->setPos(0);
    }
    // Wraps the player's rank and points as an entry, so that myInfo can use the same Set as the
    // list cells and gets the highlight.
    auto own = make<RankSchema>(Session::teamId());
    own->ranking = reply.myRanking;
    own->rankPoint = reply.myRankPoint;
    if (self.myInfo) self.myInfo->Set(rankType, own);
    self.Invalidate();
  });
}

bool RankWindow::IsMyRankListItem(Node& cell) {
  auto item = cell.get<RankListItem>();
  return item && item->data() && item->data()->teamId == Session::teamId();
}

void RankWindow::DoInvalidate() {
  if (auto tab = tabs ? tabs->GetSelected().as<TabData>() : nullptr; tab && valLabel)
    valLabel->setText(tab->getLabelText());
  setActive(refreshingObj, false);
  setActive(grid, true);
  // Ranking 0 means that the player has no rank, so there is no own entry to show.
  bool isRanked = myInfo && myInfo->data() && myInfo->data()->ranking != 0;
  bool isSeen = grid && grid->IsDataShowing(&RankWindow::IsMyRankListItem);
  // With rank 57 and places 1 to 6 in view, the own entry is shown and the list shrinks to
  // rtSaveMin. Once place 57 is in view, the own entry goes and the list gets the height of
  // rtSaveMax.
  bool showsOwn = isRanked && !isSeen;
  setActive(myInfo, showsOwn);
  if (rtScrollOfGrid && rtSaveMin && rtSaveMax)
    rtScrollOfGrid->setSize(Axis::Vertical, (showsOwn ? rtSaveMin : rtSaveMax)->size().y);
}

}  // namespace Kelvo
