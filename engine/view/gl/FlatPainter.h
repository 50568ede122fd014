#pragma once
#include "engine/view/Camera.h"
#include "engine/view/gl/MeshPainter.h"
#include "engine/view/gl/ShapeBatch.h"

namespace engine {

// Paints what in the world has no body: sprites, bands and particles, and the shadows underfoot.
class FlatPainter {
 public:
  explicit FlatPainter(ShapeBatch& batch) : batch_(batch) {}
  void look(const Camera& camera, const Matrix& eye);
  void paint(const Renderer& renderer, const MaterialLook& look);
  void shadow(const Bounds& body);
  void sky(const Camera& camera);

 private:
  struct Corner {
    Vector3 pos;
    float u, v;  // from the upper left
    Colour colour;
  };
  struct BandPoint {
    Vector3 pos;
    float width;
    Colour colour;
  };
  void add(const Texture* texture, const MaterialLook& look, std::span<const Corner> corners);
  void band(std::span<const BandPoint> points, const MaterialLook& look);

  ShapeBatch& batch_;
  Matrix eye_{};
  Vector3 pos_, right_, up_;  // of the camera
};

}  // namespace engine
