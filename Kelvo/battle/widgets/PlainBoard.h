#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/plain/PlainTexts.h"

// Plain scoreboards with small rows, which are shown during a battle and receive no touches.
namespace Kelvo::PlainParts {

constexpr Vector2 boardRow{250, 22};

// `rows` is the number of visible rows.
inline Live<SmartGrid> addBoard(Node& node, const char* name, int rows) {
  constexpr float spacing = 1;
  auto& grid = addPlain<SmartGrid>(node, name);
  grid.setEmptyText("", "");
  auto& layout = *grid.node().get<GridLayout>();
  layout.setCell(boardRow);
  layout.setSpacing({0, spacing});
  layout.setPadding({});
  auto& view = grid.scroll->node();
  Rect::of(view).setSize({boardRow.x, float(rows) * (boardRow.y + spacing)});
  if (auto back = view.get<Image>()) {
    back->bare = {0, 0, 0, 0};
    back->hitTarget = false;
  }
  return grid;
}

// Gives a row its plain look, with space for the rank at the left. Returns the label for the name.
inline Label& beginBoardRow(Node& row) {
  setFixedLayout(row, boardRow);
  auto& back = *row.get<Image>();
  back.bare = look.panel;
  back.round = look.round / 2;
  return stretch(addText(row, "name", look.small, TextSide::Left), {0, 0}, {1, 1}, {44, 0}, {90, 0});
}

inline Label& addBoardNumber(Node& row, const char* name, TextSide side) {
  bool isLeft = side == TextSide::Left;
  return stretch(addText(row, name, look.small, side), {0, 0}, {1, 1}, {isLeft ? look.gap : 160, 0},
                 {isLeft ? 210 : look.gap, 0});
}

inline Live<RankingWidget> addBoardRank(Node& row) {
  auto& label = addBoardNumber(row, "place", TextSide::Left);
  label.colour = look.title;
  auto& place = label.node().add<RankingWidget>();
  place.tmp_txt = label;
  return place;
}

// Places a board above the timer, or in portrait below the quests.
inline void placeBoard(Node& board) { placeByOrientation(board, {0, 1}, {440, 4}, {look.margin, 420}); }

template <class Ranking>
Live<Ranking> addRanking(Node& ui) {
  auto& ranking = addPlain<Ranking>(ui, "ranking");
  placeBoard(ranking.node());
  ranking.node().template add<AvoidOverlap>().waits = false;  // always visible, but leaves room for the panel of a boss
  ranking.node().setActive(false);                            // hidden until there is damage to show
  return ranking;
}

}  // namespace Kelvo::PlainParts
