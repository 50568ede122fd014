#pragma once
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NumPad;

// Selects a number within a range, with whichever of these controls exist: a slider, buttons, an input field, a number
// pad.
class OptionSlider : public WidgetBase {
 public:
  ENUM(PointKind, none, piece, percent, donotupdatelabel);
  PointKind pointKind{};
  Live<TextInput> input;
  Live<Label> tmp_label;
  Live<Slider> slider;
  Live<Button> minus, plus, min, max;
  Live<NumPad> numPad;
  int64_t step = 5;
  bool isSliderRectOnlyActive = false;  // keeps the bar visible at 0
  FIELDS(pointKind, input, tmp_label, slider, minus, plus, min, max, numPad, step, isSliderRectOnlyActive)
  void plain(Node& node);
  // Selects a number of items, with buttons and an input field.
  static OptionSlider& addPlainCount(Node& column, std::string name);

  Event<int64_t> onValueChanged;  // also raised when code moves the slider

  void init(const SystemOption& option);  // from 0 to 100
  void setRange(int64_t minValue, int64_t maxValue);
  int64_t value() const { return curValue_; }
  void setValue(int64_t value);
  bool interactive() const { return interactive_; }
  void SetInteractive(bool on);

  void DoInvalidate() override;
  void onWake() override;

 private:
  void OnSliderChanged(float value);
  void OnNumPadChanged(int64_t value);
  void changeByPlayer(int64_t value);  // change by the player, which raises onValueChanged

  const SystemOption* option_ = nullptr;
  int64_t minValue_ = 0, maxValue_ = 100, curValue_ = -1;
  bool numpadCheckVoid_ = false;  // while the player types, the number may be below the minimum
  bool interactive_ = true;
};

}  // namespace Kelvo
