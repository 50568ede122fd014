/*
 * Adjusts materials and rotations anew in each frame: one component scrolls a texture offset, the
 * other overwrites the locked angles of a world rotation.
 */
#include "Kelvo/ui/parts/AnimatedUVs.h"

#include "engine/view/Renderer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AnimatedUVs, LockRotateElem)

void AnimatedUVs::onLateFrame() {
  uvOffset -= uvAnimationRate * (speed * frameTime.delta);
  // Jumps to exactly 1 and drops the overshoot: 0.25 minus 0.5 becomes 1, not 0.75.
  if (wrap && uvOffset.x < 0) uvOffset.x = 1;
  if (wrap && uvOffset.y < 0) uvOffset.y = 1;
  auto renderer = node().get<Renderer>();
  auto material = renderer && renderer->enabled() ? renderer->ownMaterials().get(materialIndex) : nullptr;
  if (!material) return;
  // The picture is read, changed and written back, so that its other settings survive.
  auto picture = material->get<Material::Picture>(textureName);
  picture.offset = uvOffset;
  material->set(textureName, picture);
}

void LockRotateElem::onFrame() {
  auto now = node().worldRot().eulerAngles();
  node().setWorldRot(Quaternion::Euler(lockX ? angles.x : now.x, lockY ? angles.y : now.y, lockZ ? angles.z : now.z));
}

}  // namespace Kelvo
