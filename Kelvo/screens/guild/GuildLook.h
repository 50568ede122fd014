#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"

// Parts of plain guild pages: marks, prices.
namespace Kelvo::PlainParts {

inline Live<GuildMarkWidget> addMark(Node& parent, float side) {
  auto& picture = addPicture(parent, "mark", {}, {side, side}, look.field);
  auto& mark = picture.node().add<GuildMarkWidget>();
  mark.setNative = false;
  mark.sprite = picture;
  return mark;
}

// Those among which a leader chooses.
inline Live<SmartGrid> addMarks(Node& column) {
  auto& grid = addPlain<SmartGrid>(column, "marks");
  auto& cells = *grid.node().get<GridLayout>();
  cells.setCell(Vector2::one * 68);
  cells.setSpacing({12, 12});
  return grid;
}

// Price at the right of the row.
inline Live<PriceWidget> addCost(Node& row) {
  auto& cost = addPart(row, "cost", {}, {92, 32});
  pin(cost, {1, 0.5f}, {});
  auto& price = cost.add<PriceWidget>();
  price.setIconNativeSize = false;
  price.icon = addPicture(cost, "icon", {}, {28, 28}, {0, 0, 0, 0});
  pin(price.icon->node(), {0, 0.5f}, {});
  price.tmp_num = addText(cost, "num", {}, {}, look.normal);
  price.tmp_num->rect().fill();
  price.tmp_num->side = TextSide::Right;
  return price;
}

}  // namespace Kelvo::PlainParts
