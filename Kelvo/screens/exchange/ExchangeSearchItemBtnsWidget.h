#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemAvailableClassesWidget;
class ItemIconWidget;
class SmartGrid;

// An item type. Clicking anywhere on it selects it.
class ExchangeSearchItemBtn : public WidgetBase {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Node> selected;
  FIELDS(icon, tmp_name, availableClasses, selected)
  void plain(Node& node);

  void Set(Ptr<const ItemData> itemData, bool isSelected, Callback<Ptr<const ItemData>> callback);
  void OnSearch();
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ptr<const ItemData> itemData_;
  Callback<Ptr<const ItemData>> callback_;
};

// Finds item types by a part of their name.
class ExchangeSearchItemBtnsWidget : public WidgetWindow {
 public:
  Live<TextInput> input;
  Live<SmartGrid> grid;
  Live<Node> typeMore;  // shown until enough letters are typed
  FIELDS(base<WidgetWindow>(this), input, grid, typeMore)
  void plain(Node& node);

  Event<ItemType> callback;  // receives the selected type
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
    std::string name;  // in the form that is compared
  };
  std::vector<Entry> list_;  // stored, since building the names takes long
  LanguageType language_{};  // language of these names
  List<Ptr<const ItemData>> filteredList_ = empty;
};

}  // namespace Kelvo
