/*
 * Lets the player enter a whole number by keys and keeps it from exceeding a maximum. Show()
 * connects the listeners and calls open(); after that the digit, backspace and MAX keys all go
 * through change(), which limits the value, displays it and then notifies. The flag first_ marks a
 * value that came from code, which the next digit replaces instead of extending.
 */
#include "Kelvo/ui/controls/NumPad.h"

#include <algorithm>

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NumPad)

void NumPad::plain(Node& node) {
  num = addPlain<Label>(node, "num");
  auto& digits = create("Digits", &node);
  digits.add<Rect>().setSize({look.column, 4 * look.line + 3 * look.gap});
  auto& layout = digits.add<GridLayout>();
  // Three columns share the width that two gaps leave; the height above is that of four rows and
  // three gaps.
  layout.setCell({(look.column - 2 * look.gap) / 3, look.line});
  layout.setSpacing({look.gap, look.gap});
  layout.setLines(GridLines::Columns, 3);
  layout.setAlign({0.5f, 0.5f});
  for (const char* digit : {"1", "2", "3", "4", "5", "6", "7", "8", "9"}) addPlain<Button>(digits, digit);
  btnParents = digits;
  // The order of creation matters for the grid: backspace, 0 and MAX come after the nine digits
  // and form the fourth row.
  Btn_Backspace = addPlain<Button>(digits, "Btn_Backspace");
  addPlain<Button>(digits, "0");
  Btn_Max = addPlain<Button>(digits, "Btn_Max");
  Btn_Confirm = addPlain<Button>(node, "Btn_Confirm");
  Btn_Cancel = addPlain<Button>(node, "Btn_Cancel");
  // The caption has two lines.
  for (auto& words : Btn_Max->node().getBelow<PlainLabel>(true)) words->setSize(look.small);
}

void NumPad::onWake() {
  if (btnParents)
    for (auto& button : btnParents->getBelow<Button>(true))
      GUIHelper::AddButtonHandler2(button, *this, &NumPad::onDigit);
  auto add = [this](Live<Button> button, auto action) {
    if (button) GUIHelper::AddButtonHandler(button, *this, action);
  };
  add(Btn_Confirm, [](NumPad& self) {
    self.onConfirmed_.raise(self.num_);
    self.close();
  });
  add(Btn_Cancel, &NumPad::close);
  // Integer division drops the last digit: 37 becomes 3, and 3 becomes 0.
  add(Btn_Backspace, [](NumPad& self) { self.change(self.num_ / 10); });
  add(Btn_Max, [](NumPad& self) { self.change(self.maxVal_); });
}

void NumPad::open(int64_t defval, int64_t maxVal) {
  num_ = defval;
  maxVal_ = maxVal;
  first_ = true;
  if (auto labels = Btn_Max ? Btn_Max->node().getBelow<PlainLabel>(true) : std::vector<Live<PlainLabel>>();
      !labels.empty()) {
    labels.front()->setText(format("MAX\n({0})", maxVal));
    if (auto local = labels.front()->node().get<LabelLocalFormat>()) local->textSetByCode = true;
  }
  // Limits the default value to the maximum as well, without notifying the listener.
  Refresh();
  node().setActive(true);
}

void NumPad::onDigit(Node& button) {
  for (auto& other : {Btn_Max, Btn_Backspace})  // both may be children of btnParents
    if (other && button.isBelow(other->node())) return;
  // Backspace leaves first_ alone, so 25, backspace, 7 gives 7 and not 27.
  if (std::exchange(first_, false)) num_ = 0;
  int digit = button.name.size() == 1 ? button.name[0] - '0' : -1;
  if (digit < 0 || digit > 9) return change(num_);
  // Comparing before multiplying avoids an overflow near the largest int64_t. With a maximum of
  // 100 and digit 5 the bound is 95 / 10 = 9: 9 becomes 95, but 37 jumps to 100.
  change(num_ > (maxVal_ - digit) / 10 ? maxVal_ : num_ * 10 + digit);
}

void NumPad::change(int64_t value) {
  num_ = value;
  // Refresh() must come before the event, since it may lower num_ and listeners should get the
  // limited value.
  Refresh();
  onChanged_.raise(num_);
}

void NumPad::SetValue(int64_t value) {
  // Returning here also keeps first_ unset, so the player can go on typing after such a call.
  if (value == num_) return;  // a listener may set the value that it was just notified of
  first_ = true;
  num_ = value;
  Refresh();
}

void NumPad::Refresh() {
  // This also catches a single digit above a tiny maximum: with a maximum of 3, onDigit() passes
  // on 5 and 3 remains.
  num_ = std::min(num_, maxVal_);
  GUIHelper::setLong(num, num_);
}

}  // namespace Kelvo
