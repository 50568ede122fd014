#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"

// Parts of the plain templates of guild pages.
namespace Kelvo::PlainParts {

inline Live<GuildMarkWidget> addMark(Node& parent, float side) {
  auto& picture = addPicture(parent, "mark", {}, {side, side}, look.field);
  auto& mark = picture.node().add<GuildMarkWidget>();
  mark.setNative = false;
  mark.sprite = picture;
  return mark;
}

// Adds a grid of guild marks to choose from.
inline Live<SmartGrid> addMarks(Node& column) {
  auto& grid = addPlain<SmartGrid>(column, "marks");
  auto& cells = *grid.node().get<GridLayout>();
  cells.setCell(Vector2::one * 58);
  cells.setSpacing({look.gap, look.gap});
  return grid;
}

// Adds a crown to the avatar of a guild master.
inline Live<Node> addCrown(const Live<AvatarWidget>& leader) {
  auto& crown = addText(leader->node(), "crown", {}, {24, 24}, look.normal);
  crown.setText("★");
  crown.colour = look.title;
  return pin(crown, {0, 1}, {}).node();
}

}  // namespace Kelvo::PlainParts
