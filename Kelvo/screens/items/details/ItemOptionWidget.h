#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Option of an item: an ability and how much of it.
class ItemOptionElem : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_type, tmp_val;
  Live<Node> empty;  // for a slot without an option
  Live<Node> deleteBtn, eff;
  FIELDS(icon, tmp_type, tmp_val, empty, deleteBtn, eff)
  static void plain(Node& node);

  int opt = 0, curSlot = 0;

  void Set(int slot, int option);
  void Clear();
  void SetEnableEff(bool on);
  void removeOption();  // asks first

  void onWake() override;
};

// The options in an item's slots.
class ItemOptionWidget : public WidgetBase {
 public:
  List<Live<ItemOptionElem>> options = empty;  // one for each slot
  bool showEmptySlot = false;                  // up to as many as the item can have
  FIELDS(options, showEmptySlot)
  static void plain(Node& node);

  void Set(const Ref<ItemSchema>& item);
  void Set(int option0, int option1, int option2, int option3, int maxSlotNum);

 private:
  void DoSet(int slotNum, ItemOptionElem& elem, int option, int maxSlotNum);
};

// Only the options that an item has. They are numbered by their place in this list.
class ItemOptionGrid : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  static void plain(Node& node);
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
