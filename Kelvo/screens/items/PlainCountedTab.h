#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

// Adds a tab, and a label for the number of its entries.
inline std::pair<Live<TabMenu>, Live<Label>> addCountedTab(Node& node, const char* name, const char* text = nullptr) {
  auto& tab = addPlain<TabMenu>(node, name);
  if (text) tab.setText(text);
  constexpr float digits = 32;
  if (auto name = tab.node().findBelow("Text")) PlainParts::stretch(*name, {0, 0}, {1, 1}, {4, 0}, {digits, 0});
  auto& count = addPlain<Label>(tab.node(), "count");
  count.rect().fill({look.gap / 2, 0});
  count.side = TextSide::Right;
  count.setSize(look.small);
  count.hitTarget = false;
  return {tab, count};
}

}  // namespace Kelvo
