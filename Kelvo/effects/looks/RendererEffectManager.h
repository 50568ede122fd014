#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/effects/looks/RendererEffectTarget.h"

namespace Kelvo {

// Changes how models look for a while: a flash when they are hit, a tint while a state lasts.
class RendererEffectManager : public Module<RendererEffectManager> {
 public:
  Ref<RendererEffect> load(const Text& name) const;

  Ref<RendererEffectTargetGroup> CreateGroup(Node& model) const;  // without its particles
  Ref<RendererEffectTargetGroup> CreateGroup(const List<Live<Renderer>>& renderers) const;
  void play(const Ref<RendererEffectTargetGroup>& group, const Text& name, const Text& shaderKeyword = {});
  // Without a name all of them.
  void stop(const Ref<RendererEffectTargetGroup>& group, const Text& name, const Text& shaderKeyword) const;
  static void setMaterialValue(Node& model, const Text& propName, float val);

  // The mesh with each of its parts a second time, for what lies over them. Others go on sharing the first one.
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
