#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A number pad with an upper limit. The first digit replaces a value that was set by code.
class NumPad : public Component {
 public:
  Live<Label> num;
  Live<Node> btnParents;  // parent of the digit buttons, which are named "0" to "9"
  Live<Button> Btn_Confirm, Btn_Cancel, Btn_Backspace, Btn_Max;
  FIELDS(num, btnParents, Btn_Confirm, Btn_Cancel, Btn_Backspace, Btn_Max)
  void plain(Node& node);

  // `changed` receives the value after each key, `confirmed` the final one.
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
