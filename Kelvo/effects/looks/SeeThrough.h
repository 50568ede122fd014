#pragma once
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes a renderer transparent, and opaque again. Other renderers that share its materials aren't affected.
class SeeThrough {
 public:
  Text transparentShader = "Transparent/Diffuse";
  float alpha = 0.2f;
  FIELDS(transparentShader, alpha)

  void set(Renderer& renderer, bool on);

 private:
  List<Asset<Material>> backupMat_, alphaMat_;  // null until first used
};

}  // namespace Kelvo
