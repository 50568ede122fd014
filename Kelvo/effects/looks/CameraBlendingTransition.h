#pragma once
#include "engine/assets/Texture.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class RawImage;
}

namespace Kelvo {

// Fades out the image of some cameras over the new view. It shows their last frame or, with `keepRenderingToRT`, what
// they are still rendering.
class CameraBlendingTransition : public Component {
 public:
  static void Show(const List<Live<Camera>>& cameras, float seconds, bool keepRenderingToRT);
  void onDestroy() override { restore(); }

 private:
  struct Redirected {
    Live<Camera> camera;
    float aspect;
  };
  Routine run(float seconds, bool keep);
  void restore();

  std::vector<Redirected> cameras_;
  Ref<Texture> picture_;
  Live<RawImage> image_;
};

}  // namespace Kelvo
