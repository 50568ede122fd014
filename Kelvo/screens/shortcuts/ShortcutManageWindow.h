#pragma once
#include "Kelvo/screens/shortcuts/PotionThresholds.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

class ItemIconWidget;
class ShortcutManageWindow;
class SmartGrid;

// A quick slot in the ShortcutManageWindow.
class ShortcutManageSlot : public Component {
 public:
  Live<Image> icon, smallicon;
  Live<Node> selectObj, autoObj;
  Live<Button> btnSelect;
  FIELDS(icon, smallicon, selectObj, autoObj, btnSelect)
  void plain(Node& node);

  void initSlot(ShortcutManageWindow& parent, int slotNum);
  void Refresh();
  ShortcutSlotIdx slot() const { return slot_; }
  void onWake() override;

 private:
  Live<ShortcutManageWindow> parentWindow_;
  ShortcutSlotIdx slot_{};
};

// An item of the bag that a slot can hold.
class ShortcutManageItem : public Component {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name;
  FIELDS(icon, tmp_name)
  void plain(Node& node);
  void Set(const Ref<MaterialSchema>& entry);
};

// Window for choosing the items in the quick slots.
class ShortcutManageWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  List<Live<ShortcutManageSlot>> shortcutManageSlots = empty;
  Live<Button> btnRemoveSlot, btnAutouse, btnAutouseStop, bgClose;
  Live<OptionSlider> hpPortionRate, mpPortionRate;
  FIELDS(base<WidgetWindow>(this), grid, shortcutManageSlots, btnRemoveSlot, btnAutouse, btnAutouseStop, bgClose,
         hpPortionRate, mpPortionRate)
  void plain(Node& node);

  void initShortcutManage();
  void setGridPosFirst() { gridPosReset_ = true; }
  ShortcutSlotIdx getCurSelectSlotNum() const { return curSelectSlotNum_; }
  void setCurSelectSlotNum(ShortcutSlotIdx slot) { curSelectSlotNum_ = slot; }
  void onClick_SlotSelect(ShortcutSlotIdx slot);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  void loadItems();
  void refreshSlots();
  void refreshButtons();

  PotionThresholds thresholds_;
  ShortcutSlotIdx curSelectSlotNum_ = ShortcutSlotIdx::QuickSlot0;
  bool gridPosReset_ = false;
};

}  // namespace Kelvo
