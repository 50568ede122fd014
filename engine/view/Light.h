#pragma once
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"

namespace engine {

ENUM(LightKind, Directional, Point, Spot);

// Shines along its node's forward direction, or from its place.
class Light : public Component, public Listed<Light> {
 public:
  LightKind kind = LightKind::Directional;
  Colour colour;
  float intensity = 1;
  float range = 10;  // of those that have a place
  float angle = 30;  // of a spot, in degrees from side to side
  bool castsShadows = false;
  int32_t layers = -1;  // a bit for each layer that it lights
  FIELDS(kind, colour, intensity, range, angle, castsShadows, layers)
};

// Ambient light and fog of the whole scene.
struct Air {
  Colour ambient{0.2f, 0.2f, 0.2f, 1};  // light from everywhere
  bool fog = false;
  Colour fogColour{0.5f, 0.5f, 0.5f, 1};
  float fogStart = 0, fogEnd = 300;  // distances of the first and of the full fog
};
inline Air air;

}  // namespace engine
