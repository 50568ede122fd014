#pragma once
#include "engine/platform/Mouse.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// State of mouse and keyboard in the current frame, for the cameras of the workbenches.
struct DesktopInput {
  Vector2 mouse;            // position in pixels; y points up
  float wheel = 0;          // notches; positive is forward
  ButtonState left, right;  // mouse buttons
  ButtonState plus, minus, home;
  Vector2 arrows;  // -1 to 1

  static DesktopInput now() {
    auto& input = engine::input();
    auto axis = [&](Key low, Key lowLetter, Key high, Key highLetter) {
      auto held = [&](Key key, Key letter) { return input.key(key).held || input.key(letter).held; };
      return float(held(high, highLetter)) - float(held(low, lowLetter));
    };
    auto& pointer = input.pointer();
    return {.mouse = pointer.pos,
            .wheel = engine::wheel.notches(),
            .left = pointer,
            .right = input.key(rightMouseButton),
            .plus = input.key(Key::KeypadPlus),
            .minus = input.key(Key::KeypadMinus),
            .home = input.key(Key::C),
            .arrows = {axis(Key::Left, Key::A, Key::Right, Key::D), axis(Key::Down, Key::S, Key::Up, Key::W)}};
  }
};

}  // namespace Kelvo
