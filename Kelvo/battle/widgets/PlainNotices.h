#pragma once
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"

// News of a battle, each for a moment, below those that came before.
namespace Kelvo::PlainParts {

inline Node& addNotices(Node& node) {
  auto& column = addPart(node, "notices", {}, {420, 160});
  place(column, {0.5f, 1}, {510, 162}, {360, 520});
  auto& lines = column.add<LineLayout>();
  lines.setResizes(false);
  lines.setStretches(false);
  return column;
}

// How it ended. It lies over them, so it comes after all others.
inline Node& addEnd(Node& node, float height) {
  auto& end = addPicture(node, "end", {}, {420, height}, look.panel, look.round);
  place(end.node(), {0.5f, 1}, {510, 200}, {360, 710});
  end.node().setActive(false);
  return end.node();
}

inline Label& addNotice(Node& notices, const Text& category, const char* key) {
  auto& label = addText(notices, key, {}, {420, 30}, look.normal);
  label.colour = look.title;
  localize(label, category, key);
  label.node().add<AutoInactiveUI>().duration = 4;
  label.node().setActive(false);
  return label;
}

}  // namespace Kelvo::PlainParts

namespace Kelvo {

// From its start, also when it is still there.
inline void showNotice(const Live<Node>& notice) {
  SceneHelper::setActive(notice, false);
  SceneHelper::setActive(notice, true);
}

}  // namespace Kelvo
