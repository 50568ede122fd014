/*
 * Holds the item that an enhancement window works on, draws its icon and name, and loads effects.
 * A derived window passes the item to Set() and supplies OnBtn(), which the handler added in
 * onWake() calls. Each redraw exchanges mainItem for the bag's current record, so derived code
 * should call this DoInvalidate() before it reads the item.
 */
#include "Kelvo/screens/enhancement/ItemUpgradeWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemUpgradeWindow)

Live<Label> ItemUpgradeWindow::addHead(Node& node, ItemUpgradeWindow& window) {
  Live<Label> name;
  EnhancementParts::addIconWithText(node, "head", window.icon, name, 80);
  return name;
}

void ItemUpgradeWindow::onWake() {
  GUIHelper::AddButtonHandler(btn, *this, [](ItemUpgradeWindow& self) { self.OnBtn(); });
}

// Changes the item and its table row together, so that they match. Null empties both.
void ItemUpgradeWindow::Set(const Ref<ItemSchema>& item, bool invalidate) {
  mainItem = item;
  mainItemData = item ? item->data() : nullptr;
  if (invalidate) Invalidate();
}

void ItemUpgradeWindow::Clear() {
  // No redraw is requested, so the icon is cleared directly below.
  Set(nullptr, false);
  if (icon) icon->Clear();
}

bool ItemUpgradeWindow::isOwned() const {
  auto team = Session::getTeamInfo();
  // Searches by id, because mainItem keeps the record alive after the bag has lost it.
  return team && mainItem && team->inventory->findItem(mainItem->Id);
}

void ItemUpgradeWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto team = Session::getTeamInfo();
  if (!team) return;
  // Replies and reconnecting replace the item's record in the bag.
  if (auto own = mainItem ? team->findItem(mainItem->Id) : nullptr) mainItem = own;
  if (!icon) return;
  icon->Set(mainItem);
  icon->clickable = false;
  icon->SetEquipedMark(mainItem && team->inventory->isEquiped(mainItem->Id));
}

void ItemUpgradeWindow::showName(Live<Label> label) const {
  if (!label || !mainItem) return;
  auto name = ItemDescTool::BuildName(mainItem->itemType());
  if (label->node().get<PlainLine>()) return label->setText(name);  // reduces the text size if the name is too long
  GUIHelper::setTextStretchableParent(*label, name, Axis::Horizontal);
}

Live<Node> ItemUpgradeWindow::showEff(const Text& path, Node& parent) {
  // Without a loader, or if loading fails, the result is null, which callers have to expect.
  auto effect = AssetLoader::Instance ? AssetLoader::Instance->LoadUI(ResourcePath(path), parent, false) : nullptr;
  if (!effect) return nullptr;
  effect->setPos({});
  effect->setScale(Vector3::one);
  return effect;
}

}  // namespace Kelvo
