#include "Kelvo/battle/scene/ZoomGesture.h"

namespace Kelvo {

float ZoomGesture::step() {
  std::vector<Touch> held;
  for (auto& touch : input().touches())
    if (touch.held) held.push_back(touch);
  ZoomGesture now;
  if (held.size() == 2) {
    now.first_ = held[0].finger;
    now.second_ = held[1].finger;
    now.spread_ = (held[0].pos - held[1].pos).magnitude();
  } else if (held.size() == 1 && (input().key(Key::Shift).held || (running() && second_ < 0))) {
    now.first_ = held[0].finger;
    now.spread_ = held[0].pos.magnitude();
  }
  bool goesOn = now.running() && now.first_ == first_ && now.second_ == second_;
  float closed = goesOn ? spread_ - now.spread_ : 0;
  *this = now;
  return closed;
}

}  // namespace Kelvo
