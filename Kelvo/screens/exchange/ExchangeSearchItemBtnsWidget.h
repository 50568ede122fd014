#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemAvailableClassesWidget;
class ItemIconWidget;
class SmartGrid;

// A kind of item. A press anywhere picks it.
class ExchangeSearchItemBtn : public WidgetBase {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Node> selected;
  FIELDS(icon, tmp_name, availableClasses, selected)
  static void plain(Node& node);

  void Set(Ptr<const ItemData> itemData, bool isSelected, Callback<Ptr<const ItemData>> callback);
  void OnSearch();
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ptr<const ItemData> itemData_;
  Callback<Ptr<const ItemData>> callback_;
};

// Finds kinds of items by a part of their name.
class ExchangeSearchItemBtnsWidget : public WidgetWindow {
 public:
  Live<TextInput> input;
  Live<SmartGrid> grid;
  Live<Node> typeMore;  // seen while too few letters are typed
  FIELDS(base<WidgetWindow>(this), input, grid, typeMore)
  static void plain(Node& node);

  Event<ItemType> callback;  // of what was picked
  void showPanel();
  bool typeEnough() const;
  void OnSelected(Ptr<const ItemData> itemData);
  void OnClear() { OnSelected(nullptr); }
  const List<Ptr<const ItemData>>& filteredList() const { return filteredList_; }

  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnInputChanged(const Text&);
  void OnSearchItemType(bool changed);
  void build();
  void filter();

  struct Entry {
    Ptr<const ItemData> itemData;
    std::string name;  // as it is compared
  };
  std::vector<Entry> list_;  // names take long to build
  LanguageType language_{};  // that they are in
  List<Ptr<const ItemData>> filteredList_ = empty;
};

}  // namespace Kelvo
