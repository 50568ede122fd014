#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/screens/enhancement/ResultListItems.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class TabMenuGroupWidget;

// Changes the tiers of several items at once. An item stays selected for the next attempt until its tier is above the
// one that the player has set.
class ItemMultiReidentifyWindow : public WidgetWindow,
                                  public MaterialSelectGrid::Handler,
                                  public ItemSelectGrid::Handler<ItemSchema> {
 public:
  using Param = Ptr<const ItemData>;  // the stone to use
  int MaxSelectCount = 50;
  List<Live<Canvas>> canvas_array = empty;  // effects drawn above the main screen
  Live<MaterialSelectGrid> stoneGrid;
  Live<TabMenuGroupWidget> tierBtns;
  Live<ItemSelectGrid> itemSelectGrid;
  Live<SmartGrid> selectedItems;
  Live<Label> reqStoneCount, price;
  Live<Button> Btn_AutoSelect, Btn_Clear, Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), MaxSelectCount, canvas_array, stoneGrid, tierBtns, itemSelectGrid, selectedItems,
         reqStoneCount, price, Btn_AutoSelect, Btn_Clear, Btn_Confirm)
  static void plain(Node& node);

  void onChanged() override;  // called when the selected stone or items change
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
  void deselectUnsuitable();
  void OnConfirm();
  void onReply(const List<Ref<ItemSchema>>& items, const ReidentifyItem::Result& reply);

  int tierFilter_ = 10;                // highest tier of items that can be selected
  Ptr<const ItemData> selectedStone_;  // last selection, kept even if no such stone is left
  SentItems sent_;
  OpenRequest openRequest_;
};

}  // namespace Kelvo
