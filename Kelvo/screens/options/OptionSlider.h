#pragma once
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class NumPad;

// A number within bounds: by a slider, by buttons, by typing it, or by a pad, whichever there are.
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
  bool isSliderRectOnlyActive = false;  // the bar stays seen at 0
  FIELDS(pointKind, input, tmp_label, slider, minus, plus, min, max, numPad, step, isSliderRectOnlyActive)
  static void plain(Node& node);
  static OptionSlider& addPlainCount(Node& column, std::string name);  // of pieces: any number is easy to choose

  Event<int64_t> onValueChanged;  // also when code has moved the slider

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
  void press(int64_t value);  // by the finger, so it is told

  const SystemOption* option_ = nullptr;
  int64_t minValue_ = 0, maxValue_ = 100, curValue_ = -1;
  bool numpadCheckVoid_ = false;  // while somebody types, a number may be too small
  bool interactive_ = true;
};

}  // namespace Kelvo
