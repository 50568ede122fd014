#pragma once
#include "engine/assets/Texture.h"
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "engine/view/Colour.h"
#include "engine/view/Matrix.h"
#include "TovakCoreLib/math/Ray.h"

namespace engine {

// Background with which a camera fills its part of the screen before it draws.
ENUM(Clear, Sky, Colour, Depth, Nothing);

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
  bool cuts = false;         // shows there that part of a picture of the whole screen, not a whole one of its own
  int32_t layers = -1;       // a bit for each layer that it sees
  float order = 0;           // the higher one draws over the lower
  Clear clear = Clear::Sky;
  Colour background{0, 0, 0, 1};
  Ref<Texture> target;    // drawn into in place of the screen
  float fixedAspect = 0;  // width by height of the picture, whatever it fills; 0 for none
  FIELDS(orthographic, fieldOfView, halfHeight, nearPlane, farPlane, viewport, cuts, layers, order, clear, background)

  static Live<Camera> main();             // the first active one of a node named "Main Camera"
  static std::vector<Camera*> drawing();  // the active ones in their order

  float aspect() const;
  bool sees(const Node& node) const { return layers >> (node.layer & 31) & 1; }
  bool sees(const Vector3& centre, float radius) const;  // whether a part of that ball can be in the picture

  Vector3 worldToViewport(const Vector3& point) const;
  Vector3 viewportToWorld(const Vector3& point) const;
  Vector3 worldToScreen(const Vector3& point) const;
  Vector3 screenToWorld(const Vector3& point) const;
  Ray screenRay(const Vector2& point) const;  // from the near plane on
  Matrix matrix() const;                      // from the world to the viewport, as graphics cards want it

  void onEnable() override;
  void onDisable() override;

 private:
  Vector2 pixels() const;                    // of the whole picture that it fills a part of
  Box shown() const;                         // the part of its picture that fills the viewport
  Vector2 halfSize(float distance) const;    // of what it sees there
  Vector3 toViewport(Vector3 screen) const;  // z stays
};

}  // namespace engine
