#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/screens/items/details/ItemControls.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class AcquirableListWidget;
class CraftableGrid;
class GetAbilityWidget;
class ItemAbilityWidget;
class ItemAvailableClassesWidget;
class ItemDescWindow;
class ItemGradeWidget;
class ItemIconWidget;
class ItemIdentifyConfirmWindow;
class ItemOptionGrid;
class TabMenu;

// Details of something that the player owns, with buttons for its actions.
//
//   details->param = Ref<IBelongItem>(item);
//   details->Show(true);
class ItemDetailWindow : public WidgetWindow {
 public:
  using Param = Ref<IBelongItem>;
  static inline Ref<IBelongItem>& selectedBelong = resetAtStart();  // shown by the open window; ignores tooltips

  Live<ItemDescWindow> equipedInfo;  // the item worn in the same slot
  Live<ItemIconWidget> icon;
  Live<ItemGradeWidget> grade;
  Live<Label> tmp_name, tmp_type, tmp_level, tmp_expiredAlert, efficiency;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Node> noSell, noTrade, noImprint, noStrengthen, noInherit, belong, unidentified, no_use_visible;
  Live<ScrollView> scroll;
  Live<Label> tmp_desc;
  Live<ItemAbilityWidget> ability;
  Live<ItemOptionGrid> option;
  Live<GetAbilityWidget> getAbilityWidget;  // shown for an option stone
  Live<AcquirableListWidget> acquirable;
  Live<CraftableGrid> craftableGrid;                // what can be crafted from the item
  Live<ItemIdentifyConfirmWindow> identifyConfirm;  // shows the probabilities of identifying
  Live<Node> BtnsAll;
  Live<Button> Btn_Strengthen, Btn_Restore, Btn_Option, Btn_Sell, Btn_Use, Btn_Equip, Btn_UnEquip, Btn_MoveToInventory,
      Btn_IdentifyNormal, Btn_IdentifyHigh, Btn_ShowIdentifyProbs, Btn_Close;
  Live<Label> IdentifyCostCountNormal, IdentifyCostCountHigh;
  Live<TabMenu> Tab_Lock, Tab_HideCostume, Tab_Fix;
  Live<Node> identifyEff;  // covers the window while an item is being identified
  float identifyEffDuration = 2.5f;
  FIELDS(base<WidgetWindow>(this), equipedInfo, icon, grade, tmp_name, tmp_type, tmp_level, tmp_expiredAlert,
         efficiency, availableClasses, noSell, noTrade, noImprint, noStrengthen, noInherit, belong, unidentified,
         no_use_visible, scroll, tmp_desc, ability, option, getAbilityWidget, acquirable, craftableGrid,
         identifyConfirm, BtnsAll, Btn_Strengthen, Btn_Restore, Btn_Option, Btn_Sell, Btn_Use, Btn_Equip, Btn_UnEquip,
         Btn_MoveToInventory, Btn_IdentifyNormal, Btn_IdentifyHigh, Btn_ShowIdentifyProbs, Btn_Close,
         IdentifyCostCountNormal, IdentifyCostCountHigh, Tab_Lock, Tab_HideCostume, Tab_Fix, identifyEff,
         identifyEffDuration)
  void plain(Node& node);

  bool showGrade = true;
  List<ItemSlotType> extraParams = empty;  // the first one is the slot to equip
  Callback<const Ref<IBelongItem>&> onSellCallback;

  Ref<IBelongItem> GetSelected() const { return getParam<Param>(); }
  int GetDropData() const;  // the item type if it can be put on a shortcut, else 0
  bool IsTooltip() const;
  void Show(bool show) override;
  bool Close() override { return DoClose(true); }
  // Also closes the windows that improve items, and the one that strengthens them if `closeStrengthen`.
  bool DoClose(bool closeStrengthen);
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

  // --- actions

  void OnEquip();
  void OnUnequip();
  void OnUse();
  void DoUseSlotItem(int count);
  void OnLock();
  void OnHideCostume();
  void OnFix();
  void OnSell();
  void onSplitConfirm(const Ref<MaterialSchema>& mat, int num);  // sells `num` items of the stack
  void OnStrengthen();
  void OnRestore();
  void OnOption();
  void OnIdentify(bool highclass);
  void OnIdentifyShowProbs();
  void OnMoveToInventory();
  void onClickCraftable(ItemType itemType);
  void OnCreateRune();

 protected:
  virtual ItemControlState check(ItemControl control) const;
  virtual void registerTutorials();  // for the pages that continue here
  Ref<ItemSchema> item() const;      // null for a stack; then material() is set
  Ref<MaterialSchema> material() const;

 private:
  struct ButtonAction;
  static const ButtonAction buttonActions[];
  void onModifiedInventory();
  bool isOwned() const;
  void showItem(const ItemSchema& item);
  void showStack(const Ref<MaterialSchema>& stack);
  void showWorn(const ItemSchema& item);
  void showControls();
  void showExpiry();
  Text descOf(const ItemData& row) const;
  ItemSlotType targetSlot() const;
  void enterTicketDungeon(ItemType ticket);
  void useStoreTicket(ItemType ticket);
  void openCheats();
  Routine identify(bool highclass);

  bool wasOwned_ = false;  // whether the player had the item when the window opened
  TestClick cheatClick_{3, 1};
};

}  // namespace Kelvo
