#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Toggle;
}

namespace Kelvo {

class PriceWidget;

// Asks before a grave step. The player ticks what it means, line by line, before he can say yes.
class ConsentWidget : public WidgetBase {
 public:
  Live<Label> title_msg;
  List<Live<Toggle>> lines = empty;
  Live<PriceWidget> priceWidget;
  Live<Button> btn_apply, btn_cancel;
  FIELDS(title_msg, lines, priceWidget, btn_apply, btn_cancel)
  static void plain(Node& node);
  void sayPlain(std::initializer_list<const char*> texts);  // what the lines are, without art

  Event<> onTicked;
  int SelectedCnt() const;
  bool AllChecked() const { return SelectedCnt() == lines.size(); }

  void Show(bool show) override;  // with no line ticked
  void onWake() override;
};

}  // namespace Kelvo
