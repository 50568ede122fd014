#pragma once
#include "engine/ui/DrawList.h"
#include "engine/ui/Pen.h"
#include "engine/view/gl/GlyphAtlas.h"
#include "engine/view/gl/ShapeBatch.h"

namespace engine {

// Paints what canvases show.
class CanvasPainter : private Pen {
 public:
  // `eye` leads from the world into a picture of that many pixels. What isn't seen by `camera` is left out.
  void paint(const DrawList& list, const DrawList::Part& part, const Matrix& eye, const Vector2& pixels,
             const Camera* camera);
  ShapeBatch batch;

 private:
  using Point = std::array<float, 4>;
  struct Edge {
    float x, y, w;  // the side of it on which something is seen has positive products
    float operator*(const Point& p) const { return x * p[0] + y * p[1] + w * p[3]; }
  };
  void shape(const Texture* texture, std::span<const Corner> corners) override;
  void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) override;
  void add(GLuint texture, std::span<const ShapeBatch::Corner> corners);
  void addEdges(const DrawList& list, int clip, const Matrix& eye);
  Point place(const Vector2& at) const;

  GlyphAtlas glyphs_;
  // Of the graphic at hand.
  Point right_, up_, origin_;
  Vector2 pixels_;
  bool upright_ = false;  // its letters can stand on whole pixels
  float unit_ = 1;        // pixels for one of its units
  Colour colour_;
  uint8_t grey_ = 0;
  std::vector<Edge> edges_;
  int clip_ = -1;
  std::vector<ShapeBatch::Corner> kept_, cut_;
};

}  // namespace engine
