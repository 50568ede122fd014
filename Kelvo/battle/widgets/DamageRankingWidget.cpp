/*
 * Fills two damage rankings, one by player and one by nation, from lists of DamageRank::Elem. Each
 * widget hides itself if its list is empty and passes the elements to its grid, whose rows fill
 * themselves in Set. Both kinds of row share show and beginRow, but read teamId differently: as a
 * team or as a nation.
 */
#include "Kelvo/battle/widgets/DamageRankingWidget.h"

#include "Kelvo/battle/widgets/DamageRankingByNationWidget.h"
#include "Kelvo/battle/widgets/PlainBoard.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DamageRankingListItem, DamageRankingWidget, DamageRankingByNationListItem, DamageRankingByNationWidget)

template <class Row>
static void show(Row& row, const DamageRank::Elem& elem, bool isMine) {
  // The caller decides what counts as the player's own row, since the two rankings compare
  // different things.
  SceneHelper::setActive(row.my, isMine);
  if (row.rank) row.rank->Set(elem.rank);
  GUIHelper::setLong(row.dmg, toLong(elem.dmg));
}

void DamageRankingListItem::Set(const Ref<DamageRank::Elem>& elem) {
  // The element is dereferenced unchecked, so the lists must not contain null.
  show(*this, *elem, elem->teamId == Session::teamId());
  if (avt) avt->Set(elem->teamId, "", false, true);
}

void DamageRankingWidget::Set(const List<Ref<DamageRank::Elem>>& elems) {
  node().setActive(!elems.isEmpty());
  if (grid) grid->show<DamageRankingListItem>(elems);
}

// The lower 32 bits of teamId are the nation.
void DamageRankingByNationListItem::Set(const Ref<DamageRank::Elem>& elem) {
  // The cast drops the upper half: a teamId of 0x500000002 gives nation 2.
  auto whose = Nationality(uint32_t(elem->teamId));
  auto me = Session::getTeamInfo();
  // Without team info no row is marked.
  show(*this, *elem, me && whose == me->getAvatar()->GetNation());
  if (nation) nation->Set(whose);
  // A value without a row in NationTable counts as no nation.
  SceneHelper::setActive(noNation, !Data::row<NationTable>(whose));
}

void DamageRankingByNationWidget::Set(const List<Ref<DamageRank::Elem>>& elems) {
  node().setActive(!elems.isEmpty());
  if (grid) grid->show<DamageRankingByNationListItem>(elems);
}

// --- plain templates

using namespace PlainParts;

template <class Row>
static Row& beginRow(Node& node) {
  // The row component must already be on the node.
  auto& row = *node.get<Row>();
  row.rank = addBoardRank(node);
  row.dmg = addBoardNumber(node, "damage", TextSide::Right);
  auto& mine = addPlate(node, "mine", chosen, look.round / 2);
  // Added last but moved to the front of the children, so that the plate lies behind the texts.
  mine.node().setIndex(0);
  row.my = mine.node();
  return row;
}

void DamageRankingListItem::plain(Node& node) {
  auto& name = beginBoardRow(node);
  auto& avatar = name.node().add<AvatarWidget>();
  avatar.tmp_name = name;
  beginRow<DamageRankingListItem>(node).avt = avatar;
}

void DamageRankingByNationListItem::plain(Node& node) {
  auto& name = beginBoardRow(node);
  // This label never shows a player's name here; Set switches it on and off through noNation.
  name.setText("No nation");
  auto& picture = addPicture(node, "nation", {}, {22, 22}, {0, 0, 0, 0});
  pin(picture.node(), {0, 0.5f}, {44, 0});
  auto& flag = picture.node().add<NationWidget>();
  flag.img = picture;
  auto& row = beginRow<DamageRankingByNationListItem>(node);
  row.nation = flag;
  row.noNation = name.node();
}

template <class Board>
static void beginBoard(Node& node) {
  constexpr int rows = 4;
  auto grid = addBoard(node, "grid", rows);
  node.get<Board>()->grid = grid;
  auto& view = grid->scroll->node();
  // Makes the node one row higher than the list, to hold the heading: a list of height 120 with
  // rows of 30 gives 150. The size has to be read before stretch changes the view.
  setFixedLayout(node, Rect::of(view).size() + Vector2{0, boardRow.y});
  stretch(view, {0, 0}, {1, 1}, {}, {0, boardRow.y});
  auto& heading = below(addText(node, "heading", look.small, TextSide::Left), 0, boardRow.y, {look.gap, 0});
  heading.colour = look.title;
  localize(heading, "dungeonui", "damage");
}

void DamageRankingWidget::plain(Node& node) { beginBoard<DamageRankingWidget>(node); }
void DamageRankingByNationWidget::plain(Node& node) { beginBoard<DamageRankingByNationWidget>(node); }

}  // namespace Kelvo
