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
  static void plain(Node& node);
};

// The store. It may be opened at a menu, and else shows what was seen last.
class StoreWindow : public WidgetWindow {
 public:
  using Param = StoreMenuCategory;
  Live<StoreChangeNameWindow> changeName;  // lies over it for who buys a new name
  FIELDS(base<WidgetWindow>(this), changeName)
  static void plain(Node& node);

  void selectMenu(StoreMenuCategory category);  // does nothing when that has nothing to sell
  StoreMenuCategory selectedMenu() const { return selected_ ? selected_->category : StoreMenuCategory::None; }
  void onStoreItemSelected(Ptr<const StoreData> data);

  void Show(bool show) override;
  bool Close() override;  // the panel for new names first
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;

 private:
  void orderTabs();
  void choose(Live<StoreMenu> menu);
  Routine redrawEachMinute();

  List<Live<StoreMenu>> menus_ = empty;  // as they stand on the screen
  Ref<TabMenuGroup> tabs_;
  Live<StoreMenu> selected_;
};

}  // namespace Kelvo
