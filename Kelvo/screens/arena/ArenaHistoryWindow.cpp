/*
 * Lists past arena duels, each with the opponent, the result and the change in points. Showing the
 * window sends a request; the reply is stored in histories_ and Invalidate leads to DoInvalidate,
 * which hands the list to the grid. Each row works out its result from the scores before and after
 * the duel together with the win flag. Pressing its button opens the opponent's details by name.
 */
#include "Kelvo/screens/arena/ArenaHistoryWindow.h"

#include <cstdlib>

#include "engine/ui/Plain.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/arena/PlainRows.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ArenaHistoryItem, ArenaHistoryWindow)

using SceneHelper::setActive;

// --- ArenaHistoryItem

void ArenaHistoryItem::plain(Node& node) {
  using namespace PlainParts;
  // `fromEdge` is the strip at the right for the button with a gap on either side; the column for
  // the result, 128 wide, lies directly to its left.
  constexpr float press = 72, result = 128, fromEdge = press + 2 * look.gap;
  PlainRows::beginRow(node, PlainRows::playerHeight);
  PlainRows::addAvatar(node, opponentPortrait, look.gap, fromEdge + result);
  opponentPortrait->showOtherInfoWindow = false;  // Btn_View opens that window, by the player's name
  Btn_View = addTextButton(node, "Btn_View", {}, {press, 40}, "Look");
  pin(Btn_View->node(), {1, 0.5f}, {-look.gap, 0});
  // The result is on the upper line, the change in points on the lower one.
  auto text = [&](const char* name, const Vector2& low, const Vector2& high) -> Label& {
    // Both x values are fractions of the result column, while the anchors sit at the right edge of
    // the row. For x = 0.7 the distance from that edge is fromEdge + 128 * 0.3, about 38 more than
    // the button strip. The column thus keeps its width however wide the row is.
    return stretch(addText(node, name, look.small), {1, low.y}, {1, high.y}, {-fromEdge - result * (1 - low.x), 0},
                   {fromEdge + result * (1 - high.x), 0});
  };
  // All three marks take the same place, which works because Set shows exactly one of them.
  for (auto [mark, name, colour] : {std::tuple(&win, "won", Colour{0.55f, 0.9f, 0.55f, 1}),
                                    {&lose, "lost", Colour{1, 0.55f, 0.5f, 1}},
                                    {&draw, "draw", look.faint}}) {
    auto& label = text(name, {0, 0.48f}, {1, 0.92f});
    label.setSize(look.normal);
    label.colour = colour;
    localize(label, "arena", name);
    *mark = label.node();
  }
  tmp_rating = text("rating", {0, 0.08f}, {0.7f, 0.48f});
  localize(*tmp_rating, "arena", "points");
  shrinkToFit(*tmp_rating);
  // These share the last 30% of the lower line, again with one visible at a time.
  for (auto [label, name] :
       {std::pair(&tmp_rankingUpLabel, "up"), {&tmp_rankingDownLabel, "down"}, {&tmp_rankingStayLabel, "same"}}) {
    *label = text(name, {0.7f, 0.08f}, {1, 0.48f});
    (*label)->colour = look.faint;
  }
  skipPlainFields(node, {"opponentClass"});
}

void ArenaHistoryItem::onWake() {
  GUIHelper::AddButtonHandler(Btn_View, *this, [](ArenaHistoryItem& self) {
    // A row has no duel until Set has been called, and a press before that does nothing.
    if (self.info_) MainUI::showOtherChrInfoByName(self.info_->opponentName);
  });
}

// Makes an avatar record from what the history entry knows about the opponent; the other fields
// keep their defaults.
static Ref<AvatarGuildSchema> opponentOf(const ArenaHistorySchema& duel) {
  auto avatar = make<AvatarGuildSchema>();
  avatar->teamName = duel.opponentName;
  avatar->raceType = RaceType(duel.opponentRaceType);
  avatar->level = duel.opponentLevel;
  avatar->gender = duel.opponentGender;
  return avatar;
}

void ArenaHistoryItem::Set(const Ref<ArenaHistorySchema>& duel) {
  info_ = duel;
  // A duel that left the score unchanged is a draw, whatever its win flag says. From 1200 to 1185
  // without a win, `moved` is 15, the duel is lost and the label gets -15. The sign follows the
  // win flag, as `moved` itself has none.
  int moved = std::abs(duel->scoreAfter - duel->scoreBefore);
  bool isWon = moved != 0 && duel->win, isLost = moved != 0 && !duel->win;
  setActive(win, isWon);
  setActive(lose, isLost);
  setActive(draw, moved == 0);
  GUIHelper::setFormat(tmp_rating, {GUIHelper::buildInt(duel->scoreAfter, true)});
  for (auto& [label, isSeen, number] : {std::tuple(tmp_rankingUpLabel, isWon, moved),
                                        {tmp_rankingDownLabel, isLost, -moved},
                                        {tmp_rankingStayLabel, moved == 0, 0}}) {
    setActive(label, isSeen);
    GUIHelper::setInt(label, number);
  }
  // Result and points do not depend on the race, so they are already set if the race has no row
  // and the method ends here.
  auto row = Data::row<ChrTable>(RaceType(duel->opponentRaceType));
  if (!row) return;
  if (opponentPortrait) {
    // The opponent is identified by name, with 0 in place of a team id.
    opponentPortrait->SetReqTeamId(0, duel->opponentName);
    opponentPortrait->SetAvatarInfo(opponentOf(*duel));
  }
  if (opponentClass) opponentClass->Set(row->classType);
}

// --- ArenaHistoryWindow

void ArenaHistoryWindow::plain(Node& node) {
  auto board = PlainRows::beginBoard(node, "duels");
  PlainParts::localize(board.heading, "arena", "duels");
  tmp_title = board.heading;
  Btn_Close = board.close;
  grid = board.list;
}

void ArenaHistoryWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](ArenaHistoryWindow& self) { self.Close(); });
  // Tells "not loaded yet" from "no duels": the list is absent until the reply has been stored.
  if (grid) grid->SetEmptyChecker([this] { return !histories_.isAbsent() && histories_.isEmpty(); });
}

void ArenaHistoryWindow::Show(bool show) {
  if (show) {
    GUIHelper::setFormat(tmp_title, {FieldDescTool::buildFieldName("arena")});
    // Sent on every opening, so new duels appear; until the reply comes, the list of the last
    // opening stays in place.
    NetMsgExtension::RequestWithLock(make<ArenaInfo_History>(), *this,
                                     [](ArenaHistoryWindow& self, ArenaInfo_History::Result& reply) {
                                       self.histories_ = reply.histories;
                                       self.Invalidate();
                                     });
  }
  WidgetBase::Show(show);
}

void ArenaHistoryWindow::DoInvalidate() {
  // Can run before the first reply, when there is no list to show yet.
  if (grid && !histories_.isAbsent()) grid->show<ArenaHistoryItem>(histories_);
}

}  // namespace Kelvo
