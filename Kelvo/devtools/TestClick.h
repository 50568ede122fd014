#pragma once
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// Counts taps in quick succession, which open features that only developers should find.
class TestClick {
 public:
  TestClick(int max, double limit) : max_(max), limit_(limit) {}
  // Returns true on the last required tap, after running the callback.
  bool click(const TovakCoreLib::Callback<>& callback = {}) {
    double now = TovakCoreLib::frameTime.sinceStart;
    count_ = now - last_ > limit_ ? 1 : count_ + 1;
    last_ = now;
    if (count_ < max_) return false;
    count_ = 0;
    if (callback) callback();
    return true;
  }
  void reset() { count_ = 0; }

 private:
  const int max_;
  const double limit_;
  int count_ = 0;
  double last_ = 0;
};

}  // namespace Kelvo
