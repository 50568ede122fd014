#pragma once
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

class StoreChangeNameWindow;
class StorePanel;

// A tab of the store, with its page.
class StoreMenu : public TabMenu {
 public:
  StoreMenuCategory category{};
  Live<StorePanel> panel;
  FIELDS(base<TabMenu>(this), category, panel)
  void plain(Node& node);
};

// The store. The parameter selects a menu; without it, the last one is shown again.
class StoreWindow : public WidgetWindow {
 public:
  using Param = StoreMenuCategory;
  Live<StoreChangeNameWindow> changeName;  // covers the window while the player buys a new name
  FIELDS(base<WidgetWindow>(this), changeName)
  void plain(Node& node);

  void selectMenu(StoreMenuCategory category);  // no-op if the menu has nothing to sell
  StoreMenuCategory selectedMenu() const { return selected_ ? selected_->category : StoreMenuCategory::None; }
  void onStoreItemSelected(Ptr<const StoreData> data);

  void Show(bool show) override;
  bool Close() override;  // closes only `changeName` if it is open
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;

 private:
  void orderTabs();
  void choose(Live<StoreMenu> menu);
  Routine redrawEachMinute();

  List<Live<StoreMenu>> menus_ = empty;  // in the order on the screen
  Ref<TabMenuGroup> tabs_;
  Live<StoreMenu> selected_;
};

}  // namespace Kelvo
