#pragma once
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemSplitWidget;
class SellWidget;

// Sells items to an NPC, whose id is passed as Param.
class ItemSellWindow : public WidgetWindow,
                       public ItemSelectWidget::Handler<ItemSchema>,
                       public ItemSelectWidget::Handler<MaterialSchema> {
 public:
  using Param = Text;
  List<Live<Canvas>> canvas_array = empty;  // canvases of effects, placed in front of the main screen
  Live<SellWidget> sellWidget;
  Live<ItemSplitWidget> splitWidget;
  Live<ItemSelectWidget> itemSelect;  // leaves questions about the amount to splitWidget
  FIELDS(base<WidgetWindow>(this), canvas_array, sellWidget, splitWidget, itemSelect)
  void plain(Node& node);

  bool closeOthers() const override { return false; }
  int filter(const Ref<ItemSchema>& item) override;
  void onSelected(const Ref<ItemSchema>& item) override;
  int filter(const Ref<MaterialSchema>& stack) override;
  void onSelected(const Ref<MaterialSchema>& stack) override;
  bool isSelectedOnlyOne(const Ref<ItemSchema>&) override { return false; }
  bool isSelectedOnlyOne(const Ref<MaterialSchema>&) override { return false; }
  void onSplitConfirm(const Ref<MaterialSchema>& stack, int count);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
};

}  // namespace Kelvo
