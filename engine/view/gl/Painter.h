#pragma once
#include <deque>

#include "engine/view/gl/CanvasPainter.h"
#include "engine/view/gl/EffectPainter.h"
#include "engine/view/gl/FlatPainter.h"

namespace engine {

// Draws the open scenes: the view of each camera, and the overlay canvases in front of it.
class Painter {
 public:
  void paint();               // draws an image of the size of `screen`
  Ref<Texture> read() const;  // the last image; null if there is none
  void copyTo(GLuint frame) const { screen_->copyTo(frame); }

 private:
  // Transparent mesh, sprite or canvas. A camera draws these after the opaque meshes, from back to front.
  struct Layered;
  struct CanvasList {
    Canvas* root;
    DrawList list;
  };
  void paint(Camera& camera);
  void paint(const Renderer& renderer, int material, const MaterialLook& look);
  void gather(const Camera& camera, std::vector<Layered>& layered);
  void use(bool depth, bool adds);

  CanvasPainter canvases_;
  MeshPainter meshes_;
  FlatPainter flat_{canvases_.batch};
  std::unique_ptr<EffectPainter> effects_;  // null until a camera has an effect
  std::deque<CanvasList> lists_;            // of this frame
  std::unique_ptr<Surface> screen_;
};

}  // namespace engine
