#pragma once
#include "engine/ui/Canvas.h"

namespace engine {

// A band of light that sweeps across the Image of the same node, again and again.
class LightSweep : public Graphic {
 public:
  float width = 0.5f;       // of the band, as a fraction of the image
  float softness = 1;       // fraction of the band that fades towards its edges
  float brightness = 0.2f;  // light of the whole band, from 0 to 1
  float gloss = 1;          // strength of the narrow glint in its middle, from 0 to 1
  FIELDS(base<Graphic>(this), width, softness, brightness, gloss)

  void restart() { start_ = frameTime.sinceStart; }

  void onWake() override;
  void onEnable() override { restart(); }
  bool hit(const Vector2&, const Camera*) const override { return false; }
  void draw(Pen& pen) override;

 private:
  double start_ = 0;
};

}  // namespace engine
