#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NumPad;
class PriceWidget;
class TabMenu;
class WidgetWindow;

// Asks before something is bought, and how many of it.
class StoreConfirmWindow : public WidgetBase {
 public:
  Live<Button> Btn_Confirm, Btn_Confirm2, Btn_Show_List;
  Live<PriceWidget> price, price2;
  Live<Label> title, remainTime, tmp_purchase, amount;
  Live<TabMenu> Tab_SkipResultEffect;
  Live<NumPad> numPad;
  List<Live<Label>> descLists = empty;  // a line each
  FIELDS(Btn_Confirm, Btn_Confirm2, Btn_Show_List, price, price2, title, remainTime, tmp_purchase, amount,
         Tab_SkipResultEffect, numPad, descLists)
  static void plain(Node& node);

  using WidgetBase::Show;
  static void Show(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd);  // closes with the caller
  static void CloseWnd();
  static void Redraw();  // if it is there

  // Asks the server, unless something has come in the way since the player saw the price. Then he is told, and it is
  // false.
  static bool DoBuy(const StoreData& entry, int priceIdx, int amount, bool skipResultEff);
  static bool IsNumPadNeeded(const StoreData& entry);
  static int CalcBuyableAmount(const StoreData& entry);  // by the character's wealth, and 1 at least

  void DoInvalidate() override;
  void onWake() override;

 private:
  void Set(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd);
  void OnAmountChanged(int64_t val);
  void DoConfirm(int priceIdx);
  void takeForNothing();

  static inline Live<StoreConfirmWindow> instance_;
  Ptr<const StoreData> data_;
  Live<WidgetWindow> callerWnd_;
  int amount_ = 1;
  TestClick cheat_{3, 1};
};

}  // namespace Kelvo
