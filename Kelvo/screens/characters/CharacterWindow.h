#pragma once
#include <array>

#include "engine/view/Colour.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

struct EffectData;
class CostumePanelWidget;
class EquipPanelWidget;
class InfoWidget;
class InventoryWidget;
class ItemDetailWindow;
class ItemFilterOptionWidget;
class ItemSetBuffDescWidget;
class ItemSlotWidget;
class ShortcutItemBtnGroup;
class TabMenu;
class TempInventoryButton;
class TempInventoryWidget;

// Window with the hero's equipment and bag.
class CharacterWindow : public WidgetWindow {
 public:
  // Animation and effect that the hero plays in this window.
  struct Eff {
    Text seq = "";
    Ref<EffectData> effData;
    FIELDS(seq, effData)
  };

  Live<InfoWidget> info;  // the hero's abilities
  Live<Button> Btn_showInfo, closeAbilityDetail;
  Live<TabMenu> toggleChrPanel;
  Live<Node> chrPanel;  // parent of `equip` and `costume`
  Live<EquipPanelWidget> equip;
  Live<CostumePanelWidget> costume;
  Live<TabMenu> Tab_Equip;  // selected while `equip` is shown, not `costume`
  Live<InventoryWidget> inventory;
  Live<ItemSplitWidget> splitWidget;
  Live<TempInventoryWidget> tempInventoryWidget;
  Live<TempInventoryButton> Btn_tempInven;
  Live<TabMenu> Tab_tempInven;
  Live<Label> tmp_tabTempInvenCount, tmp_tabTempInvenRemainTime;
  Live<Button> Btn_ItemSetBuff;
  Live<Label> itemSetBuff_strengthen, itemSetBuff_grade;  // bonuses of the equipped set
  Live<ItemSetBuffDescWidget> itemSetBuffDesc;
  Eff promotionEff, upgradeEff, equipEff, summonEff;
  float summonEffectDuration = 0;
  Colour bgDarkColor{0, 0, 0, 0.6f};
  float bgDarkEaseTime = 0.3f, bgDarkDuration = 3;
  Live<Node> detailWindowPivot;               // parent of the detail window; defaults to this window
  Live<ItemFilterOptionWidget> filterWidget;  // rules that select the items to sell
  Live<ShortcutItemBtnGroup> quickSlots;      // items can be dropped on them
  FIELDS(base<WidgetWindow>(this), info, Btn_showInfo, closeAbilityDetail, toggleChrPanel, chrPanel, equip, costume,
         Tab_Equip, inventory, splitWidget, tempInventoryWidget, Btn_tempInven, Tab_tempInven, tmp_tabTempInvenCount,
         tmp_tabTempInvenRemainTime, Btn_ItemSetBuff, itemSetBuff_strengthen, itemSetBuff_grade, itemSetBuffDesc,
         promotionEff, upgradeEff, equipEff, summonEff, summonEffectDuration, bgDarkColor, bgDarkEaseTime,
         bgDarkDuration, detailWindowPivot, filterWidget, quickSlots)
  void plain(Node& node);

  static Live<CharacterWindow> instance();  // null until the window was first opened
  static void InvalidateWnd();
  bool closeOthers() const override { return false; }

  void showItemDetail(const Ref<ItemSchema>& item);
  void showMaterialDetail(const Ref<MaterialSchema>& material);  // for a box, asks whether to open it
  void showSplit(const Ref<MaterialSchema>& material, int count, ItemSplitWidget::Confirm onConfirm);
  void linkInventoryCtrl(bool selectType);  // true shows the equipment, false the costumes
  void CloseDetailWindow();
  void OnShowInfoBtn();  // these three toggle a panel
  void OnShowTempInventory();
  void toggleItemSetBuff();
  int GetDropData();      // item type in the detail window if it can be put on a shortcut, otherwise 0
  void PlayDarkEffect();  // darkens the window's background for bgDarkDuration
  void AutoContainer();   // adds the items that filterWidget selects to the sale

  void Show(bool show) override;
  bool Close() override;  // closes only the topmost layer if one is open
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;

 private:
  static void addWornPlain(Node& node, CharacterWindow& window);
  void showPanels();
  void showWaiting();
  void showHero(const Ref<MonsterInfo>& hero);
  void closePages(Live<WidgetBase> except);
  Routine darken();
  std::array<Live<WidgetBase>, 7> layers();
  Live<ItemDetailWindow> detailWindow(bool load = true);
  void openDetail(const Ref<IBelongItem>& entry);
  void OnSell(const Ref<IBelongItem>& entry);
  void openBox(const Ref<MaterialSchema>& material);
  void requestOpenBox(ItemType box);
  void pickBoxes(ItemType first);

  DelayedUILoader<ItemDetailWindow> detailWindow_{[this] { return detailWindowPivot ? detailWindowPivot : node(); },
                                                  "Ui/Windows/ItemDetailWindow.template"};
  Handle darkening_;
};

}  // namespace Kelvo
