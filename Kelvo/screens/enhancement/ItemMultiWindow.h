#pragma once
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Base of the windows that improve several items at once with one kind of stone, up to a level that the player selects.
class ItemMultiWindow : public WidgetWindow,
                        public MaterialSelectGrid::Handler,
                        public ItemSelectGrid::Handler<ItemSchema> {
 public:
  int MaxSelectCount = 50;
  List<Live<Canvas>> canvas_array = empty;  // effects drawn above the main screen
  Live<MaterialSelectGrid> stoneGrid;
  Live<ItemSelectGrid> itemSelectGrid;
  Live<SmartGrid> selectedItems;
  Live<Label> reqStoneCount, price;
  Live<Button> Btn_AutoSelect, Btn_Clear, Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), MaxSelectCount, canvas_array, stoneGrid, itemSelectGrid, selectedItems,
         reqStoneCount, price, Btn_AutoSelect, Btn_Clear, Btn_Confirm)

  void onChanged() override;  // called when the selected stone or items change
  List<Ref<ButtonHandler::IChecker>> GetCheckers(const Ref<ItemSchema>& item) override;
  bool CheckToAdd(const Ref<ItemSchema>& item) override;

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  virtual List<ItemType> getStones() const = 0;
  virtual bool isSuitable(const ItemSchema& item) const = 0;  // false if it has reached the level
  virtual void OnConfirm() = 0;

  ItemType stone() const;
  void deselect(ItemIconWidget& icon);

  Ptr<const ItemData> selectedStone_;  // last selection, kept even if no such stone is left
};

}  // namespace Kelvo
