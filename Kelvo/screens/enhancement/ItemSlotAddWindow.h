#pragma once
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/screens/enhancement/ResultListItems.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class PriceWidget;

// Tries to add an option slot to each of several items.
class ItemSlotAddWindow : public WidgetWindow,
                          public MaterialSelectGrid::Handler,
                          public ItemSelectGrid::Handler<ItemSchema> {
 public:
  int MaxSlotItemCount = 15;
  Live<MaterialSelectGrid> slotAddMatGrid;
  Live<ItemIconWidget> slotAddItem;  // shows the selected stone again
  Live<ItemSelectGrid> itemSelectGrid;
  Live<SmartGrid> selectedItems;
  Live<Label> reqSlotExpandCount;
  Live<PriceWidget> priceWidget;
  Live<Button> Btn_AutoSelect, Btn_Clear, Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), MaxSlotItemCount, slotAddMatGrid, slotAddItem, itemSelectGrid, selectedItems,
         reqSlotExpandCount, priceWidget, Btn_AutoSelect, Btn_Clear, Btn_Confirm)
  void plain(Node& node);

  void onChanged() override { Invalidate(); }  // called when the selected stone or items change
  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  List<Ref<ButtonHandler::IChecker>> GetCheckers(const Ref<ItemSchema>& item) override;
  bool CheckToAdd(const Ref<ItemSchema>& item) override;

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  int ownedStones() const;  // number of stones of the selected type
  void showCosts();
  void play(const List<Ref<ItemSchema>>& items, ItemSlotAddResultListItem::Result result);
  void OnConfirm();
  Routine CoOnConfirm(Ref<ItemSlotAdds> request);
  void onReply(const ItemSlotAdds& request, const ItemSlotAdds::Result& reply);

  SentItems sent_;
  bool isRequesting_ = false;  // true from the click until the reply, while the selection can't change
};

}  // namespace Kelvo
