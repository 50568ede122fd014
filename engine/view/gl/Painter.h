#pragma once
#include "engine/view/gl/CanvasPainter.h"

namespace engine {

// Paints the open scenes: what each camera sees, and the canvases over all that.
class Painter {
 public:
  void paint();  // a picture of the size of `screen`
  const Surface& picture() const { return *screen_; }

 private:
  CanvasPainter canvases_;
  std::unique_ptr<Surface> screen_;
};

}  // namespace engine
