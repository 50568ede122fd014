#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Marks an effect whose particles are emitted from the body of its holder.
class EffectAttachedAffect : public Component {};

// The part of a model that emits these particles. Particles with a mesh of their own keep it.
class EffectAttachedRenderer : public Component {
 public:
  virtual void Apply(Particles& particles) const = 0;
};

class EffectAttachedMesh : public EffectAttachedRenderer {
 public:
  Live<MeshRenderer> meshRenderer;
  FIELDS(meshRenderer)
  void Apply(Particles& particles) const override { DoApply(meshRenderer, particles); }
  static void DoApply(Live<MeshRenderer> meshRenderer, Particles& particles);
};

class EffectAttachedSkinnedMesh : public EffectAttachedRenderer {
 public:
  Live<SkinnedMeshRenderer> meshRenderer;
  FIELDS(meshRenderer)
  void Apply(Particles& particles) const override { DoApply(meshRenderer, particles); }
  static void DoApply(Live<SkinnedMeshRenderer> meshRenderer, Particles& particles);
};

void attachParticles(Node& effect, Live<Node> model);

}  // namespace Kelvo
