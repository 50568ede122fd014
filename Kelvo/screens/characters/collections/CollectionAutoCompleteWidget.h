#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class PriceWidget;
class SmartGrid;
class TabMenu;

// Lists the collections that can be continued. One click gives them all matching items of the character, and completes
// those that are full.
class CollectionAutoCompleteWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<TabMenu> Tab_IncludeEquip;  // includes collections that take equipment
  Live<PriceWidget> price;
  Live<Button> Btn_Confirm;
  Live<Node> block;  // covers the widget while the requests run
  FIELDS(grid, Tab_IncludeEquip, price, Btn_Confirm, block)
  void plain(Node& node);

  void Set();
  void RefreshList();
  void OnConfirm();
  const List<Ptr<const CollectionData>>& list() const { return list_; }
  int64_t totalPrice() const { return totalPrice_; }

  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnIncludeEquipChanged(TabMenu& toggle);
  Routine run();
  Routine complete(Ptr<const CollectionData> collection);
  void onAccepted();

  List<Ptr<const CollectionData>> list_ = empty;
  int64_t totalPrice_ = 0;
  Handle run_;
  OpenRequest openRequest_;  // the reply may arrive after the run was stopped
  bool isAccepted_ = false;  // whether the server has accepted the last request
};

}  // namespace Kelvo
