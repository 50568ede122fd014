#include "Kelvo/battle/scene/ZoomGesture.h"

#include <algorithm>

#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"

namespace Kelvo {

float ZoomGesture::step() {
  std::vector<Touch> held;
  for (auto& touch : input().touches()) {
    if (touch.wentDown && fingers_ == Fingers::OnWorld) {
      std::erase(busy_, touch.finger);
      auto below = nodeAt(touch.pos);
      if (below && below->rect()) busy_.push_back(touch.finger);  // people of the world have none
    }
    if (touch.held && std::ranges::find(busy_, touch.finger) == busy_.end()) held.push_back(touch);
  }
  ZoomGesture now(fingers_);
  now.busy_ = busy_;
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
