/*
 * Fills two lists from the same tier table, one for each weight column, and turns a row's weight
 * into its share of the column's total. plain builds both lists, and DoInvalidate reads the table
 * anew on each refresh, so no chances are kept between calls.
 */
#include "Kelvo/screens/enhancement/ItemIdentifyConfirmWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/screens/enhancement/ChanceRow.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemIdentifyConfirmWindow)

void ItemIdentifyConfirmWindow::plain(Node& node) {
  constexpr auto texts = "ItemIdentifyConfirmWindow";
  auto& glass = node.add<Image>();  // receives no touches, so that a click outside of the card closes it
  glass.bare = {0, 0, 0, 0};
  glass.hitTarget = false;
  CloseWindowBtn::addPlain(node);
  PlainParts::localize(addPlain<Label>(node, "title"), texts, "title");
  constexpr Vector2 row{160, 30};
  constexpr float height = 270;
  probGridNormal = EnhancementParts::addFixedList(node, "normal", texts, "normal", row, height);
  probGridHighclass = EnhancementParts::addFixedList(node, "highclass", texts, "highclass", row, height);
}

void ItemIdentifyConfirmWindow::DoInvalidate() {
  List<Ptr<const ItemTierData>> tiers = empty;
  for (auto [tier, row] : Data::table<ItemTierTable>()->GetAll()) tiers.add(row.get());
  for (auto& [grid, weight] :
       {std::pair(probGridNormal, &ItemTierData::probNormal), {probGridHighclass, &ItemTierData::probHighclass}}) {
    // A missing grid is skipped, and the other one is still filled.
    if (!grid) continue;
    // Each column has its own total, so the weights need not add up to 100. Weights of 1, 3 and 4
    // add up to 8 and give shares of 0.125, 0.375 and 0.5.
    float sum = tiers.sum([weight = weight](auto& tier) { return (*tier).*weight; });
    grid->show<ChanceRow>(tiers, [sum, weight = weight](const Ptr<const ItemTierData>& tier, ChanceRow& row) {
      if (row.tmp_name) row.tmp_name->setText(LocalStringMgr::getString("itemtiers", std::to_string(tier->tier)));
      // A column with a total of zero shows 0 in its rows instead of dividing by zero.
      GUIHelper::setPercent2(row.tmp_chance, sum > 0 ? (*tier).*weight / sum : 0, 2);
    });
  }
}

}  // namespace Kelvo
