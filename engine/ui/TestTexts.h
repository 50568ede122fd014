#pragma once
#include <set>
#include <string>
#include <vector>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Overlap.h"

// For tests: finds texts below a node that a player can't read, and returns one line for each fault. Only visible texts
// count, not those that a list cuts off.
namespace engine {

inline Box boxOnScreen(const Node& node, const Box& box) {
  auto low = node.toWorld(box.min()), high = node.toWorld(box.max());
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

inline std::vector<std::string> unreadableTexts(const Node& top) {
  struct Seen {
    PlainLabel* label;
    Box box;
  };
  std::vector<Seen> seen;
  std::set<std::string> faults;
  for (auto& label : top.getBelow<PlainLabel>(false)) {
    if (label->depth() < 0 || label->colour.a <= 0 || trim(label->shown()).empty()) continue;
    auto name = label->node().parent()->name + "/" + label->node().name + " \"" + label->shown().str() + "\"";
    auto lines = label->lines();
    auto& cells = label->layout().cells();
    for (size_t i = 0; i + 1 < lines.size(); ++i)
      if (lines[i].end > 0 && cells[lines[i].end - 1].end == TextLayout::Cell::Inside && !cells[lines[i].end - 1].space)
        faults.insert(name + " breaks inside a word");
    for (auto& line : lines) {
      constexpr float air = 0.2f;  // empty fraction of a line, above and below the letters
      Vector2 corner{label->rect().box().x + line.pos.x, label->rect().box().max().y + line.pos.y};
      auto whole = boxOnScreen(label->node(),
                               {corner.x, corner.y - (1 - air) * line.height, line.width, (1 - 2 * air) * line.height});
      auto box = whole;
      bool scrolls = false;
      for (auto* at = &label->node(); at; at = at->parent().get()) {
        if (at->get<ScrollView>()) scrolls = true;
        // Badges may extend beyond their button, so only its direct labels are checked.
        bool isOwnButton = at == label->node().parent().get() && at->get<Button>();
        if (!at->get<Mask>() && !isOwnButton) continue;
        auto place = boxOnScreen(*at, at->rect()->box());
        if (!scrolls && (whole.x < place.x - 1 || whole.max().x > place.max().x + 1))
          faults.insert(name + " is wider than " + at->name);
        if (at->get<Mask>()) box = intersection(box, place);
      }
      if (box.width <= 0 || box.height <= 0) continue;
      for (auto& other : seen) {
        if (other.label != label.get() && overlap(box, other.box, 1))
          faults.insert(name + " overlaps " + other.label->node().name + " \"" + other.label->shown().str() + "\"");
      }
      seen.push_back({label.get(), box});
    }
  }
  return {faults.begin(), faults.end()};
}

}  // namespace engine
