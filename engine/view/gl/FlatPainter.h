#pragma once
#include "engine/view/Camera.h"
#include "engine/view/gl/MeshPainter.h"
#include "engine/view/gl/ShapeBatch.h"

namespace engine {

class LineRenderer;
class ParticleRenderer;
class SpriteRenderer;
class TrailRenderer;

// Draws everything flat in the world: sprites, bands, particles, the sky, and the shadows under units.
class FlatPainter {
 public:
  explicit FlatPainter(ShapeBatch& batch) : batch_(batch) {}
  void setCamera(const Camera& camera, const Matrix& viewProjection);
  void paint(const Renderer& renderer, const MaterialLook& look);
  void shadow(const Bounds& body);
  void sky(const Camera& camera);

 private:
  struct Corner {
    Vector3 pos;
    float u, v;  // texture coordinates from the upper left corner
    Colour colour;
  };
  struct BandPoint {
    Vector3 pos;
    float width;
    Colour colour;
  };
  void paint(const SpriteRenderer& renderer, const MaterialLook& look);
  void paint(const ParticleRenderer& renderer, const MaterialLook& look);
  static std::vector<BandPoint> pointsOf(const LineRenderer& line);
  static std::vector<BandPoint> pointsOf(const TrailRenderer& trail);
  static std::vector<Corner> clipped(std::span<const Corner> corners, const Colour& box);
  void add(const Texture* texture, const MaterialLook& look, std::span<const Corner> corners);
  void band(std::span<const BandPoint> points, const MaterialLook& look);

  ShapeBatch& batch_;
  Matrix viewProjection_{};
  Vector3 pos_, right_, up_;  // position and axes of the camera
};

}  // namespace engine
