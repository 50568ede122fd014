#pragma once
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes what stands in front of the hero see-through, and solid again. Others that share its materials keep theirs.
class SeeThrough {
 public:
  Text transparentShader = "Transparent/Diffuse";
  float alpha = 0.2f;
  FIELDS(transparentShader, alpha)

  void set(Renderer& renderer, bool on);

 private:
  List<Asset<Material>> backupMat_, alphaMat_;  // absent until they are needed
};

}  // namespace Kelvo
