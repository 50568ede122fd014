#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Toggle;
}

namespace Kelvo {

class PriceWidget;

// Asks for confirmation before an important step. The player has to tick a line for each consequence first.
class ConsentWidget : public WidgetBase {
 public:
  Live<Label> title_msg;
  List<Live<Toggle>> lines = empty;
  Live<PriceWidget> priceWidget;
  Live<Button> btn_apply, btn_cancel;
  FIELDS(title_msg, lines, priceWidget, btn_apply, btn_cancel)
  void plain(Node& node);
  void setPlainTexts(std::initializer_list<const char*> texts);  // sets the texts of the lines in a plain template

  Event<> onTicked;
  int SelectedCnt() const;
  bool AllChecked() const { return SelectedCnt() == lines.size(); }

  void Show(bool show) override;  // also resets the ticks
  void onWake() override;
};

}  // namespace Kelvo
