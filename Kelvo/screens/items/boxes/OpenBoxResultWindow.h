#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"

namespace Kelvo {

class SmartGrid;

// Shows what was in a box, with buttons to open more of the same kind.
class OpenBoxResultWindow : public WidgetWindow {
 public:
  using Param = Ref<RewardInfo>;
  Live<GridLayout> points;
  Live<SmartGrid> smartGrid;  // all rewards other than points
  Live<Button> objNextBtn, objOpenAllBtn;
  Live<Label> tmpNextBoxCount;
  FIELDS(base<WidgetWindow>(this), points, smartGrid, objNextBtn, objOpenAllBtn, tmpNextBoxCount)
  void plain(Node& node);

  bool closeOthers() const override { return false; }
  void SetBoxId(ItemType box);  // offers to open more of these boxes while there are any
  void SetOnlyResult() { SetBoxId(ItemType()); }
  void OnClickOpenNextBox();
  void OnClickAllOpenBox();

  void DoInvalidate() override;
  void onWake() override;

 private:
  int boxCount() const;
  void RequestOpenBox(int count, bool showToast);
  void onOpened(OpenBox::Result& reply, bool showToast);

  ItemType boxId_{};
  Ref<RewardInfo> lastreward_;  // the reward drawn last
};

}  // namespace Kelvo
