#pragma once
#include "Kelvo/screens/shortcuts/PotionThresholds.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

class DropSlot;
class SmartGrid;
class SmartGrid_Magnetic;

// Quick slot: a tap uses the item, and a long press toggles its automatic use.
class ShortcutItemBtn : public Component {
 public:
  Live<Image> icon, smallicon;
  Live<Label> num;
  Live<Slider> cooltimeSlider;
  Live<Node> autoIcon, minus, plus, longTouchEff;
  Live<DropSlot> dropSlot;
  FIELDS(icon, smallicon, num, cooltimeSlider, autoIcon, minus, plus, longTouchEff, dropSlot)
  void plain(Node& node);

  void Set(ShortcutSlotIdx slot);
  void Refresh();
  void onWake() override;
  void onFrame() override;
  void onDisable() override;

 private:
  void OnTap();
  void OnDropped(int itemType);
  void OnLongPress();
  Routine playEffect();

  ShortcutSlotIdx curSlotNum_ = ShortcutSlotIdx::None;
  int curShortcutTargtId_ = 0;
  Ptr<const ItemData> itemData_;  // null if the bag has none of this item
  int buffItemSlotType_ = 0;
  Handle coPlayEffShortcut_;
};

// A page of the bar.
class ShortcutItemBtnGroup : public Component {
 public:
  List<Live<ShortcutItemBtn>> apBtnsList = empty;
  FIELDS(apBtnsList)
  void plain(Node& node);
  int Set(int page);  // returns the slot after the last one of the page
};

// A bar with three pages of quick slots, and the sliders for the automatic use of potions.
class ShortcutItemWidget : public WidgetWindow {
 public:
  Live<Node> controlPanel;
  Live<Button> ctrlBtn, manageBtn;
  Live<SmartGrid> grid;
  Live<SmartGrid_Magnetic> tempTargetMagetic;
  Live<Label> pageNumUI;
  Live<OptionSlider> hpPortionRate, mpPortionRate;
  FIELDS(base<WidgetWindow>(this), controlPanel, ctrlBtn, manageBtn, grid, tempTargetMagetic, pageNumUI, hpPortionRate,
         mpPortionRate)
  void plain(Node& node);

  void Init();
  void OnInventoryChanged() { DoInvalidate(); }
  int pageNum() const { return pageNum_; }
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 private:
  static constexpr int pages = 3;
  void showControls(bool show);

  PotionThresholds thresholds_;
  bool controlShow_ = false;
  int pageNum_ = 0;
};

}  // namespace Kelvo
