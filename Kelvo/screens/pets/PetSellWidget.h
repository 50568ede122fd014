#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/pets/ISelectedFilter.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemFilterOptionWidget;
class SmartGrid;

// Sells the pets or vehicles that are selected in the list beside it.
template <class T>
class CompanionSellWidget : public WidgetWindow, public ISelectedFilter<typename T::Schema> {
 public:
  using Owned = Ref<typename T::Schema>;
  Live<Button> Btn_Clear, Btn_Sell;
  Live<Label> tmp_price_gold, tmp_price_topaz, tmp_sellcount;
  Live<SmartGrid> grid;
  Live<ItemFilterOptionWidget> filterWidget;  // selects by the player's rules

  Callback<const List<Owned>&> onSoldCallback;  // called once for each sale, with everything that was sold
  List<Owned> sortedList;  // entries of the list beside it, in the same order; absent until it is filled

  const List<Owned>& selecteds() const { return selecteds_; }
  void Add(const Owned& owned, bool redraw, bool showMsg);  // shows a toast if it can't be sold and `showMsg` is set
  void RemoveSelected(const Owned& owned);
  void OnClear();
  void onClickAutoSell();
  void OnSell();  // asks for confirmation if a rare one is selected
  void DoSell();

  // Adds up to maxCount ids to `page`, beginning at firstIndex. Returns the index where the next page begins, or -1 if
  // there is no id at firstIndex.
  static int Pack(const List<uint64_t>& ids, List<uint64_t>& page, int firstIndex, int maxCount);

  bool IsActive() const override { return isActive(); }
  bool IsSelected(const Owned& owned) const override;
  void AddSelected(const Owned& owned) override { Add(owned, true, true); }
  bool RemoveIfSelected() const override { return true; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  virtual void onSoldOut() {}  // called when none is left

 private:
  struct Sale;
  void redraw();
  void sellPage(const Ref<Sale>& sale, int firstIndex);
  void onSold(const List<uint64_t>& page, Sale& sale);
  void finish(const Sale& sale, bool isWhole);
  List<Owned> selecteds_ = empty;  // in the order of selection
  OpenRequest openRequest_;
};

class PetSellWidget : public CompanionSellWidget<PetTraits> {
 public:
  FIELDS(base<WidgetWindow>(this), Btn_Clear, Btn_Sell, tmp_price_gold, tmp_price_topaz, tmp_sellcount, grid,
         filterWidget)
  void plain(Node& node);
};

class VehicleSellWidget : public CompanionSellWidget<VehicleTraits> {
 public:
  FIELDS(base<WidgetWindow>(this), named("Btn_clear", Btn_Clear), named("Btn_sell", Btn_Sell), tmp_price_gold,
         tmp_price_topaz, tmp_sellcount, grid, filterWidget)
  void plain(Node& node);

 private:
  void onSoldOut() override;
};

}  // namespace Kelvo
