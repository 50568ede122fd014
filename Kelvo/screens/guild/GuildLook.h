#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/PlainTexts.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"

// What plain pages of guilds are made of.
namespace Kelvo::PlainParts {

// So far below the upper edge of its parent, and as wide as that share of it.
inline void below(Node& part, float top, float height, float left = 0, float right = 1) {
  stretch(part, {left, 1}, {right, 1}, {0, -top - height}, {0, top});
}

inline Live<GuildMarkWidget> addMark(Node& parent, float side) {
  auto& picture = addPicture(parent, "mark", {}, {side, side}, look.field);
  auto& mark = picture.node().add<GuildMarkWidget>();
  mark.setNative = false;
  mark.sprite = picture;
  return mark;
}

// A small text with such margins in a part of its row, seen in shares of that.
inline Live<Label> addLine(Node& row, const char* name, const Vector2& low, const Vector2& high, float left,
                           float right, TextSide side = TextSide::Left) {
  auto& label = addText(row, name, {}, {}, look.small);
  stretch(label.node(), low, high, {left, 0}, {right, 0});
  label.side = side;
  return label;
}

}  // namespace Kelvo::PlainParts
