#pragma once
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

// Details of one thing that the player has, and what can be done with it.
//
//   details->param = Ref<IBelongItem>(item);
//   details->Show(true);
class ItemDetailWindow : public WidgetWindow {
 public:
  using Param = Ref<IBelongItem>;
  static inline Ref<IBelongItem> selectedBelong;  // of the one that is open; tooltips don't count

  Live<ItemDescWindow> equipedInfo;  // what is worn in its place
  Live<ItemIconWidget> icon;
  Live<ItemGradeWidget> grade;
  Live<Label> tmp_name, tmp_type, tmp_level, tmp_expiredAlert, efficiency;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Node> noSell, noTrade, noImprint, noStrengthen, noInherit, belong, unidentified, no_use_visible;
  Live<ScrollView> scroll;
  Live<Label> tmp_desc;
  Live<ItemAbilityWidget> ability;
  Live<ItemOptionGrid> option;
  Live<GetAbilityWidget> getAbilityWidget;  // of an option stone
  Live<AcquirableListWidget> acquirable;
  Live<CraftableGrid> craftableGrid;                // what can be made of it
  Live<ItemIdentifyConfirmWindow> identifyConfirm;  // the chances of identifying
  Live<Node> BtnsAll;
  Live<Button> Btn_Strengthen, Btn_Restore, Btn_Option, Btn_Sell, Btn_Use, Btn_Equip, Btn_UnEquip, Btn_MoveToInventory,
      Btn_IdentifyNormal, Btn_IdentifyHigh, Btn_ShowIdentifyProbs, Btn_Close;
  Live<Label> IdentifyCostCountNormal, IdentifyCostCountHigh;
  Live<TabMenu> Tab_Lock, Tab_HideCostume, Tab_Fix;
  Live<Node> identifyEff;  // lies over all while an item is identified
  float identifyEffDuration = 2.5f;
  FIELDS(base<WidgetWindow>(this), equipedInfo, icon, grade, tmp_name, tmp_type, tmp_level, tmp_expiredAlert,
         efficiency, availableClasses, noSell, noTrade, noImprint, noStrengthen, noInherit, belong, unidentified,
         no_use_visible, scroll, tmp_desc, ability, option, getAbilityWidget, acquirable, craftableGrid,
         identifyConfirm, BtnsAll, Btn_Strengthen, Btn_Restore, Btn_Option, Btn_Sell, Btn_Use, Btn_Equip, Btn_UnEquip,
         Btn_MoveToInventory, Btn_IdentifyNormal, Btn_IdentifyHigh, Btn_ShowIdentifyProbs, Btn_Close,
         IdentifyCostCountNormal, IdentifyCostCountHigh, Tab_Lock, Tab_HideCostume, Tab_Fix, identifyEff,
         identifyEffDuration)
  static void plain(Node& node);

  bool showGrade = true;
  List<ItemSlotType> extraParams = empty;  // the first one is where it will be worn
  Callback<const Ref<IBelongItem>&> onSellCallback;

  Ref<IBelongItem> GetSelected() const { return getParam<Param>(); }
  int GetDropData() const;  // the type of what it shows, if that can go on a shortcut; else 0
  bool IsTooltip() const;
  void Show(bool show) override;
  bool Close() override { return DoClose(true); }
  bool DoClose(bool closeStrengthen);  // with the windows that improve items, but perhaps not the one that strengthens
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

  // --- what its controls do

  void OnEquip();
  void OnUnequip();
  void OnUse();
  void DoUseSlotItem(int count);
  void OnLock();
  void OnHideCostume();
  void OnFix();
  void OnSell();
  void onSplitConfirm(const Ref<MaterialSchema>& mat, int num);  // sells so many of them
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
  virtual void teach();          // pages of the tutorial lead on from here
  Ref<ItemSchema> item() const;  // one of the two is there
  Ref<MaterialSchema> material() const;

 private:
  struct Wire;
  static const Wire wires[];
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
  void makeMore();
  Routine identify(bool highclass);

  bool wasOwned_ = false;  // when it was opened
  TestClick cheatClick_{3, 1};
};

}  // namespace Kelvo
