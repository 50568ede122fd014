/*
 * Fills the small parts of an item's icon: option slots, the alert with the time left, the
 * square's layout and a placeholder for pooled icons. The setters switch nodes that other code has
 * put in the fields. How many slots are shown comes from ItemUpgradeTable, while the item tells
 * which of them are filled.
 */
#include "Kelvo/ui/game/ItemIconParts.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "Kelvo/ui/lists/UIPoolingObjectHolder.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemIconOptionSlot, ItemIconOptionSlotsWidget, ExpiredAlertWidget, ItemIconLayout)

void ItemIconOptionSlot::Set(bool active, bool hasOption) {
  node().setActive(active);
  SceneHelper::setActive(fill, active && hasOption);
}

static int slotCount(OptionSlotNum num) {
  auto rules = Data::table<ItemUpgradeTable>();
  // Without the table, the count is 0 and no slot is shown.
  return rules ? rules->getMaxOptionNum(num) : 0;
}

void ItemIconOptionSlotsWidget::Set(OptionSlotNum num) {
  // Slots from the count on are hidden: with 5 slots and a count of 3, indexes 3 and 4 go
  // inactive.
  for (int i = 0, count = slotCount(num); i < slots.size(); ++i)
    if (slots[i]) slots[i]->Set(i < count, false);
}

void ItemIconOptionSlotsWidget::Set(const ItemSchema& item) {
  for (int i = 0, count = slotCount(OptionSlotNum(item.optionSlotGrade.value)); i < slots.size(); ++i)
    if (slots[i]) slots[i]->Set(i < count, item.GetOption(i) > 0);
}

void ExpiredAlertWidget::Set(uint32_t endSec, bool showIcon) {
  endSec_ = endSec;
  SceneHelper::setActive(icon, showIcon);
  SceneHelper::setActive(tmp_remain, true);
  node().setActive(true);
  UITimeUpdater::SetRemainTimePlane(tmp_remain, endSec, true);
}

void ExpiredAlertWidget::ShowOnlyIcon() {
  endSec_ = 0;
  SceneHelper::setActive(icon, true);
  SceneHelper::setActive(tmp_remain, false);
  node().setActive(true);
}

void ExpiredAlertWidgetUtil::show(Live<ExpiredAlertWidget> widget, uint32_t periodEndTime, bool showIcon) {
  if (!widget) return;
  if (periodEndTime == 0) return widget->node().setActive(false);
  widget->Set(periodEndTime, showIcon);
}

void ItemIconLayout::place(Axis axis) {
  // The side depends on both width and height, so the vertical call places both axes.
  if (axis == Axis::Horizontal || !square) return;
  auto size = Rect::of(node()).size();
  float side = std::min(size.x, size.y);
  // At 300 by 96 the side is 96 and 300 > 192, so the square goes to the left edge; at 150 by 96
  // it is centred, starting at 27.
  bool isLong = size.x > 2 * side;
  square->put(Axis::Horizontal, isLong ? 0 : (size.x - side) / 2, side);
  square->put(Axis::Vertical, (size.y - side) / 2, side);
  if (!name) return;
  name->setEnabled(isLong);
  // max() keeps the width from going negative when the square fills the area.
  name->rect().put(Axis::Horizontal, side + look.gap, std::max(size.x - side - look.gap, 0.f));
  name->rect().put(Axis::Vertical, 0, size.y);
}

UIPoolingObjectHolder& addIconHolder(Node& column, std::string name, float size) {
  static const Text icon = "Ui/ItemIconWidget.template";
  auto& image = create(std::move(name), &column).add<Image>();
  image.bare = {0, 0, 0, 0};
  image.rect().setSize(Vector2::one * size);
  auto& holder = image.node().add<UIPoolingObjectHolder>();
  holder.pooledTemplate = {loadTemplate(icon), icon};
  holder.fitsize = true;
  return holder;
}

}  // namespace Kelvo
