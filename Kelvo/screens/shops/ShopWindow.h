#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace Kelvo {

class Dialog;
class ItemIconWidget;
class LobbyNpc;
class OptionSlider;
class PriceWidget;
class ShopDetailWindow;
class SmartGrid;
class UIPoolingObjectHolder;

// The shop of an NPC. It closes when the hero walks away, or when the NPC disappears.
class ShopWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<ShopDetailWindow> detailWnd;
  Live<Node> btnClose;
  Live<Dialog> dialog;
  FIELDS(base<WidgetWindow>(this), grid, detailWnd, btnClose, dialog)

  virtual void Set(const Text& npcid);  // opens the shop of this NPC
  Live<LobbyNpc> Seller() const { return seller_; }
  const Ptr<const StoreData>& selected() const { return selected_; }
  void select(Ptr<const StoreData> entry);  // marks the entry in the lists

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;
  void onWake() override;
  void onFrame() override;

 protected:
  using Goods = List<Ptr<const StoreData>>;

  static Live<LobbyNpc> FindSeller(const Text& npcid);
  virtual bool FilterError(LobbyNpc& seller) = 0;     // returns true if the NPC has no such shop
  virtual void onOpened() {}                          // also called when the window that covered the shop has closed
  static bool sells(LobbyNpc& seller, NpcType type);  // whether the NPC has this type, and something to sell
  void Prepare();
  bool Open(const Text& npcid);
  void greet();         // plays the greeting of the NPC
  Goods goods() const;  // currently for sale

  static Dialog& addPlainGreeting(Node& column);

 private:
  bool isOpen_ = false;
  Live<LobbyNpc> seller_;
  Ptr<const StoreData> selected_;
};

// Details of an item in the shop, with the number to buy and the price.
class ShopDetailWindow : public WidgetBase {
 public:
  Live<UIPoolingObjectHolder> iconHolder;
  Live<Label> itemname, itemdesc;
  Live<OptionSlider> countSlider;
  Live<PriceWidget> priceWidget;
  Live<Button> btnBuy, btnCancel;
  FIELDS(iconHolder, itemname, itemdesc, countSlider, priceWidget, btnBuy, btnCancel)
  static void plain(Node& node);

  void Set(ShopWindow& shopWin, Ptr<const StoreData> data);
  void onSliderChange(int64_t val);

  struct Buyable {
    BuyItem::ResultType result{};
    int64_t available = 0;
  };
  virtual Buyable buyableCount(const StoreData& data) const;

  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 protected:
  virtual void OnBuy() = 0;
  int64_t amount() const;  // number to buy
  const Ptr<const StoreData>& entry() const { return storeData_; }
  Live<ShopWindow> shop() const { return shopWin_; }

 private:
  void showIcon();
  Live<ShopWindow> shopWin_;
  Ptr<const StoreData> storeData_;
};

}  // namespace Kelvo
