#pragma once
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/screens/pets/CompanionWindow.h"
#include "Kelvo/screens/pets/PetCombineWidget.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/world/models/ModelViewer.h"

namespace Kelvo {

// The list is on the left, and the selected pet or vehicle on the right. Panels for selecting several cover the right
// side, and the panel for combining covers everything.
template <class T>
void addPlainCompanionWindow(Node& node, CompanionWindow<T>& window) {
  node.add<OpenInfoBar>().coin = true;
  window.list = addPlainGrid(node, "list", Vector2::one * 96);
  auto& chosen = create("chosen", &node);
  chosen.add<PlainLayout>();
  window.modelViewer = addPlain<ModelViewer>(chosen, "model");
  const Vector2 size{look.column, 190};
  window.modelViewer->texSize = size;
  window.modelViewer->node().template add<LayoutSize>().setPreferred(size);
  window.desc = addPlain<typename T::DescPanel>(chosen, "about");
  window.Tab_Lock = addPlain<TabMenu>(window.desc->node(), "Lock");
  window.sell = addPlain<typename T::SellWidget>(chosen, "sale");
  window.combineWidget = addPlain<typename T::CombineWidget>(node, "combine");
  for (auto* panel : {&window.sell->node(), &window.combineWidget->node()}) {
    PlainParts::stretch(*panel, {0, 0}, {1, 1});
    panel->setActive(false);
  }
  window.Tab_SortDesc = addPlain<TabMenu>(node, "LowestFirst");
}

}  // namespace Kelvo
