#pragma once
#include <optional>
#include <string_view>

#include "TovakCoreLib/base/Fields.h"

namespace TovakCoreLib {

// Red, green, blue and opacity, each from 0 to 1. Colours that glow may exceed 1.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  FIELDS(r, g, b, a)

  friend bool operator==(const Colour&, const Colour&) = default;
  friend Colour operator*(const Colour& x, const Colour& y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  // Interpolates between two colours, from x at 0 to y at 1.
  friend Colour mix(const Colour& x, const Colour& y, float t) {
    auto part = [t](float from, float to) { return from + (to - from) * t; };
    return {part(x.r, y.r), part(x.g, y.g), part(x.b, y.b), part(x.a, y.a)};
  }
};

// Parses "#ff8800", "#ff880080" with an opacity, or a name such as "orange". The # is optional, since some design data
// omits it.
std::optional<Colour> parseColour(std::string_view text);

}  // namespace TovakCoreLib
