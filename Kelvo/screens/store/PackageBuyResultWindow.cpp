/*
 * Shows what a purchased package contained: points in one grid, and pets, vehicles, items and
 * materials as icons in another. Set() collects the different record types into one list of
 * functions, each of which fills an icon, so that a single grid can show them all. Inventory
 * expansions appear as toasts instead.
 */
#include "Kelvo/screens/store/PackageBuyResultWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PackageBuyResultWindow)

void PackageBuyResultWindow::plain(Node& node) {
  pointGrid = addPlain<GridLayout>(node, "points");
  pointGrid->setCell(Vector2::one * 80);
  itemGrid = addPlainLines<ItemIconWidget>(node, "things", {200, look.icon});
  bg = addPlain<Button>(node, "Btn_Ok").node();
}

void PackageBuyResultWindow::onWake() {
  GUIHelper::AddButtonHandler(bg, *this, [](PackageBuyResultWindow& self) { self.Close(); });
}

// Merges stacks of the same item. Returns copies, since the bag may contain the stacks of the reward.
static List<Ref<MaterialSchema>> merged(const List<Ref<MaterialSchema>>& materials) {
  // For example, stacks of 3 herbs, 2 ores and 4 herbs become 7 herbs and 2 ores, in the order in
  // which each type first appears. addNum() changes only the clones made here.
  List<Ref<MaterialSchema>> stacks = empty;
  for (auto& material : materials)
    if (auto* same = stacks.find([&](auto& stack) { return stack->type() == material->type(); }))
      (*same)->addNum(material->num);
    else
      stacks.add(clone(material));
  return stacks;
}

void PackageBuyResultWindow::Set(const RewardInfo& reward) {
  std::vector<std::function<void(ItemIconWidget&)>> things;
  auto add = [&](const auto& records) {
    // Captures the record by value, because the grid's cells are filled after this loop has ended.
    // ItemIconWidget::Set is chosen by the type of the record.
    for (auto& record : records) things.push_back([record](ItemIconWidget& icon) { icon.Set(record); });
  };
  add(reward.pets);
  add(reward.vehicles);
  add(reward.items);
  add(merged(reward.materials));
  if (pointGrid)
    RewardWidget::Set(make<RewardInfo>(reward), *pointGrid, RewardWidget::RewardPointType::NoBg,
                      RewardWidget::GridOption::PointOnly);
  // The index of a cell is the index in `things`, so icons follow the order of the add() calls
  // above.
  if (itemGrid)
    itemGrid->show<ItemIconWidget>(int(things.size()), [things](int idx, auto& cell) { things[idx](cell); });
  for (auto& support : reward.systemSupports)
    if (support->curType == SystemSupport::SupportType::ExpandInventory)
      Toast::ShowMsg(Toast::KeyWithParam("inventory.expanded", {support->supportValueInt}));
}

}  // namespace Kelvo
