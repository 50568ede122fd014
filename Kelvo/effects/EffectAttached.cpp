/*
 * Lets an effect's particles come from the surface of the model that holds it, by filling in the
 * mesh of emitters that have none.
 */
#include "Kelvo/effects/EffectAttached.h"

#include "engine/play/Particles.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EffectAttachedMesh, EffectAttachedSkinnedMesh)

void EffectAttachedMesh::DoApply(Live<MeshRenderer> meshRenderer, Particles& particles) {
  if (particles.shape == ParticleShape::Mesh && !particles.shapeMesh) particles.shapeMesh = meshRenderer;
}

void EffectAttachedSkinnedMesh::DoApply(Live<SkinnedMeshRenderer> meshRenderer, Particles& particles) {
  if (particles.shape == ParticleShape::SkinnedMesh && !particles.shapeMesh) particles.shapeMesh = meshRenderer;
}

void attachParticles(Node& effect, Live<Node> model) {
  if (!model || effect.getBelow<EffectAttachedAffect>(true).empty()) return;
  auto chosen = model->getBelow<EffectAttachedSkinnedMesh>(true);
  auto skins = model->getBelow<SkinnedMeshRenderer>(true);
  for (auto& particles : effect.getBelow<Particles>(true)) {
    auto& mesh = particles->shapeMesh;
    // A mesh inside the effect is its own and stays. One outside would keep a reused effect on its
    // old holder, since DoApply() skips emitters that already have a mesh.
    if (mesh && !mesh->node().isBelow(effect)) mesh = nullptr;  // set by the previous holder
    // A part marked in the model takes precedence over its first skin.
    if (!chosen.empty())
      chosen.front()->Apply(*particles);
    else if (!skins.empty())
      EffectAttachedSkinnedMesh::DoApply(skins.front(), *particles);
  }
}

}  // namespace Kelvo
