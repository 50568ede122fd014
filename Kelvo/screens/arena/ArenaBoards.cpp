/*
 * Fills the arena's boards: players with rank and points, the ranking, the reward brackets and the
 * grade icon. The ranking is requested from the server each time its window is shown, and the
 * reply goes to a grid with one ArenaOpponentWidget per player. The brackets need no request, as
 * they come from ArenaTable. The `plain` methods build a simple layout and name to skipPlainFields
 * the fields they do not create.
 */
#include "Kelvo/screens/arena/ArenaBoards.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/arena/ArenaWindow.h"
#include "Kelvo/screens/arena/PlainRows.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/tables/content/ArenaTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ArenaOpponentWidget, ArenaRankWindow, ArenaRuleHelpRewardWidget, ArenaRuleHelpWindow, ArenaGradeWidget,
        ArenaOpponentWindow, ArenaStoreWindow)

using SceneHelper::setActive;

// --- ArenaOpponentWidget

void ArenaOpponentWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float press = 76;
  // Keeps the right side free for the button with a gap on either side, and for the points, which
  // are 66 wide and so have 4 to spare.
  auto player = PlainRows::addPlayer(node, press + 2 * look.gap + 70);
  rank = player.rank;
  avatar = player.avatar;
  avatar->removePlainClass();
  Btn_view = addTextButton(node, "Btn_View", {}, {press, 40}, "Look");
  pin(Btn_view->node(), {1, 0.5f}, {-look.gap, 0});
  tmp_rating = PlainRows::addAtRight(node, "points", press + 2 * look.gap, 66);
  tmp_rating->side = TextSide::Right;
  skipPlainFields(node, {"tmp_teamname"});
}

void ArenaOpponentWidget::onWake() { GUIHelper::AddButtonHandler(Btn_view, *this, &ArenaOpponentWidget::OnView); }

// Shared end of both Set overloads. The id is kept for OnView, which opens the details of this
// player.
void ArenaOpponentWidget::show(uint64_t teamId, int rating) {
  teamId_ = teamId;
  GUIHelper::setInt(tmp_rating, rating);
  if (avatar) avatar->Set(teamId, {});
}

void ArenaOpponentWidget::Set(const Ref<RankSchema>& info) {
  if (info) {
    SetRanking(info->ranking);
    return show(info->teamId, toInt(info->rankPoint));
  }
  // Without a record the place counts as free: no team id, and "none" for the name.
  teamId_ = 0;
  if (tmp_teamname) tmp_teamname->setText(translated("none"));
}

// This record is used for team and rating only, so the rank has to be set through SetRanking.
// Unlike the overload above, it must not be given null.
void ArenaOpponentWidget::Set(const Ref<ArenaOpponentInfo>& info) { show(info->teamId, info->rating); }

void ArenaOpponentWidget::SetRanking(uint32_t ranking) {
  if (rank) rank->Set(ranking);
}

void ArenaOpponentWidget::OnView() { MainUI::showOtherChrInfo(teamId_); }

// --- ArenaRankWindow

void ArenaRankWindow::plain(Node& node) {
  auto board = PlainRows::beginBoard(node, "best");
  PlainParts::localize(board.heading, "windownames", "rankwindow");
  board.close.node().add<CloseWindowBtn>();
  grid = board.list;
}

void ArenaRankWindow::onWake() {
  // An absent list means that no reply has come yet. Only a list that has arrived and has no
  // entries counts as empty, so the board does not claim to be empty while it is loading.
  if (grid) grid->SetEmptyChecker([this] { return !rankInfos_.isAbsent() && rankInfos_.isEmpty(); });
}

void ArenaRankWindow::Show(bool show) {
  if (show) getList();
  WidgetBase::Show(show);
}

void ArenaRankWindow::getList() {
  NetMsgExtension::RequestWithLock(make<ArenaInfo_GetTopRanks>(), *this,
                                   [](ArenaRankWindow& self, ArenaInfo_GetTopRanks::Result& reply) {
                                     self.rankInfos_ = reply.rankInfos;
                                     // The reply may come after the window was destroyed, so the
                                     // grid is touched only past this check.
                                     if (self.isDestroyed() || !self.grid) return;
                                     self.grid->show<ArenaOpponentWidget>(self.rankInfos_);
                                     self.Invalidate();
                                   });
}

// --- ArenaRuleHelpWindow

void ArenaRuleHelpRewardWidget::plain(Node& node) {
  // One key serves both as the name of the node and as the key of its text.
  for (auto [label, key] : {std::pair(&tmp_rank, "oneplace"), {&tmp_rankRange, "places"}}) {
    *label = addPlain<Label>(node, key);
    PlainParts::localize(**label, "arena", key);
  }
  skipPlainFields(node, {"tmp_crystal", "tmp_gold", "tmp_arenaPoint"});
}

void ArenaRuleHelpRewardWidget::Set(const ArenaRewardInfo& reward, int lastRank) {
  // A bracket runs from the rank after the previous one to its own rank. With 3 before and 10 here
  // it shows 4 to 10; with 1 before and 2 here, 1 + 1 equals 2, so it shows the single rank. The
  // first bracket, with 0 before it, is shown as a single rank too.
  bool isRange = lastRank != 0 && lastRank + 1 != reward.rank;
  setActive(tmp_rankRange, isRange);
  setActive(tmp_rank, !isRange);
  if (isRange)
    GUIHelper::setFormat(tmp_rankRange, {lastRank + 1, reward.rank});
  else
    GUIHelper::setFormat(tmp_rank, {reward.rank});
}

void ArenaRuleHelpWindow::plain(Node& node) { skipPlainFields(node, {"myReward", "tmp_text"}); }

void ArenaRuleHelpWindow::DoInvalidate() {
  auto row = Data::row<ArenaTable>(ClearRewardWidget_Arena::arenaType);
  if (!row || !rewardGrid) return;
  rewardGrid->show<ArenaRuleHelpRewardWidget>(row->rankRewards.size(), [row](int idx, auto& cell) {
    auto& brackets = row->rankRewards;
    // Passes the end of the bracket before, which relies on the table listing brackets from the
    // best rank down.
    cell.Set(*brackets[idx], idx > 0 ? brackets[idx - 1]->rank : 0);
  });
}

void ArenaGradeWidget::Set(int grade) {
  // The grade is an index from 0; one outside the list hides all icons.
  for (int i = 0; i < grades.size(); ++i) setActive(grades[i], i == grade);
}

}  // namespace Kelvo
