/*
 * Shows which recipes use a material, as icons that can be clicked, and announces a new recipe.
 * Both lists ask CraftInfoManager for the recipes of a material and pass them to the same grid
 * code, which hands the caller's callback to each cell. A cell remembers its item and checks on
 * the click whether the recipe may be opened, so the callback runs only for recipes that are
 * available and open at that moment.
 */
#include "Kelvo/screens/enhancement/crafting/CraftableGrid.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/CraftInfoManager.h"
#include "Kelvo/screens/enhancement/crafting/Crafting.h"
#include "Kelvo/ui/game/IconManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/parts/EnumTable.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CraftIconWidget, CraftableGrid, CraftableWidget, ItemCraftNewNotifierWidget)

using SceneHelper::setActive;

// --- CraftIconWidget

void CraftIconWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float side = 72;
  setFixedLayout(node, Vector2::one * side, look.field);
  icon = addPlate(node, "icon", {0, 0, 0, 0});
  tmp_noPicture = addText(node, "name", {}, {}, look.small);
  tmp_noPicture->rect().fill();
  tmp_noPicture->setWraps(true);
  auto& shade = addPlate(node, "unknown", look.dim);
  shade.round = look.round;
  notFound = shade.node();
}

void CraftIconWidget::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &CraftIconWidget::onClickItem);
}

void CraftIconWidget::Set(ItemType type, bool isAvailable, Callback<ItemType> onClick) {
  auto item = Data::GetItemData(type);
  // An item without data has neither picture nor name to show, so the cover is all that changes
  // here.
  if (!item) return setActive(notFound, true);
  itemType_ = type;
  available_ = isAvailable;
  onClickCallback_ = std::move(onClick);
  bool hasPicture = IconManager::setIcon(icon, *item);
  // The text is cleared when there is a picture, because a cell can be set again for another item
  // and would keep the old name.
  if (tmp_noPicture) tmp_noPicture->setText(hasPicture ? Text("") : ItemDescTool::BuildName(type));
  setActive(notFound, !isAvailable);
}

void CraftIconWidget::onClickItem() {
  auto recipe = Data::row<CraftTable>(itemType_);
  if (!recipe) return;
  // Whether an event still runs is checked on the click, not in Set, because it can end while the
  // list is on the screen.
  if (!available_ || !Crafting::isOpen(*recipe)) return Toast::ShowMsg(Toast::Key("craft.unknownReceipe"));
  if (onClickCallback_) onClickCallback_(itemType_);
}

// --- lists

static void fill(const Live<SmartGrid>& grid, const CraftInfoManager::Craftables& list,
                 const Callback<ItemType>& onclick) {
  if (!grid) return;
  // The mask clips the cells to the frame around the grid. It is added once, however often the
  // list is filled.
  if (auto frame = grid->node().parent()) SceneHelper::GetOrAddComponent<Mask>(*frame);
  grid->show<CraftIconWidget>(
      list, [onclick](auto& made, CraftIconWidget& cell) { cell.Set(made->itemType, made->enable, onclick); });
}

void CraftableGrid::plain(Node& node) {
  constexpr float side = 72;
  PlainParts::localize(addPlain<Label>(node, "caption"), "etcmsg", "craftable");
  tmp_count = addPlain<Label>(node, "count");
  grid = addPlainGrid(node, "makes", Vector2::one * side);
}

void CraftableGrid::Set(ItemType material, Callback<ItemType> onclick) {
  auto list = CraftInfoManager::GetCraftable(material);
  // Without recipes the whole widget disappears, caption included. It comes back with the next
  // material that has some.
  bool isShown = !list.isEmpty() && grid;
  node().setActive(isShown);
  if (!isShown) return;
  if (tmp_count) tmp_count->setText(format("x{0}", list.size()));
  fill(grid, list, onclick);
}

void CraftableGrid::OnClickCraftableAll() {
  if (grid) grid->setPos(0);
}

void CraftableWidget::Set(ItemType material, Callback<ItemType> onclick) {
  auto list = CraftInfoManager::GetCraftable(material);
  // The full list starts closed for each new material.
  setActive(objCraftablesAll, false);
  node().setActive(true);
  for (int i = 0; i < craftables.size(); ++i) {
    // Cells beyond the end of the list are hidden, since they may still show recipes of the
    // previous material.
    setActive(craftables[i], list.has(i));
    if (list.has(i)) craftables[i]->Set(list[i]->itemType, list[i]->enable, onclick);
  }
  // Five recipes in three cells leave 2, shown as "X 2". With fewer recipes than cells the number
  // is negative, and the label stays hidden.
  int more = list.size() - craftables.size();
  setActive(tmp_noShowCount, more > 0);
  if (tmp_noShowCount) tmp_noShowCount->setText(format("X {0}", more));
  // The grid gets the whole list, including the recipes that the cells above already show.
  fill(grid, list, onclick);
}

void CraftableWidget::OnClickCraftableAll() {
  if (grid) grid->setPos(0);
}

// --- ItemCraftNewNotifierWidget

ItemCraftNewNotifierWidget::ItemCraftNewNotifierWidget() : table(make<EnumTable>()) {}

void ItemCraftNewNotifierWidget::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this,
                              [](ItemCraftNewNotifierWidget& self) { self.node().setActive(false); });
}

void ItemCraftNewNotifierWidget::Show(const CraftData& recipe) {
  node().setActive(true);
  table->SetActive(recipe.job);
  if (itemIcon) itemIcon->Set(recipe.id, false);
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildName(recipe.id));
}

}  // namespace Kelvo
