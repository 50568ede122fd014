#pragma once
#include "engine/assets/Texture.h"
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "TovakCoreLib/math/Ray.h"

namespace engine {

// Sees the scene from its node, along the node's forward direction.
//
// Viewport places go from 0 to 1, screen places from 0 to the screen's size, both from the lower left corner; their z
// is the distance in front of the camera.
class Camera : public Component {
 public:
  bool orthographic = false;
  float fieldOfView = 60;  // of a perspective one, in degrees from top to bottom
  float halfHeight = 5;    // that an orthographic one sees
  float nearPlane = 0.3f, farPlane = 1000;
  Box viewport{0, 0, 1, 1};  // the part of the screen that it fills
  int32_t layers = -1;       // a bit for each layer that it sees
  float order = 0;           // the higher one draws over the lower
  Ref<Texture> target;       // drawn into in place of the screen
  FIELDS(orthographic, fieldOfView, halfHeight, nearPlane, farPlane, viewport, layers, order)

  static Live<Camera> main();  // the first active one of a node named "Main Camera"

  Vector3 worldToViewport(const Vector3& point) const;
  Vector3 viewportToWorld(const Vector3& point) const;
  Vector3 worldToScreen(const Vector3& point) const;
  Vector3 screenToWorld(const Vector3& point) const;
  Ray screenRay(const Vector2& point) const;
};

}  // namespace engine
