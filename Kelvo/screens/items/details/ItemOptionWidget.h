#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// An option of an item: an ability and its amount.
class ItemOptionElem : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_type, tmp_val;
  Live<Node> empty;  // shown for a slot without an option
  Live<Node> deleteBtn, eff;
  FIELDS(icon, tmp_type, tmp_val, empty, deleteBtn, eff)
  void plain(Node& node);

  int opt = 0, curSlot = 0;

  void Set(int slot, int option);
  void Clear();
  void SetEnableEff(bool on);
  void removeOption();  // asks for confirmation first

  void onWake() override;
};

// The options in an item's slots.
class ItemOptionWidget : public WidgetBase {
 public:
  List<Live<ItemOptionElem>> options = empty;  // one for each slot
  bool showEmptySlot = false;                  // also shows the free slots of the item
  FIELDS(options, showEmptySlot)
  void plain(Node& node);

  void Set(const Ref<ItemSchema>& item);
  void Set(int option0, int option1, int option2, int option3, int maxSlotNum);

 private:
  void DoSet(int slotNum, ItemOptionElem& elem, int option, int maxSlotNum);
};

// Lists only the options that an item has. Each is numbered by its index in this list, not by its slot.
class ItemOptionGrid : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void Set(const Ref<ItemSchema>& item);
  int count() const { return options_.size(); }

 private:
  List<int> options_ = empty;
};

namespace ItemDescTool {
void Build(const Ref<ItemSchema>& item, Live<Label> name, Live<Label> desc, Live<ItemOptionWidget> option);
void Build(const Ref<ItemSchema>& item, Live<Label> name, Live<Label> desc, Live<ItemOptionGrid> option);
}  // namespace ItemDescTool

}  // namespace Kelvo
