/*
 * Swaps a renderer's materials for faded copies and back; both lists are built on the first call,
 * so an instance serves one renderer.
 */
#include "Kelvo/effects/looks/SeeThrough.h"

#include "Kelvo/core/Helper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SeeThrough)

void SeeThrough::set(Renderer& renderer, bool on) {
  if (backupMat_.isAbsent()) {
    backupMat_ = renderer.materials;
    alphaMat_ = empty;
    for (auto& solid : backupMat_) {
      // Null slots are kept so that both lists share their indices.
      if (!solid) {
        alphaMat_.add(nullptr);
        continue;
      }
      auto clear = solid->copy();
      Helper::SetAlpha(*clear, alpha);
      clear->shader = transparentShader;
      alphaMat_.add(clear);
    }
  }
  renderer.materials = on ? alphaMat_ : backupMat_;
}

}  // namespace Kelvo
