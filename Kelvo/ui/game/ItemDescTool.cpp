#include "Kelvo/ui/game/ItemDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemModelTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo::ItemDescTool {

Text BuildName(ItemType type, bool, bool returnNull) {
  auto item = Data::GetItemData(type);
  return item ? LocalStringMgr::getString("itemnames", item->strId, returnNull) : toText(type);
}

Text BuildName(const Text& itemId) { return LocalStringMgr::getString("itemnames", itemId); }

std::pair<TexturePath, TexturePath> getIcon(const ItemData& item, const RaceType& race) {
  auto model = Data::row<ItemModelTable>(item.modelId != ItemType() ? item.modelId : item.id);
  if (!model || model->equipInfos.isEmpty()) return {};
  for (auto& look : model->equipInfos) {
    if (look->races.isNone()) break;
    if (look->races.contains(race) && !look->icon1.isNone()) return {look->icon1, look->icon2};
  }
  return {model->equipInfos[0]->icon1, model->equipInfos[0]->icon2};
}

std::pair<TexturePath, TexturePath> getIcon(const ItemData& item) { return getIcon(item, Session::raceType()); }

TexturePath getSlotIconPath(int buffType) {
  if (buffType < int(BuffItemSlotType::Cook_Atk) || buffType > int(BuffItemSlotType::Alchemy_Immune)) return {};
  return TexturePath(format("Icon/EquipNEtc_sprite/icon_buff_{0}.png", buffType));
}

}  // namespace Kelvo::ItemDescTool
