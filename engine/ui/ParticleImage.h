#pragma once
#include "engine/ui/Canvas.h"

namespace engine {

// Draws the particles of its node on a canvas, with sizes, speeds and gravity in units of the canvas.
class ParticleImage : public Graphic {
 public:
  bool hit(const Vector2&, const Camera*) const override { return false; }
  void draw(Pen& pen) override;
};

}  // namespace engine
