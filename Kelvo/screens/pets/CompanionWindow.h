#pragma once
#include "Kelvo/screens/pets/ISelectedFilter.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;

// The player's pets or vehicles: a sorted list, and the chosen one as a model with all that can be done with it. A
// panel for which some are picked takes the list over while it is shown.
template <class T>
class CompanionWindow : public WidgetWindow {
 public:
  using Owned = Ref<typename T::Schema>;
  Live<SmartGrid> list;
  Live<Button> Btn_Summon, Btn_Sell, Btn_Combine;
  Live<TabMenu> Tab_Lock;      // selected while it is locked
  Live<TabMenu> Tab_SortDesc;  // selected while the lowest grade comes first
  Live<typename T::DescPanel> desc;
  Live<typename T::SellWidget> sell;
  Live<typename T::CombineWidget> combineWidget;
  Live<ModelViewer> modelViewer;

  // Whether one stands before the other. Of the same kind the older one comes first, whichever way the list is turned.
  static bool comesBefore(const typename T::Schema& a, const typename T::Schema& b, bool lowestFirst);

  const Owned& selected() const { return selected_; }
  void Select(const Owned& owned);  // none for the equipped one, or else the first
  void InvalidateList();
  void OnLockToggle();  // asks before it unlocks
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
  virtual void processEndPeriodCheck();  // one that was there for a time has gone

 private:
  void onCombined();
  Owned selected_;
  Live<Filter> filter_;  // the last panel for which some were picked; only a shown one counts
};

}  // namespace Kelvo
