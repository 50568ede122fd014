#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class RangeSlider;
class TabMenu;

// Filter by the class that can use the items.
class ItemFilterClass : public WidgetBase {
 public:
  Live<Dropdown> classFilter;
  FIELDS(classFilter)
  void plain(Node& node);

  Event<RaceType> OnValueChanged;
  RaceType selected() const { return GetClassFilter(); }
  RaceType GetClassFilter() const;  // empty for all classes
  void Reset();
  void fill();  // with localized names

  void onWake() override;

 private:
  void OnClassFilterChanged(int idx);
  List<RaceType> filterOptions_ = empty;  // in the order of the list
};

// Filter by ranges of grades and levels, on a panel that opens with a click. Searches use the values of the sliders,
// whether they were applied or not.
class ItemFilterGrade : public WidgetBase {
 public:
  struct FilterOption {
    std::pair<GradeType, GradeType> grade;
    std::pair<int, int> strengthen;
    Text GetDispString() const;  // such as "C~RS, +0~+15"
  };

  Live<Label> filterDisp;
  Live<Button> Btn_SearchOption, Btn_Apply;
  Live<Node> panel;
  Live<RangeSlider> strengthen, grade;
  FIELDS(filterDisp, Btn_SearchOption, Btn_Apply, panel, strengthen, grade)
  void plain(Node& node);

  Event<FilterOption> OnValueChanged;
  void Init();  // sets the sliders to their full range
  void Reset();
  FilterOption GetValue() const;
  void OnSearchOption();
  void OnApply();
  bool ClosePanel();  // false if it wasn't open

  void DoInvalidate() override;
  void onWake() override;

 private:
  FilterOption saved_;  // the ranges last applied
};

// Filters and sort order for a search of the exchange.
class ExchangeSearchOptionWidget : public WidgetWindow {
 public:
  struct SearchOption {
    RaceType raceType;  // empty for all classes
    std::pair<GradeType, GradeType> grade{GradeType::None, GradeType::RS};
    std::pair<int, int> strengthen{0, ItemStrengthenTable::MaxStrengthen};
    ExchangeOrderType orderType = ExchangeOrderType::Register;
  };

  Live<ItemFilterClass> filterClass;
  Live<ItemFilterGrade> filterGrade;
  Live<TabMenu> tab_orderType;  // sorts by price while selected
  Live<Button> Btn_Reset, Btn_Apply;
  FIELDS(base<WidgetWindow>(this), filterClass, filterGrade, tab_orderType, Btn_Reset, Btn_Apply)
  void plain(Node& node);

  void Init(Callback<const SearchOption&> callback);
  SearchOption MakeSearchOption() const;
  void OnApply();
  void OnSortChanged(TabMenu& tab);
  void OnResetSearchOption();
  void OnFilterClassChanged(RaceType) { OnApply(); }
  void OnFilterGradeChanged(const ItemFilterGrade::FilterOption&) { OnApply(); }
  void OnFilterItemTypeChanged(ItemType) { OnApply(); }

  void onWake() override;

 private:
  Callback<const SearchOption&> callback_;
};

}  // namespace Kelvo
