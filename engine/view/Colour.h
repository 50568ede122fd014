#pragma once
#include "engine/Base.h"

namespace engine {

inline float mix(float a, float b, float t) { return a + (b - a) * t; }

// Red, green, blue and opacity, each 0 to 1; what shines may have more.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  FIELDS(r, g, b, a)

  friend bool operator==(const Colour&, const Colour&) = default;
  friend Colour operator*(const Colour& x, const Colour& y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  // On the way from one colour to the other.
  friend Colour mix(const Colour& x, const Colour& y, float t) {
    return {mix(x.r, y.r, t), mix(x.g, y.g, t), mix(x.b, y.b, t), mix(x.a, y.a, t)};
  }
};

}  // namespace engine
