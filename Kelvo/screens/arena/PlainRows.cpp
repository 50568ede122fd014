/*
 * Builds list rows, fact boxes and player boards from the shared sizes and colours in look.
 * beginRow gives a node its background and size, and beginFacts and addPlayer start with it before
 * anything is placed inside. The functions keep no state; the caller holds on to the labels and
 * widgets it gets and fills them later.
 */
#include "Kelvo/screens/arena/PlainRows.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/arena/RankingWidget.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"

namespace Kelvo::PlainRows {

using namespace PlainParts;

static constexpr float lineHeight = 28;

void beginRow(Node& row, float height) {
  row.add<FitContent>();
  addBackground(row);
  Rect::of(row).setSize({look.column, height});
}

// The gap counts twice, above the first line and below the last: 3 lines take 84 units plus two
// gaps. Lines are numbered from 0.
void beginFacts(Node& box, int lines) { beginRow(box, lineHeight * float(lines) + 2 * look.gap); }

// Names all texts "line", since the plain look aligns texts to the right if their name stands for a number.
static Label& addLine(Node& box, int line, TextSide side) {
  return below(addText(box, "line", look.normal, side), look.gap + lineHeight * float(line), lineHeight,
               Vector2::one * look.margin);
}

Label& addValue(Node& box, int line) {
  auto& value = addLine(box, line, TextSide::Right);
  value.setText("-");
  return value;
}

// Caption and value share the area of one line, one aligned left and the other right. Only the
// value is returned, for the caller to fill.
Label& addFact(Node& box, int line, const char* name) {
  auto& caption = addLine(box, line, TextSide::Left);
  caption.colour = look.faint;
  localize(caption, "arena", name);
  return addValue(box, line);
}

void addAvatar(Node& row, Live<AvatarWidget>& avatar, float atLeft, float atRight) {
  avatar = addPlain<AvatarWidget>(row, "avatar");
  stretch(avatar->node(), {0, 0}, {1, 1}, {atLeft, 0}, {atRight, 0});
}

Player addPlayer(Node& row, float atRight) {
  beginRow(row, playerHeight);
  Player player;
  player.rank = addPlain<RankingWidget>(row, "place");
  pin(player.rank->node(), {0, 0.5f}, {look.gap, 0});
  // The avatar starts after a gap, the rank icon and a second gap.
  addAvatar(row, player.avatar, look.icon + 2 * look.gap, atRight);
  return player;
}

// Both anchors lie on the right edge, so the left inset is negative: fromEdge 10 and width 112
// cover the strip from 122 to 10 units before that edge.
Label& addAtRight(Node& row, std::string name, float fromEdge, float width) {
  return stretch(addText(row, std::move(name), look.normal), {1, 0}, {1, 1}, {-fromEdge - width, 0}, {fromEdge, 0});
}

Board beginBoard(Node& panel, std::string listName) {
  panel.add<FitContent>();
  panel.add<Image>().bare = look.panel;
  auto& heading = addText(panel, "heading", {}, {}, look.normal);
  heading.colour = look.title;
  heading.side = TextSide::Left;
  // Leaves two line heights free on the right, where the close button sits.
  stretch(heading.node(), {0, 1}, {1, 1}, {0, -look.line}, {2 * look.line, 0});
  auto& close = addTextButton(panel, "Btn_Fold", {}, {look.line, 36}, "×");
  pin(close.node(), {1, 1}, {});
  auto& list = addPlainGrid(panel, std::move(listName), {400, playerHeight});
  stretch(list.scroll->node(), {0, 0}, {1, 1}, {}, {0, look.line});
  return {heading, close, list};
}

}  // namespace Kelvo::PlainRows
