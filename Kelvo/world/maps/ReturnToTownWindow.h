#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class PriceWidget;
class SmartGrid;

// A town, and the cost of the warp to it.
class ReturnToTownItem : public Component {
 public:
  Live<Label> fieldName;
  Live<PriceWidget> price;
  Live<Label> tmp_cost;  // shows the cost as text if there is no PriceWidget
  FIELDS(fieldName, price, tmp_cost)
  void plain(Node& node);

  void Set(const Text& fieldId);
  void OnClick();
  void onWake() override;

 private:
  Text fieldId_;
};

class ReturnToTownWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  FIELDS(base<WidgetWindow>(this), grid)
  void plain(Node& node);

  bool closeOthers() const override { return false; }
  void DoInvalidate() override;
};

}  // namespace Kelvo
