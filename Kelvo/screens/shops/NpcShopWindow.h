#pragma once
#include "Kelvo/screens/shops/ShopWindow.h"

namespace KelvoBattleLib {
struct CraftInfo;
}

namespace Kelvo {

class ItemAbilityWidgetElem;
class TabMenuGroupWidget;

// Details of an item or a recipe, with a button to buy it.
class NpcShopDetailWindow : public ShopDetailWindow {
 public:
  Live<Node> countNumpad;                             // active if several can be bought at once
  Live<ItemAbilityWidgetElem> itemAbilityWidgetElem;  // template of the lines that describe the item
  FIELDS(base<ShopDetailWindow>(this), countNumpad, itemAbilityWidgetElem)
  void plain(Node& node);

  void SetItemOption(const StoreData& data, const RaceType& race);
  static bool IsNumPadNeeded(const StoreData& data);

 protected:
  void OnBuy() override;

 private:
  List<Live<ItemAbilityWidgetElem>> abilities_ = empty;
};

// Lets the player choose between buying and selling.
class NpcShopMenuWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Buy, Btn_Sell;
  FIELDS(base<WidgetWindow>(this), Btn_Buy, Btn_Sell)
  void plain(Node& node);
  void onWake() override;
};

// The shop of a merchant, who buys and sells.
class NpcShopWindow : public ShopWindow {
 public:
  ENUM(SubState, Menu, Sell, Buy);
  Live<NpcShopMenuWindow> menu;
  Live<Node> buyWindow;
  Live<Button> Btn_CloseBuy;
  Live<TabMenuGroupWidget> tabGrid;          // categories of recipes, if there are any
  Live<NpcShopDetailWindow> craftDetailWnd;  // for recipes; if null, detailWnd is used
  FIELDS(base<ShopWindow>(this), menu, buyWindow, Btn_CloseBuy, tabGrid, craftDetailWnd)
  void plain(Node& node);

  void ShowSub(SubState state);

  // Returns all ordinary goods, and the recipes of `category` except for those that every character knows. Recipes that
  // this character has learned come last.
  static Goods FilterList(const Goods& goods, const Text& category, const CraftInfo& known);
  static List<Text> craftCategoriesOf(const Goods& goods);

  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  bool FilterError(LobbyNpc& seller) override { return !sells(seller, NpcType::NpcShop); }
  void onOpened() override;

 private:
  void showTabs(const Goods& goods);
  void showDetail(Ptr<const StoreData> entry);
  Text selectedCategory_;
  List<Text> craftCategories_ = empty;
};

}  // namespace Kelvo
