#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NumPad;
class PriceWidget;
class TabMenu;
class WidgetWindow;

// Asks for a confirmation before a purchase, and for the amount.
class StoreConfirmWindow : public WidgetBase {
 public:
  Live<Button> Btn_Confirm, Btn_Confirm2, Btn_Show_List;
  Live<PriceWidget> price, price2;
  Live<Label> title, remainTime, tmp_purchase, amount;
  Live<TabMenu> Tab_SkipResultEffect;
  Live<NumPad> numPad;
  List<Live<Label>> descLists = empty;  // one for each line
  FIELDS(Btn_Confirm, Btn_Confirm2, Btn_Show_List, price, price2, title, remainTime, tmp_purchase, amount,
         Tab_SkipResultEffect, numPad, descLists)
  void plain(Node& node);

  using WidgetBase::Show;
  static void Show(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd);  // closes together with the caller
  static void CloseWnd();
  static void Redraw();  // no-op if the window doesn't exist

  // Sends the purchase to the server. If it is no longer possible, notifies the player and returns false instead.
  static bool DoBuy(const StoreData& entry, int priceIdx, int amount, bool skipResultEff);
  static bool IsNumPadNeeded(const StoreData& entry);
  static int CalcBuyableAmount(const StoreData& entry);  // how many the character can afford, but at least 1

  void DoInvalidate() override;
  void onWake() override;

 private:
  void Set(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd);
  void OnAmountChanged(int64_t val);
  void DoConfirm(int priceIdx);
  void cheatBuy();

  static inline Live<StoreConfirmWindow> instance_;
  Ptr<const StoreData> data_;
  Live<WidgetWindow> callerWnd_;
  int amount_ = 1;
  TestClick cheat_{3, 1};
};

}  // namespace Kelvo
