#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class Renderer;
}

namespace Kelvo {

// The renderers of one model, on which such effects play.
class RendererEffectTargetGroup : public Object {
 public:
  virtual void Destroy() = 0;  // ends them all, and gives the renderers back their materials
};

// Changes how models look for a while: a flash when they are hit, a tint while a state lasts.
class RendererEffectManager : public Module<RendererEffectManager> {
 public:
  virtual Ref<RendererEffectTargetGroup> CreateGroup(const List<Live<Renderer>>& renderers) = 0;
  virtual void play(const Ref<RendererEffectTargetGroup>& group, const Text& name, const Text& shaderKeyword) = 0;
  // Without a name all of them.
  virtual void stop(const Ref<RendererEffectTargetGroup>& group, const Text& name, const Text& shaderKeyword) = 0;
};

}  // namespace Kelvo
