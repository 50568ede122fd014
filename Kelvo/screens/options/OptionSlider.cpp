/*
 * Keeps one whole number in step with a slider, buttons, a text field and a number pad. Input from
 * these controls ends in curValue_: setValue() limits the number and moves the slider, whose
 * handler OnSliderChanged() tells the listeners, and DoInvalidate() writes the number back to the
 * controls. init() binds the widget to an option by listening to its own onValueChanged. Controls
 * may be missing, so most steps check for null.
 */
#include "Kelvo/screens/options/OptionSlider.h"

#include <cmath>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/text/WithComma.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(OptionSlider)

void OptionSlider::plain(Node& node) {
  node.get<OptionSlider>()->pointKind = PointKind::percent;
  auto& bar = addPlain<Slider>(node, node.name);
  node.get<OptionSlider>()->slider = bar;
  auto& value = PlainParts::addText(bar.node(), "value", look.normal, TextSide::Right);
  value.rect().fill({look.gap, 0});
  node.get<OptionSlider>()->tmp_label = value;
  skipPlainFields(node, {"input", "minus", "plus", "min", "max", "numPad"});
}

OptionSlider& OptionSlider::addPlainCount(Node& column, std::string name) {
  auto& count = addPlain<OptionSlider>(column, std::move(name));
  count.pointKind = PointKind::piece;
  count.step = 1;
  destroyNow(count.tmp_label->node());  // the input field shows the number instead
  auto& line = PlainParts::addPart(count.node(), "line", {}, {look.column, look.line});
  auto& row = line.add<LineLayout>();
  row.setAxis(Axis::Horizontal);
  row.setSpacing(look.gap);
  constexpr Vector2 square{look.line, look.line};
  count.minus = PlainParts::addTextButton(line, "minus", {}, square, "−");
  auto& bar = count.slider->node();
  // plain() has already made the bar. It moves into the row after "minus" and before "plus" is
  // added, which puts it between the two buttons.
  bar.setParent(&line, false);
  for (auto& words : bar.getBelow<PlainLabel>(true)) {
    words->setWraps(false);
    words->node().add<PlainLine>();  // shrinks the text if the bar is short
  }
  auto& size = bar.add<LayoutSize>();
  size.setPreferred({0, look.line});
  size.setFlexible({1, 0});
  count.plus = PlainParts::addTextButton(line, "plus", {}, square, "+");
  count.input = addPlain<TextInput>(line, "number");
  Rect::of(count.input->node()).setSize({2 * look.line, look.line});
  destroyNow(*count.input->hint);
  return count;
}

void OptionSlider::onWake() {
  if (input) {
    input->wholeNumber = true;
    input->onEnd.add(*this, [](OptionSlider& self, const Text& text) {
      int64_t typed;
      if (tryParse(text, typed))
        self.setValue(typed);
      else
        self.DoInvalidate();  // shows the current number again
    });
  }
  if (slider) slider->onChanged.add(*this, &OptionSlider::OnSliderChanged);
  GUIHelper::AddButtonHandler(minus, *this,
                              [](OptionSlider& self) { self.changeByPlayer(self.curValue_ - self.step); });
  GUIHelper::AddButtonHandler(plus, *this, [](OptionSlider& self) { self.changeByPlayer(self.curValue_ + self.step); });
  GUIHelper::AddButtonHandler(min, *this, [](OptionSlider& self) { self.changeByPlayer(self.minValue_); });
  GUIHelper::AddButtonHandler(max, *this, [](OptionSlider& self) { self.changeByPlayer(self.maxValue_); });
  if (numPad) numPad->Show(*this, &OptionSlider::OnNumPadChanged, [](OptionSlider&, int64_t) {}, 1, maxValue_);
}

// The number is loaded before the handler is added, so a first init() doesn't write it back to the
// option. Clearing the event keeps a second init() from storing a change twice, but it also drops
// other listeners, which must therefore be added after this call.
void OptionSlider::init(const SystemOption& option) {
  option_ = &option;
  setRange(0, 100);
  setValue(option.get());
  onValueChanged.clear();
  onValueChanged.add(*this, [](OptionSlider& self, int64_t value) { self.option_->set(toInt(value)); });
}

void OptionSlider::setRange(int64_t minValue, int64_t maxValue) {
  minValue_ = minValue;
  maxValue_ = maxValue;
  if (slider) slider->setRange(float(minValue), float(maxValue));
  // Applies the new limits to the current number: 50 becomes 20 when the range changes to 10 to
  // 20. The slider gets its range first, so that it can take the result.
  setValue(curValue_);
  if (numPad) numPad->Show(*this, &OptionSlider::OnNumPadChanged, [](OptionSlider&, int64_t) {}, curValue_, maxValue_);
}

// The slider moves before the value is stored, so that OnSliderChanged() raises onValueChanged.
void OptionSlider::setValue(int64_t value) {
  int64_t result = maxValue_;
  // An empty range gives the maximum: 7 to 7 turns 3 into 7. After input from the number pad the
  // lower limit is skipped for one call, so that with a minimum of 10 the player can type 1 on the
  // way to 15. The upper limit still holds.
  if (minValue_ < maxValue_) {
    if (!numpadCheckVoid_) value = std::max(value, minValue_);
    result = std::min(value, maxValue_);
  }
  if (slider && isSliderRectOnlyActive)
    slider->setValue(float(result));
  else
    GUIHelper::setValue(slider, float(result));
  // Replaces what OnSliderChanged() may have stored from a float, which can't hold every whole
  // number above 16,777,216.
  curValue_ = result;
  numpadCheckVoid_ = false;
  Invalidate();
}

void OptionSlider::OnSliderChanged(float value) {
  auto nearest = int64_t(std::nearbyint(value));
  // Moves within the same whole number raise nothing: 41.6 and 42.4 both give 42.
  if (nearest == curValue_) return;
  curValue_ = nearest;
  DoInvalidate();
  onValueChanged.raise(curValue_);
}

void OptionSlider::OnNumPadChanged(int64_t value) {
  numpadCheckVoid_ = true;
  changeByPlayer(value);
}

// Raises the event itself, which also covers a widget without a slider and a press that the limits
// leave without effect.
void OptionSlider::changeByPlayer(int64_t value) {
  setValue(value);
  DoInvalidate();
  onValueChanged.raise(curValue_);
}

void OptionSlider::DoInvalidate() {
  if (numPad) numPad->SetValue(curValue_);
  if (input && input->isEditing()) return;  // the text is applied when editing ends
  if (input) return input->setText(std::to_string(curValue_));
  if (!tmp_label || pointKind == PointKind::donotupdatelabel) return;
  // A percentage of 40 becomes "40" with a half-size "%". The other kinds that get here, piece and
  // none, share the localized unit.
  auto unit = pointKind == PointKind::percent ? Text("%")
                                              : LocalStringMgr::getString("ItemCraftWindow", "countslider.txt_count");
  tmp_label->setText(WithComma::Convert(curValue_) + "<size=50%>" + unit.str());
}

void OptionSlider::SetInteractive(bool on) {
  interactive_ = on;
  GUIHelper::SetInteractable(input, on);
  GUIHelper::SetInteractable(slider, on);
  for (auto& button : {minus, plus, min, max})
    if (button) GUIHelper::SetInteractable(button, on);
}

}  // namespace Kelvo
