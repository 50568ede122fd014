#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/effects/looks/RendererEffectTarget.h"

namespace Kelvo {

// Changes how models look for a while: a flash when they are hit, a tint while a state lasts.
class RendererEffectManager : public Module<RendererEffectManager> {
 public:
  Ref<RendererEffect> load(const Text& name) const;

  Ref<RendererEffectTargetGroup> CreateGroup(Node& model) const;  // excludes particles
  Ref<RendererEffectTargetGroup> CreateGroup(const List<Live<Renderer>>& renderers) const;
  void play(const Ref<RendererEffectTargetGroup>& group, const Text& name, const Text& shaderKeyword = {});
  // Stops all effects if the name is empty.
  void stop(const Ref<RendererEffectTargetGroup>& group, const Text& name, const Text& shaderKeyword) const;
  static void setMaterialValue(Node& model, const Text& propName, float val);

  // Returns a copy of the mesh that contains each part twice, for materials drawn on top. The original is unchanged.
  Ref<Mesh> doubled(const Ref<Mesh>& mesh);

  Routine Init() override;
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { doubled_.clear(); }
  void onFrame() override;

 private:
  void AddToUpdateList(const Ref<RendererEffectTargetGroup>& group);
  List<Ref<RendererEffect>> effects_ = empty;
  List<Ref<RendererEffectTargetGroup>> updateList_ = empty;
  Dict<Ref<Mesh>, Ref<Mesh>> doubled_ = empty;
};

}  // namespace Kelvo
