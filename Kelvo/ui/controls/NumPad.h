#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keys for a number up to a maximum. The first digit replaces a number that code has set.
class NumPad : public Component {
 public:
  Live<Label> num;
  Live<Node> btnParents;  // of the buttons that are named by their digits
  Live<Button> Btn_Confirm, Btn_Cancel, Btn_Backspace, Btn_Max;
  FIELDS(num, btnParents, Btn_Confirm, Btn_Cancel, Btn_Backspace, Btn_Max)
  static void plain(Node& node);

  // `changed` gets each number on the way, `confirmed` the last one.
  template <class X, class F, class G>
  void Show(X& owner, F changed, G confirmed, int64_t defval, int64_t maxVal) {
    onChanged_.clear();
    onChanged_.add(owner, changed);
    onConfirmed_.clear();
    onConfirmed_.add(owner, confirmed);
    open(defval, maxVal);
  }
  void SetValue(int64_t value);
  int64_t value() const { return num_; }

  void onWake() override;

 private:
  void open(int64_t defval, int64_t maxVal);
  void change(int64_t value);
  void onDigit(Node& button);
  void close() { node().setActive(false); }
  void Refresh();

  Event<int64_t> onChanged_, onConfirmed_;
  bool first_ = true;
  int64_t num_ = 0, maxVal_ = 0;
};

}  // namespace Kelvo
