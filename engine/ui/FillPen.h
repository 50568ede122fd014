#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Pen.h"

namespace engine {

// Forwards only the visible part of everything drawn with it, for an image that is partly filled.
class FillPen : public Pen {
 public:
  // Clips a polygon to one side of a line.
  struct Cut {
    Vector2 point, inwards;
    std::vector<Corner> of(std::span<const Corner> corners) const;
  };
  FillPen(Pen& pen, FillKind kind, float fill, const Box& whole);
  void shape(const Texture* texture, std::span<const Corner> corners) override;
  void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) override;

 private:
  Pen& pen_;
  std::vector<std::vector<Cut>> parts_;  // visible areas, each enclosed by its cuts
};

}  // namespace engine
