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

// The shop of somebody in the field. It closes when the hero walks away, or when that one does.
class ShopWindow : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<ShopDetailWindow> detailWnd;
  Live<Node> btnClose;
  Live<Dialog> dialog;
  FIELDS(base<WidgetWindow>(this), grid, detailWnd, btnClose, dialog)

  virtual void Set(const Text& npcid);  // opens it with that one
  Live<LobbyNpc> Seller() const { return seller_; }
  const Ptr<const StoreData>& selected() const { return selected_; }
  void select(Ptr<const StoreData> entry);  // marks it in the lists

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;
  void onWake() override;
  void onFrame() override;

 protected:
  using Goods = List<Ptr<const StoreData>>;

  static Live<LobbyNpc> FindSeller(const Text& npcid);
  virtual bool FilterError(LobbyNpc& seller) = 0;     // true for who has no such shop
  virtual void onOpened() {}                          // also when a window that hid the shop has closed
  static bool sells(LobbyNpc& seller, NpcType type);  // whether he is of that kind, and has something
  void Prepare();
  bool Open(const Text& npcid);
  void greet();         // he says his line
  Goods goods() const;  // what he sells now

  static Dialog& addPlainGreeting(Node& column);

 private:
  bool isOpen_ = false;
  Live<LobbyNpc> seller_;
  Ptr<const StoreData> selected_;
};

// Details of one of the shop's goods, with how many to buy, and for how much.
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
  int64_t amount() const;  // that the player has chosen
  const Ptr<const StoreData>& entry() const { return storeData_; }
  Live<ShopWindow> shop() const { return shopWin_; }

 private:
  void showIcon();
  Live<ShopWindow> shopWin_;
  Ptr<const StoreData> storeData_;
};

}  // namespace Kelvo
