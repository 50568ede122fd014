#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

// Parts of an item's icon: option slots and marks.
namespace Kelvo {

class UIPoolingObjectHolder;

// An option slot on an item's icon.
class ItemIconOptionSlot : public Component {
 public:
  Live<Image> fill;  // shown if the slot has an option
  FIELDS(fill)
  void Set(bool active, bool hasOption);
};

class ItemIconOptionSlotsWidget : public Component {
 public:
  List<Live<ItemIconOptionSlot>> slots = empty;
  FIELDS(slots)
  void Set(OptionSlotNum num);  // all slots are empty
  void Set(const ItemSchema& item);
};

// Shows how much time is left for a rented item.
class ExpiredAlertWidget : public Component {
 public:
  Live<Label> tmp_remain;
  Live<Node> icon;
  FIELDS(tmp_remain, icon)

  void Set(uint32_t endSec, bool showIcon);
  void ShowOnlyIcon();
  uint32_t endSec() const { return endSec_; }  // 0 if it shows no time

 private:
  uint32_t endSec_ = 0;
};

namespace ExpiredAlertWidgetUtil {
void show(Live<ExpiredAlertWidget> widget, uint32_t periodEndTime, bool showIcon);  // 0 hides it
// For items, pets and vehicles. Hides the widget if they aren't rented.
void SetSafe(Live<ExpiredAlertWidget> widget, const IPeriodItem auto& item, bool showIcon) {
  show(widget, item.periodEndTime, showIcon);
}
}  // namespace ExpiredAlertWidgetUtil

// Keeps an icon square in an area of any shape. In a wide area, the name is shown beside it.
class ItemIconLayout : public LayoutControl {
 public:
  Live<Rect> square;
  Live<Label> name;
  FIELDS(square, name)
  void place(Axis axis) override;
};

// Adds a placeholder to a plain template, which is filled with an icon from the pool.
UIPoolingObjectHolder& addIconHolder(Node& column, std::string name, float size);

}  // namespace Kelvo
