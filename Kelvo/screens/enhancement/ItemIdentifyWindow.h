#pragma once
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ItemDetailWindow;

// Lists the unidentified items. The player identifies them in their detail window.
class ItemIdentifyWindow : public WidgetWindow, public ItemSelectWidget::Handler<ItemSchema> {
 public:
  List<Live<Canvas>> canvas_array = empty;  // effects drawn above the main screen
  Live<ItemSelectWidget> itemSelect;
  Live<Node> objScreenTouchBlock;  // blocks all input while an item is identified
  Live<Node> detailWindowPivot;    // parent of the detail window
  FIELDS(base<WidgetWindow>(this), canvas_array, itemSelect, objScreenTouchBlock, detailWindowPivot)
  void plain(Node& node);

  Live<ItemDetailWindow> detailWindow(bool load = true);

  int filter(const Ref<ItemSchema>& item) override;
  void onSelected(const Ref<ItemSchema>& item) override;

  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  DelayedUILoader<ItemDetailWindow> detailWindow_{[this] { return detailWindowPivot ? detailWindowPivot : node(); },
                                                  "Ui/Windows/ItemDetailWindow.template"};
};

}  // namespace Kelvo
