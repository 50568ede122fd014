#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"

namespace Kelvo {

class SmartGrid;

// Opens many boxes at once. A tap in the bag beside it adds a kind of box, and a tap here removes it.
class OpenAllItemBox : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<Button> btnOpenBox, btnReset, btnShowReward, btnDone;
  FIELDS(base<WidgetWindow>(this), grid, btnOpenBox, btnReset, btnShowReward, btnDone)
  void plain(Node& node);

  Ref<IBelongItem> clickBelongItemSave;  // the entry of the bag that was tapped last

  void Add(ItemType itemType);
  void Remove(ItemType itemType);
  bool FindBox(const MaterialSchema& mat) const;
  using WidgetWindow::Show;
  void Show();
  void OnClickOpenBox();
  void OnClickReset();
  void OnClickShowResult();

  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override { OnClickReset(); }

 private:
  void onOpened(OpenBox::Result& reply);
  List<ItemType> openBoxItemTypeList_ = empty;
  Ref<RewardInfo> rewardInfo_;  // content of the boxes opened last; null once the selection has changed
};

}  // namespace Kelvo
