#pragma once
#include "Kelvo/screens/shops/ShopWindow.h"

namespace KelvoBattleLib {
struct CraftInfo;
}

namespace Kelvo {

class ItemAbilityWidgetElem;
class TabMenuGroupWidget;

// Buys goods and recipes.
class NpcShopDetailWindow : public ShopDetailWindow {
 public:
  Live<Node> countNumpad;                             // seen where one may buy several at once
  Live<ItemAbilityWidgetElem> itemAbilityWidgetElem;  // is copied for each line of what the item does
  FIELDS(base<ShopDetailWindow>(this), countNumpad, itemAbilityWidgetElem)
  static void plain(Node& node);

  void SetItemOption(const StoreData& data, const RaceType& race);
  static bool IsNumPadNeeded(const StoreData& data);

 protected:
  void OnBuy() override;

 private:
  List<Live<ItemAbilityWidgetElem>> abilities_ = empty;
};

// Asks what one wants.
class NpcShopMenuWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Buy, Btn_Sell;
  FIELDS(base<WidgetWindow>(this), Btn_Buy, Btn_Sell)
  static void plain(Node& node);
  void onWake() override;
};

// A merchant, who buys and sells.
class NpcShopWindow : public ShopWindow {
 public:
  ENUM(SubState, Menu, Sell, Buy);
  Live<NpcShopMenuWindow> menu;
  Live<Node> buyWindow;
  Live<Button> Btn_CloseBuy;
  Live<TabMenuGroupWidget> tabGrid;          // kinds of recipes, when he has any
  Live<NpcShopDetailWindow> craftDetailWnd;  // for these; none when the other will do
  FIELDS(base<ShopWindow>(this), menu, buyWindow, Btn_CloseBuy, tabGrid, craftDetailWnd)
  static void plain(Node& node);

  void ShowSub(SubState state);

  // Beside ordinary goods those recipes of the category that the character can't make yet. What he has learned of the
  // secret ones comes last.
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
