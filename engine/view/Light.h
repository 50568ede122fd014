#pragma once
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"

namespace engine {

ENUM(LightKind, Directional, Point, Spot);

// Shines along the forward direction of its node, or from the node's position.
class Light : public Component, public Listed<Light> {
 public:
  LightKind kind = LightKind::Directional;
  Colour colour;
  float intensity = 1;
  float range = 10;  // reach of point and spot lights
  float angle = 30;  // full angle of a spot light, in degrees
  bool castsShadows = false;
  int32_t layers = -1;  // bit mask of the layers that it lights
  FIELDS(kind, colour, intensity, range, angle, castsShadows, layers)
};

// Ambient light and fog of the whole scene.
struct Environment {
  Colour ambient{0.2f, 0.2f, 0.2f, 1};  // light from everywhere
  bool fog = false;
  Colour fogColour{0.5f, 0.5f, 0.5f, 1};
  float fogStart = 0, fogEnd = 300;  // distances where fog begins, and where it hides everything
};
inline Environment environment;

}  // namespace engine
