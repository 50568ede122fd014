#pragma once
#include <variant>

#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemInheritWindow;
class PriceWidget;

// Filters for the two lists of the window, the giving thing and the taking one.
struct ItemInheritSourceHandler : Living, ItemSelectWidget::Handler<ItemSchema> {
  explicit ItemInheritSourceHandler(ItemInheritWindow& window) : window(window) {}
  int filter(const Ref<ItemSchema>& item) override;
  void onSelected(const Ref<ItemSchema>& item) override;
  ItemInheritWindow& window;
};
struct ItemInheritTargetHandler : Living, ItemSelectWidget::Handler<ItemSchema> {
  explicit ItemInheritTargetHandler(ItemInheritWindow& window) : window(window) {}
  int filter(const Ref<ItemSchema>& item) override;
  void onSelected(const Ref<ItemSchema>& item) override;
  ItemInheritWindow& window;
};

// Gives the strength of one item to another. The first is used up, and so is a ticket.
class ItemInheritWindow : public WidgetWindow, public MaterialSelectGrid::Handler {
 public:
  using Param = std::variant<Ref<ItemSchema>, Ptr<const ItemData>>;  // the item that gives, or the ticket
  List<Live<Canvas>> canvas_array = empty;                           // effects over the screen
  Live<ItemIconWidget> srcItem, targetItem;                          // a tap takes the choice back
  Live<ItemSelectWidget> srcSelect, targetSelect;
  Live<MaterialSelectGrid> selectBoostGrid;  // the tickets
  Live<SmartGrid> probDescGrid;              // the chance of each level, the highest first
  Live<Label> probabilityTitle;
  Live<Label> srcItemName, targetItemName, boostItemName;  // their parents are seen with them
  Live<PriceWidget> priceWidget;
  Live<Button> btnConfirm;
  Live<Node> screenTouchBlock, ItemInheritEff, ItemInheritEff_Child_Boost, successEff;
  Live<Node> resultRoot;
  Live<ItemIconWidget> resultIcon;
  Live<Label> resultName;
  Live<Button> Btn_CloseResult;
  float InheritEffDuration = 3.1f;
  bool closeWithWindow = false;  // with a press on the effect of a success
  FIELDS(base<WidgetWindow>(this), canvas_array, srcItem, targetItem, srcSelect, targetSelect, selectBoostGrid,
         probDescGrid, probabilityTitle, srcItemName, targetItemName, boostItemName, priceWidget, btnConfirm,
         screenTouchBlock, ItemInheritEff, ItemInheritEff_Child_Boost, successEff, resultRoot, resultIcon, resultName,
         Btn_CloseResult, InheritEffDuration, closeWithWindow)
  static void plain(Node& node);

  // None takes the choice back, and without a source there is no target.
  void choose(const Ref<ItemSchema>& source, const Ref<ItemSchema>& target);
  const Ref<ItemSchema>& source() const { return source_; }
  const Ref<ItemSchema>& target() const { return target_; }
  ItemType GetBoostType() const { return selectBoostGrid ? selectBoostGrid->GetSelected() : ItemType(); }

  bool closeOthers() const override { return false; }
  void onChanged() override { Invalidate(); }
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  void dropUnfit();
  void showChances();
  void showPrice();
  void OnConfirm();
  void onClickBlock();
  void endEffect();
  Routine CoOnConfirm(ItemType ticket);
  void onReply(const InheritItem& request, InheritItem::Result& reply);
  void shortResult(const Ref<ItemSchema>& item);

  Ref<ItemSchema> source_, target_;
  ItemInheritSourceHandler sourceHandler_{*this};
  ItemInheritTargetHandler targetHandler_{*this};
  bool asking_ = false;  // from the press to the reply
};

}  // namespace Kelvo
