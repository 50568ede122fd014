#pragma once
#include <utility>

#include "engine/platform/Input.h"

// Mouse wheel and right button. The left one plays a finger. Phones have none of it.
namespace engine {

// A key like others: input().key(rightMouseButton).held
inline constexpr Key rightMouseButton{1000};

class Wheel {
 public:
  void turn(float notches) { turned_ += notches; }  // away from the player; the next frame takes it up
  float notches() const { return notches_; }        // of this frame
  void nextFrame() { notches_ = std::exchange(turned_, 0.f); }

 private:
  float turned_ = 0, notches_ = 0;
};
inline Wheel wheel;

}  // namespace engine
