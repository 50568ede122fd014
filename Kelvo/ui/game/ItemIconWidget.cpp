#include "Kelvo/ui/game/ItemIconWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemIconWidget)

void ItemIconWidget::Set(const ItemSchema& item) { show(item.itemType(), 1); }
void ItemIconWidget::Set(const MaterialSchema& material, int num) {
  show(material.itemType(), num < 0 ? material.num : num);
}

void ItemIconWidget::show(ItemType type, int num) {
  auto data = Data::GetItemData(type);
  auto picture = data ? ItemDescTool::getIcon(*data) : std::pair<TexturePath, TexturePath>();
  SceneHelper::setActive(icon, !picture.first.isNone() && GUIHelper::setSprite(icon, picture));
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildName(type, true, false));
  GUIHelper::setCount(tmp_num, num);
}

void ItemIconWidget::SetPoint(RewardType type, int64_t num) {
  SceneHelper::setActive(icon, false);  // their pictures come with the currencies
  if (tmp_name) tmp_name->setText(StoreDescTool::BuildPointName(type));
  GUIHelper::setLong(tmp_num, num);
}

}  // namespace Kelvo
