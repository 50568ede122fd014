#pragma once
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"

// Notices about the course of a battle. Each is shown for a moment, below the earlier ones.
namespace Kelvo::PlainParts {

inline Node& addNotices(Node& node) {
  auto& column = addPart(node, "notices", {}, {420, 160});
  placeByOrientation(column, {0.5f, 1}, {610, 162}, {360, 330});  // clear of the party and of the names above fighters
  auto& lines = column.add<LineLayout>();
  lines.setResizes(false);
  lines.setStretches(false);
  return column;
}

// Adds the panel for the end of the battle. Call it last, since the panel must cover all other parts.
inline Node& addEnd(Node& node, float height) {
  auto& end = addPicture(node, "end", {}, {420, height}, look.panel, look.round);
  placeByOrientation(end.node(), {0.5f, 1}, {640, 165}, {360, 710});  // clear of party list and DiePopUp
  end.node().setActive(false);
  return end.node();
}

inline Label& addNotice(Node& notices, const Text& category, const char* key) {
  auto& label = addText<ShadedLabel>(notices, key, {}, {420, 30}, look.normal);
  label.colour = look.title;
  localize(label, category, key);
  label.node().add<AutoInactiveUI>().duration = 4;
  label.node().setActive(false);
  return label;
}

}  // namespace Kelvo::PlainParts

namespace Kelvo {

// Shows a notice, and restarts it if it is already visible.
inline void showNotice(const Live<Node>& notice) {
  SceneHelper::setActive(notice, false);
  SceneHelper::setActive(notice, true);
}

}  // namespace Kelvo
