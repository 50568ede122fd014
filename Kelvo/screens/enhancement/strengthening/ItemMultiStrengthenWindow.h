#pragma once
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class TabMenuGroupWidget;

// Strengthens many items up to the same level. The player selects them here; ItemMultiStrengthenResultWindow sends the
// requests.
class ItemMultiStrengthenWindow : public WidgetWindow,
                                  public MaterialSelectGrid::Handler,
                                  public ItemSelectGrid::Handler<ItemSchema> {
 public:
  int MaxSelectCount = 50, TargetStrengthenMin = 1, TargetStrengthenMax = 15;
  List<Live<Canvas>> canvas_array = empty;  // effects drawn above the main screen
  Live<MaterialSelectGrid> stoneGrid;
  Live<TabMenuGroupWidget> strBtns;  // one tab per level
  Live<ItemSelectGrid> itemSelectGrid;
  Live<SmartGrid> selectedItems;
  Live<Label> reqStoneCount, price;
  Live<Button> Btn_AutoSelect, Btn_Clear, Btn_Confirm;
  FIELDS(base<WidgetWindow>(this), MaxSelectCount, TargetStrengthenMin, TargetStrengthenMax, canvas_array, stoneGrid,
         strBtns, itemSelectGrid, selectedItems, reqStoneCount, price, Btn_AutoSelect, Btn_Clear, Btn_Confirm)
  static void plain(Node& node);

  void onChanged() override;  // called when the selected stone or items change
  void RefreshItems(List<Ref<ItemSchema>>& items) override;
  List<Ref<ButtonHandler::IChecker>> GetCheckers(const Ref<ItemSchema>& schema) override;
  bool CheckToAdd(const Ref<ItemSchema>& elem) override;

  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  ItemType stone() const;
  bool FilterItem(const ItemSchema& item) const;
  List<Ref<ItemSchema>> selected() const;
  void deselectUnsuitable();
  void OnConfirm();

  int targetStrengthen_ = 0;
  Ptr<const ItemData> selectedStone_;  // last selection, kept even if no such stone is left
};

}  // namespace Kelvo
