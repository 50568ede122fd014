#pragma once
#include "engine/view/Colour.h"

namespace engine {

// Colours from 0 to 1, defined by sorted keys. The opacity has its own keys. White if there are no keys.
struct Gradient {
  struct ColourKey {
    float at = 0;
    Colour colour;  // its alpha is ignored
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
