#pragma once
#include "engine/ui/DrawList.h"
#include "engine/ui/Pen.h"
#include "engine/view/gl/GlyphAtlas.h"
#include "engine/view/gl/ShapeBatch.h"

namespace engine {

// Draws the graphics of canvases.
class CanvasPainter : private Pen {
 public:
  // `viewProjection` transforms world positions to the clip space of an image with that size in pixels. Nodes on layers
  // that `camera` doesn't render are skipped.
  void paint(const DrawList& list, const DrawList::Part& part, const Matrix& viewProjection, const Vector2& pixels,
             const Camera* camera);
  ShapeBatch batch;

 private:
  using Point = std::array<float, 4>;
  struct Edge {
    float x, y, w;  // points on the visible side have a positive product
    float operator*(const Point& p) const { return x * p[0] + y * p[1] + w * p[3]; }
  };
  void shape(const Texture* texture, std::span<const Corner> corners) override;
  void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) override;
  void add(GLuint texture, std::span<const ShapeBatch::Corner> corners);
  void addEdges(const DrawList& list, int clip, const Matrix& viewProjection);
  Point place(const Vector2& at) const;
  void blend(GLenum behind);

  GlyphAtlas glyphs_;
  // Values for the graphic being drawn.
  Point right_, up_, origin_;
  Vector2 pixels_;
  bool upright_ = false;  // not rotated, so that letters can be aligned to whole pixels
  float unit_ = 1;        // pixels per unit of the graphic
  Colour colour_;
  uint8_t grey_ = 0, white_ = 0;
  std::vector<Edge> edges_;
  int clip_ = -1;
  std::vector<ShapeBatch::Corner> kept_, cut_;
};

}  // namespace engine
