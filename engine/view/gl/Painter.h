#pragma once
#include "engine/view/gl/CanvasPainter.h"
#include "engine/view/gl/FlatPainter.h"

namespace engine {

// Paints the open scenes: what each camera sees, and the canvases over all that.
class Painter {
 public:
  void paint();               // a picture of the size of `screen`
  Ref<Texture> read() const;  // the one that was painted last
  void copyTo(GLuint frame) const { screen_->copyTo(frame); }

 private:
  // Transparent things, sprites and canvases, which a camera sees after the solid ones, from behind.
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
  std::vector<CanvasList> lists_;  // of this frame
  std::unique_ptr<Surface> screen_;
};

}  // namespace engine
