#pragma once
#include <optional>
#include <string_view>

#include "TovakCoreLib/base/Fields.h"

namespace TovakCoreLib {

// Red, green, blue and opacity, each 0 to 1; what shines may have more.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  FIELDS(r, g, b, a)

  friend bool operator==(const Colour&, const Colour&) = default;
  friend Colour operator*(const Colour& x, const Colour& y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  // On the way from one colour to the other.
  friend Colour mix(const Colour& x, const Colour& y, float t) {
    auto part = [t](float from, float to) { return from + (to - from) * t; };
    return {part(x.r, y.r), part(x.g, y.g), part(x.b, y.b), part(x.a, y.a)};
  }
};

// "#ff8800", "#ff880080" with its opacity, or a name such as "orange". Design data leaves the # out in places.
std::optional<Colour> parseColour(std::string_view text);

}  // namespace TovakCoreLib
