#include "Kelvo/battle/scene/ZoomGesture.h"

#include <algorithm>

#include "engine/ui/Joystick.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"

namespace Kelvo {

// Nodes without a Rect, such as NPCs, belong to the world. The joystick receives touches on a larger area, but only
// those on its pad are meant for it.
static bool isOnWorld(const Vector2& pos) {
  auto below = nodeAt(pos);
  auto stick = below ? below->get<Joystick>() : nullptr;
  return !below || !below->rect() || (stick && !stick->restsAt(pos));
}

float ZoomGesture::step() {
  std::vector<Touch> held;
  for (auto& touch : input().touches()) {
    if (touch.wentDown && fingers_ == Fingers::OnWorld) {
      std::erase(busy_, touch.finger);
      if (!isOnWorld(touch.pos)) busy_.push_back(touch.finger);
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
