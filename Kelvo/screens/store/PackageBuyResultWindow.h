#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;

// Shows the content of a package after its purchase. A click closes it.
class PackageBuyResultWindow : public WidgetWindow {
 public:
  Live<SmartGrid> itemGrid;
  Live<GridLayout> pointGrid;
  Live<Node> bg;
  FIELDS(base<WidgetWindow>(this), itemGrid, pointGrid, bg)
  void plain(Node& node);
  PackageBuyResultWindow() { showCloseBtn = false; }

  void Set(const RewardInfo& reward);

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void onWake() override;
};

}  // namespace Kelvo
