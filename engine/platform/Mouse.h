#pragma once
#include <utility>

#include "engine/platform/Input.h"

// Mouse wheel and buttons, which phones lack. The left button also acts as a finger.
namespace engine {

// They work like any other key: input().key(rightMouseButton).held
inline constexpr Key rightMouseButton{1000}, leftMouseButton{1001};

class Wheel {
 public:
  void turn(float notches) { turned_ += notches; }  // positive away from the player; takes effect in the next frame
  float notches() const { return notches_; }        // movement in this frame
  void nextFrame() { notches_ = std::exchange(turned_, 0.f); }

 private:
  float turned_ = 0, notches_ = 0;
};
inline Wheel wheel;

}  // namespace engine
