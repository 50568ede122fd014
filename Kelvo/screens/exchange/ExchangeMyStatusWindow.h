#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct Exchange_NotifyState;
struct ExchangeSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ExchangeRegisterWidget;
class ExchangeSchemaWidgetList_MyStatus;

// The player's listings, and the bag to sell more items from.
class ExchangeMyStatusWindow : public WidgetWindow,
                               public ItemSelectWidget::Handler<ItemSchema>,
                               public ItemSelectWidget::Handler<MaterialSchema> {
 public:
  // Places listings and bag side by side if there is room, otherwise one above the other. The bag then gets the larger
  // part, since its tabs need some space.
  struct Halves : LayoutControl {
    void place(Axis axis) override;
  };

  Live<Label> accumEarned;  // total earnings
  Live<ExchangeSchemaWidgetList_MyStatus> list;
  Live<ItemSelectWidget> itemSelect;
  Live<ExchangeRegisterWidget> registerWidget;
  Live<Button> Btn_WithdrawAll;
  Live<Node> objWithdrawAll;  // shown while all earnings are collected
  Live<Label> textWithdrawAll;
  FIELDS(base<WidgetWindow>(this), accumEarned, list, itemSelect, named("register", registerWidget), Btn_WithdrawAll,
         objWithdrawAll, textWithdrawAll)
  void plain(Node& node);

  void RefreshMyStatus();
  void OnRegisterItem();
  void OnNotifyState(Exchange_NotifyState&);
  bool isAbleWithdrawAll() const;
  void OnWithdrawAll();
  void ShowRegister(const Ref<IBelongItem>& belong, int registeredCount);
  bool closeLayer();  // closes what covers the page; false if nothing does

  int filter(const Ref<ItemSchema>& item) override;
  void onSelected(const Ref<ItemSchema>& item) override;
  bool isSelectedOnlyOne(const Ref<ItemSchema>&) override { return false; }
  int filter(const Ref<MaterialSchema>& stack) override;
  void onSelected(const Ref<MaterialSchema>& stack) override;
  bool isSelectedOnlyOne(const Ref<MaterialSchema>&) override { return false; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  struct Collecting;
  void refreshFinished();
  Routine processWithdraw(List<Ref<ExchangeSchema>> work);
  void collect(const Ref<Collecting>& run);
};

}  // namespace Kelvo
