#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class PriceWidget;
class SmartGrid;
class TabMenu;

// List of the collections that can go on. One press gives them what the character has, and completes those that are
// full.
class CollectionAutoCompleteWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<TabMenu> Tab_IncludeEquip;  // also those that ask for gear
  Live<PriceWidget> price;
  Live<Button> Btn_Confirm;
  Live<Node> block;  // over all of it while it goes on
  FIELDS(grid, Tab_IncludeEquip, price, Btn_Confirm, block)
  static void plain(Node& node);

  void Set();
  void RefreshList();
  void OnConfirm();
  const List<Ptr<const CollectionData>>& list() const { return list_; }
  int64_t totalPrice() const { return totalPrice_; }

  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnIncludeEquipChanged(TabMenu& toggle);
  void showPrice(const TeamInfo& team);
  Routine run();
  Routine complete(Ptr<const CollectionData> collection);
  void onAgreed();

  List<Ptr<const CollectionData>> list_ = empty;
  int64_t totalPrice_ = 0;
  Handle run_;
  OpenRequest asked_;       // its reply may come after the end of the run
  bool hasAgreed_ = false;  // the server, to that
};

}  // namespace Kelvo
