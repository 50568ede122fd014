#pragma once
#include <variant>

#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemInheritWindow;
class PriceWidget;

// Handlers of the window's two lists: source items and target items.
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

// Passes the strengthening level of one item on to another. Uses up the first item and a ticket.
class ItemInheritWindow : public WidgetWindow, public MaterialSelectGrid::Handler {
 public:
  using Param = std::variant<Ref<ItemSchema>, Ptr<const ItemData>>;  // the source item, or the ticket
  List<Live<Canvas>> canvas_array = empty;                           // effects drawn above the main screen
  Live<ItemIconWidget> srcItem, targetItem;                          // clicking them clears the selection
  Live<ItemSelectWidget> srcSelect, targetSelect;
  Live<MaterialSelectGrid> selectBoostGrid;  // tickets
  Live<SmartGrid> probDescGrid;              // chance of each level, highest first
  Live<Label> probabilityTitle;
  Live<Label> srcItemName, targetItemName, boostItemName;  // each one's parent is hidden if nothing is selected
  Live<PriceWidget> priceWidget;
  Live<Button> btnConfirm;
  Live<Node> screenTouchBlock, ItemInheritEff, ItemInheritEff_Child_Boost, successEff;
  Live<Node> resultRoot;
  Live<ItemIconWidget> resultIcon;
  Live<Label> resultName;
  Live<Button> Btn_CloseResult;
  float InheritEffDuration = 3.1f;
  bool closeWithWindow = false;  // if true, a click on successEff also closes the window
  FIELDS(base<WidgetWindow>(this), canvas_array, srcItem, targetItem, srcSelect, targetSelect, selectBoostGrid,
         probDescGrid, probabilityTitle, srcItemName, targetItemName, boostItemName, priceWidget, btnConfirm,
         screenTouchBlock, ItemInheritEff, ItemInheritEff_Child_Boost, successEff, resultRoot, resultIcon, resultName,
         Btn_CloseResult, InheritEffDuration, closeWithWindow)
  void plain(Node& node);

  // Null clears a selection. Clearing the source also clears the target.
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
  void deselectUnsuitable();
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
  bool isRequesting_ = false;  // true from the click until the reply
};

}  // namespace Kelvo
