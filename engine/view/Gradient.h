#pragma once
#include "engine/view/Colour.h"

namespace engine {

// Colours from 0 to 1, through keys in the order of their places; the opacity has keys of its own. White without keys.
struct Gradient {
  struct ColourKey {
    float at = 0;
    Colour colour;  // its opacity doesn't count
    FIELDS(at, colour)
  };
  struct AlphaKey {
    float at = 0, alpha = 1;
    FIELDS(at, alpha)
  };
  List<ColourKey> colours = empty;
  List<AlphaKey> alphas = empty;
  FIELDS(colours, alphas)

  Colour at(float place) const;
};

}  // namespace engine
