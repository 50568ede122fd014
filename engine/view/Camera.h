#pragma once
#include "engine/assets/Texture.h"
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "engine/view/Colour.h"
#include "engine/view/Matrix.h"
#include "TovakCoreLib/math/Ray.h"

namespace engine {

// What a camera fills its part of the screen with before it draws.
ENUM(Clear, Sky, Colour, Depth, Nothing);

// Renders the scene from the position of its node, along the node's forward direction.
//
// Viewport positions range from 0 to 1, and screen positions from 0 to the screen size, both from the lower left
// corner. Their z is the distance in front of the camera.
class Camera : public Component {
 public:
  bool orthographic = false;
  float fieldOfView = 60;  // vertical angle of a perspective camera, in degrees
  float halfHeight = 5;    // half of the height that an orthographic camera sees
  float minAspect = 0;     // on narrower screens, it sees more height instead of less width than at this aspect
  float nearPlane = 0.3f, farPlane = 1000;
  Box viewport{0, 0, 1, 1};      // part of the screen that it fills
  bool cropsFullScreen = false;  // shows the viewport's part of a full-screen image, instead of a complete image
  int32_t layers = -1;           // bit mask of the layers that it renders
  float order = 0;               // cameras with a higher order draw over those with a lower one
  Clear clear = Clear::Sky;
  Colour background{0, 0, 0, 1};
  Ref<Texture> target;    // texture to draw into instead of the screen
  float fixedAspect = 0;  // width / height of the image; 0 uses that of the area it fills
  FIELDS(orthographic, fieldOfView, halfHeight, nearPlane, farPlane, viewport, cropsFullScreen, layers, order, clear,
         background, minAspect)

  static Live<Camera> main();             // first active camera on a node named "Main Camera"
  static std::vector<Camera*> drawing();  // active cameras in drawing order

  float aspect() const;
  bool sees(const Node& node) const { return layers >> (node.layer & 31) & 1; }
  bool sees(const Vector3& centre, float radius) const;  // whether a part of the sphere may be visible

  Vector3 worldToViewport(const Vector3& point) const;
  Vector3 viewportToWorld(const Vector3& point) const;
  Vector3 worldToScreen(const Vector3& point) const;
  Vector3 screenToWorld(const Vector3& point) const;
  Ray screenRay(const Vector2& point) const;  // starts at the near plane
  Matrix matrix() const;                      // transforms world positions to clip space

  void onEnable() override;
  void onDisable() override;

 private:
  Vector2 pixels() const;                    // size of the screen or the target texture
  Box shown() const;                         // part of its image that fills the viewport
  Vector2 halfSize(float distance) const;    // half of the visible size at a distance
  Vector3 toViewport(Vector3 screen) const;  // keeps z
};

}  // namespace engine
