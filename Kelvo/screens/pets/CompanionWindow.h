#pragma once
#include "Kelvo/screens/pets/ISelectedFilter.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;

// Window of the player's pets or vehicles, with a sorted list, and the model, details and actions of the selected one.
// While a panel for selecting several of them is shown, taps in the list go to that panel.
template <class T>
class CompanionWindow : public WidgetWindow {
 public:
  using Owned = Ref<typename T::Schema>;
  Live<SmartGrid> list;
  Live<Button> Btn_Summon, Btn_Sell, Btn_Combine;
  Live<TabMenu> Tab_Lock;      // selected while the pet or vehicle is locked
  Live<TabMenu> Tab_SortDesc;  // selected while the lowest grade comes first
  Live<typename T::DescPanel> desc;
  Live<typename T::SellWidget> sell;
  Live<typename T::CombineWidget> combineWidget;
  Live<ModelViewer> modelViewer;

  // Whether `a` is listed before `b`. Those of the same type are always sorted from old to new.
  static bool comesBefore(const typename T::Schema& a, const typename T::Schema& b, bool lowestFirst);

  const Owned& selected() const { return selected_; }
  void Select(const Owned& owned);  // null selects the equipped one, or else the first
  void InvalidateList();
  void OnLockToggle();  // asks for confirmation before unlocking
  void OnCombine();
  void OnSummon();
  virtual void OnSell() = 0;
  virtual void onSoldMany(const List<Owned>& sold) = 0;

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  using Filter = ISelectedFilter<typename T::Schema>;
  Live<Filter> filter() const { return filter_ && filter_->IsActive() ? filter_ : nullptr; }
  void setFilter(Live<Filter> filter) { filter_ = filter; }
  virtual void OnSort() { Invalidate(); }
  virtual void onClicked(const Owned& owned);
  virtual bool isMarked(const Owned& owned) const { return owned == selected_; }
  virtual void processEndPeriodCheck();  // called when a temporary pet or vehicle has expired

 private:
  void onCombined();
  Owned selected_;
  Live<Filter> filter_;  // the last opened panel for selecting several; ignored while it is hidden
};

}  // namespace Kelvo
