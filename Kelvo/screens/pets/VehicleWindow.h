/*
 * Declares the vehicle variant of CompanionWindow, with its own selling, showing and closing; the
 * shared fields come from the base.
 */
#pragma once
#include "Kelvo/screens/pets/CompanionWindow.h"

namespace Kelvo {

class VehicleWindow : public CompanionWindow<VehicleTraits> {
 public:
  FIELDS(base<WidgetWindow>(this), list, desc, modelViewer, Btn_Summon, Btn_Combine, Btn_Sell,
         named("tab_sort", Tab_SortDesc), named("sellWidget", sell), combineWidget, Tab_Lock)
  void plain(Node& node);

  void OnSell() override;
  void onSoldMany(const List<Owned>& sold) override;

  void Show(bool show) override;
  bool Close() override;  // also closes an open sale
  void onWake() override;

 private:
  // Sorting invalidates just the list, not the whole window.
  void OnSort() override { InvalidateList(); }
  void processEndPeriodCheck() override;
};

}  // namespace Kelvo
