#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class CollectionAutoCompleteWidget;
class CollectionBuffListWidget;
class CollectionDetailWidget;
class CollectionListWidget;

// Window of all collections. Its parameter selects the first tab.
class CollectionWindow : public WidgetWindow {
 public:
  using Param = CollectionType;
  struct TabData : TabMenuGroupWidget::ITabData {
    explicit TabData(CollectionType t) : type(t) {}
    CollectionType type;
    Text getText() const override;
    void initNotifier(TabMenu& tab, Live<NotifierWidget> badge) override;
  };

  Live<TabMenuGroupWidget> tabs;
  Live<CollectionListWidget> list;
  Live<CollectionDetailWidget> detail;
  Live<CollectionBuffListWidget> buffDetailList;
  Live<CollectionAutoCompleteWidget> autoComplete;
  Live<Label> completedNums;
  Live<Button> Btn_ShowBuffList, Btn_AutoComplete;
  FIELDS(base<WidgetWindow>(this), tabs, list, detail, buffDetailList, autoComplete, completedNums, Btn_ShowBuffList,
         Btn_AutoComplete)
  void plain(Node& node);

  void OnListClicked();
  void OnShowBuffList();
  void OnAutoComplete();
  // Cheat for managers: completes the collections, or resets them if all are completed.
  static void CheatToggle(const List<int>& ids);

  void Show(bool show) override;
  bool Close() override;  // closes only the topmost layer if one is open
  void DoInvalidate() override;
  void onWake() override;

 private:
  void begin();
  void OnTabChanged(TabData& tab);
  CollectionType preSelType_ = CollectionType::Costume;  // the type whose tab was last selected
  TestClick cheatClick_{3, 1};
};

}  // namespace Kelvo
