#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

// Parts of an item's icon beside its pictures: slots and marks.
namespace Kelvo {

class UIPoolingObjectHolder;

// Option slot on an item's icon.
class ItemIconOptionSlot : public Component {
 public:
  Live<Image> fill;  // seen while there is an option in it
  FIELDS(fill)
  void Set(bool active, bool hasOption);
};

class ItemIconOptionSlotsWidget : public Component {
 public:
  List<Live<ItemIconOptionSlot>> slots = empty;
  FIELDS(slots)
  void Set(OptionSlotNum num);  // all empty
  void Set(const ItemSchema& item);
};

// How long one has something yet.
class ExpiredAlertWidget : public Component {
 public:
  Live<Label> tmp_remain;
  Live<Node> icon;
  FIELDS(tmp_remain, icon)

  void Set(uint32_t endSec, bool showIcon);
  void ShowOnlyIcon();
  uint32_t endSec() const { return endSec_; }  // 0 when it shows no time

 private:
  uint32_t endSec_ = 0;
};

namespace ExpiredAlertWidgetUtil {
void show(Live<ExpiredAlertWidget> widget, uint32_t periodEndTime, bool showIcon);  // 0 hides it
// For items, pets and vehicles. What isn't rented hides it.
void SetSafe(Live<ExpiredAlertWidget> widget, const IPeriodItem auto& item, bool showIcon) {
  show(widget, item.periodEndTime, showIcon);
}
}  // namespace ExpiredAlertWidgetUtil

// Keeps an icon square in whatever place it gets. In a long one the name stands beside it.
class ItemIconLayout : public LayoutControl {
 public:
  Live<Rect> square;
  Live<Label> name;
  FIELDS(square, name)
  void place(Axis axis) override;
};

// A place in a plain template that takes an icon from the pool.
UIPoolingObjectHolder& addIconHolder(Node& column, std::string name, float size);

}  // namespace Kelvo
