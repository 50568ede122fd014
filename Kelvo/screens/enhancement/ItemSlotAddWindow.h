#pragma once
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/screens/enhancement/ResultListItems.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class PriceWidget;

// Tries to make room for one more option in each of several items.
class ItemSlotAddWindow : public WidgetWindow,
                          public MaterialSelectGrid::Handler,
                          public ItemSelectGrid::Handler<ItemSchema> {
 public:
  int MaxSlotItemCount = 15;
  Live<MaterialSelectGrid> slotAddMatGrid;
  Live<ItemIconWidget> slotAddItem;  // repeats the chosen stone
  Live<ItemSelectGrid> itemSelectGrid;
  Live<SmartGrid> selectedItems;
  Live<Label> reqSlotExpandCount;
  Live<PriceWidget> priceWidget;
  Live<Button> Btn_AutoSelect, Btn_Clear, Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), MaxSlotItemCount, slotAddMatGrid, slotAddItem, itemSelectGrid, selectedItems,
         reqSlotExpandCount, priceWidget, Btn_AutoSelect, Btn_Clear, Btn_Confirm)
  static void plain(Node& node);

  void onChanged() override { Invalidate(); }  // of the stone and of the items
  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  List<Ref<ButtonHandler::IChecker>> GetCheckers(const Ref<ItemSchema>& item) override;
  bool CheckToAdd(const Ref<ItemSchema>& item) override;

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  int ownedStones() const;  // of the chosen kind
  List<Ref<ItemSchema>> selected() const;
  void showCosts();
  void play(const List<Ref<ItemSchema>>& items, ItemSlotAddResultListItem::Result result);
  void OnConfirm();
  Routine CoOnConfirm(Ref<ItemSlotAdds> request);
  void onReply(const ItemSlotAdds& request, const ItemSlotAdds::Result& reply);

  SentItems sent_;
  bool asking_ = false;  // from the press to the reply nothing can be picked
};

}  // namespace Kelvo
