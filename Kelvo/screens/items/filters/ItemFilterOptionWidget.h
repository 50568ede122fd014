#pragma once
#include <optional>

#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/items/filters/ItemFilterRules.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;
class TabMenu;

// Shows the rules for automatically selecting items to sell or feed, and edits them on three more pages. Each character
// has its own rules for each purpose. The surrounding screen sets the purpose in its template, and does the selecting:
//
//   filter->containAction = [self = Live(*this)] { if (self) self->addAll(self->filter->GetItemList(pets)); };
class ItemFilterOptionWidget : public WidgetWindow, public ClientSaveData::HeroDependency::IHandle {
 public:
  using WidgetType = ItemFilterRules::WidgetType;
  using CategoryType = ItemFilterRules::CategoryType;
  ENUM(Page, Main, Category, ItemType, ItemType_2);

  WidgetType widgetType{};
  List<Live<Node>> objPages = empty;   // indexed by Page
  Live<Label> tmp_title, tmp_title_2;  // the last page may have its own title
  Live<Button> btn_setting, btn_autoTake, btn_back, btn_settingSave, btn_settingSave_2, btn_cancel, btn_cancel_2;
  Live<TabMenu> tab_allCheck;
  Live<SmartGrid> mainGrid, categoryGrid, itemTypeGrid, rankGrid, classGrid, strengthenGrid, optionSlotGrid;
  Live<TabMenu> tab_rankAllCheck, tab_classAllCheck, tab_strengthenAllCheck, tab_optionSlotAllCheck;
  FIELDS(base<WidgetWindow>(this), widgetType, objPages, tmp_title, tmp_title_2, btn_setting, btn_autoTake, btn_back,
         btn_settingSave, btn_settingSave_2, btn_cancel, btn_cancel_2, tab_allCheck, mainGrid, categoryGrid,
         itemTypeGrid, rankGrid, classGrid, strengthenGrid, optionSlotGrid, tab_rankAllCheck, tab_classAllCheck,
         tab_strengthenAllCheck, tab_optionSlotAllCheck)
  void plain(Node& node);

  Callback<> containAction;  // called to select items by the saved rules
  void AutoContain();

  // Returns the entries that match the saved rules, in the order of the list. They may be items, stacks, pets,
  // vehicles, or a mix of them.
  template <class T>
  List<Ref<T>> GetItemList(const List<Ref<T>>& things) const {
    List<Ref<T>> picked = empty;
    for (auto& thing : things)
      if (thing && saved_.picks(widgetType, *thing)) picked.add(thing);
    return picked;
  }
  bool IsSelling() const { return widgetType >= WidgetType::InventorySell; }

  void Init();  // loads the saved rules and shows them
  Text serialize() override { return saved_.write(); }
  void deserialize() override;
  void save();

  Page page() const { return page_; }
  void PageShow(Page page, bool fromStart);
  void AutoSetting();
  void Back();
  void Cancel();
  void Complete();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override { Init(); }

 private:
  // A list of choices, and the tab that selects all of them.
  struct Choices {
    Live<SmartGrid> grid;
    Live<TabMenu> all;
    ItemFilterRules::Names names;
  };
  std::vector<Choices> choices() const;  // the lists of the current page
  bool hasGroups() const { return widgetType == WidgetType::InventorySell; }
  void showRules(bool fromStart);
  void showCategories(bool fromStart);
  void showChoices(bool fromStart);
  void showAllChecks();
  void showTitle();
  void openCategory(CategoryType category);
  void edit(CategoryType category);
  void stepUp();
  void AllCheck(TabMenu& tab);
  void ItemCheckProcess(const Text& name, bool isOn);

  ItemFilterRules saved_, edited_;
  Page page_{};
  std::optional<CategoryType> group_;            // the group whose categories are shown
  CategoryType category_ = CategoryType::Armor;  // the category that is being edited
};

}  // namespace Kelvo
