#pragma once
#include <array>

#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct IBelongItem;
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class EquipPanelWidget;
class InventoryWidget;
class ItemDetailWindow;
class ItemFilterOptionWidget;
class TabMenu;
class TempInventoryButton;
class TempInventoryWidget;

// What the hero wears and carries.
class CharacterWindow : public WidgetWindow {
 public:
  Live<EquipPanelWidget> equip;
  Live<TabMenu> Tab_Equip;
  Live<InventoryWidget> inventory;
  Live<ItemSplitWidget> splitWidget;
  Live<TempInventoryWidget> tempInventoryWidget;
  Live<TabMenu> Tab_tempInven;
  Live<Label> tmp_tabTempInvenCount, tmp_tabTempInvenRemainTime;
  Live<Node> detailWindowPivot;               // where the details open; the window itself when there is none
  Live<ItemFilterOptionWidget> filterWidget;  // picks what is to be sold
  FIELDS(base<WidgetWindow>(this), equip, Tab_Equip, inventory, splitWidget, tempInventoryWidget, Tab_tempInven,
         tmp_tabTempInvenCount, tmp_tabTempInvenRemainTime, detailWindowPivot, filterWidget)
  static void plain(Node& node);

  static Live<CharacterWindow> instance();  // none until it was opened once
  static void InvalidateWnd();
  bool closeOthers() const override { return false; }

  void showItemDetail(const Ref<ItemSchema>& item);
  void showMaterialDetail(const Ref<MaterialSchema>& material);  // of a box, asks whether to open it
  void showSplit(const Ref<MaterialSchema>& material, int count, ItemSplitWidget::Confirm onConfirm);
  void linkInventoryCtrl(bool selectType);  // whether equipment is shown
  void CloseDetailWindow();
  void OnShowTempInventory();  // or hides it
  void AutoContainer();        // adds to the sale what its rules pick

  void Show(bool show) override;
  bool Close() override;  // the layer that lies on top
  void DoInvalidate() override;
  void onWake() override;

 private:
  std::array<Live<WidgetBase>, 5> layers();
  Live<ItemDetailWindow> detailWindow(bool load = true);
  void openDetail(const Ref<IBelongItem>& entry);
  void OnSell(const Ref<IBelongItem>& entry);
  void openBox(const Ref<MaterialSchema>& material);
  void requestOpenBox(ItemType box);
  void pickBoxes(ItemType first);

  DelayedUILoader<ItemDetailWindow> detailWindow_{[this] { return detailWindowPivot ? detailWindowPivot : node(); },
                                                  "Ui/Windows/ItemDetailWindow.template"};
};

}  // namespace Kelvo
