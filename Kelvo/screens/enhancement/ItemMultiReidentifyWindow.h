#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/screens/enhancement/ResultListItems.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class TabMenuGroupWidget;

// Gives many items another tier, again and again, until each is above the one that the player names.
class ItemMultiReidentifyWindow : public WidgetWindow,
                                  public MaterialSelectGrid::Handler,
                                  public ItemSelectGrid::Handler<ItemSchema> {
 public:
  using Param = Ptr<const ItemData>;  // the stone
  int MaxSelectCount = 50;
  List<Live<Canvas>> canvas_array = empty;  // effects over the screen
  Live<MaterialSelectGrid> stoneGrid;
  Live<TabMenuGroupWidget> tierBtns;
  Live<ItemSelectGrid> itemSelectGrid;
  Live<SmartGrid> selectedItems;
  Live<Label> reqStoneCount, price;
  Live<Button> Btn_AutoSelect, Btn_Clear, Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), MaxSelectCount, canvas_array, stoneGrid, tierBtns, itemSelectGrid, selectedItems,
         reqStoneCount, price, Btn_AutoSelect, Btn_Clear, Btn_Confirm)
  static void plain(Node& node);

  void onChanged() override;  // of the stone and of the items
  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  List<Ref<ButtonHandler::IChecker>> GetCheckers(const Ref<ItemSchema>& item) override;
  bool CheckToAdd(const Ref<ItemSchema>& item) override;

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  static List<ItemType> getStones();
  ItemType stone() const;
  List<Ref<ItemSchema>> selected() const;
  void dropUnfit();
  void OnConfirm();
  void onReply(const List<Ref<ItemSchema>>& items, const ReidentifyItem::Result& reply);

  int tierFilter_ = 10;                // items up to this tier take part
  Ptr<const ItemData> selectedStone_;  // the player's last choice, also when none is left
  SentItems sent_;
  OpenRequest asked_;
};

}  // namespace Kelvo
