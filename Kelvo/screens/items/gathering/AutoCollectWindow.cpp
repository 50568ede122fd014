/*
 * Lists the resource and fishing areas of a field and hands the chosen ones to a callback. `Set`
 * loads the areas, preselects one kind, stores the callback and opens the list; `OnConfirm` closes
 * the window and reports the choice.
 */
#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoCollectWindow)

void AutoCollectItem::Set(const Text&, const NpcPointData& place) {
  ItemType type{};
  // The id of a resource can be the name of an item type, which has a readable name. Any other id
  // is shown as it stands.
  bool isItem = tryParseEnum(place.resourceId, true, type);
  if (m_itemName) m_itemName->setText(isItem ? ItemDescTool::BuildName(type) : place.resourceId);
  auto resource = Data::row<ResourceTable>(place.resourceId);
  SceneHelper::setActive(m_itemIcon, bool(resource));
  if (m_itemIcon && resource) GUIHelper::setSprite(m_itemIcon, resource->icon);
}

void AutoCollectWindow::plain(Node& node) { addParts(node, "nothinggrows", "Btn_AllButFish", "Btn_Confirm"); }

void AutoCollectWindow::Set(const Text& fieldId, Callback<const Points&> onConfirm, bool reset) {
  // The preselection is made only if `loadAreas` returns true.
  if (loadAreas(fieldId, {NpcType::ResourceSpawnArea, NpcType::FishingSpawnArea})) choose(m_initSelectedType);
  onConfirm_ = std::move(onConfirm);
  open<AutoCollectItem>(reset);
}

void AutoCollectWindow::choose(CollectType type) {
  auto kind = type == CollectType::Resource  ? NpcType::ResourceSpawnArea
              : type == CollectType::Fishing ? NpcType::FishingSpawnArea
                                             : NpcType::None;
  select([=](auto& place) { return place.npcType == kind; });
}

void AutoCollectWindow::OnConfirm() {
  Close();
  // Confirming without a selected place just closes the window.
  if (auto chosen = areas_.selected(); !chosen.isEmpty() && onConfirm_) onConfirm_(chosen);
}

}  // namespace Kelvo
