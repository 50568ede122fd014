#pragma once
#include <optional>
#include <vector>

#include "engine/view/Renderer.h"
#include "Kelvo/effects/looks/RendererEffect.h"

namespace Kelvo {

// The effects that play on one renderer. All of them run, and one shows.
//
// Whatever they have changed is as it was when they end, or as others have set it meanwhile.
class RendererEffectTarget {
 public:
  explicit RendererEffectTarget(Renderer& renderer) : renderer_(renderer) {}

  void Play(const Ref<RendererEffect>& eff, const Text& shaderKeyword);  // one that plays begins anew
  void stop(const Text& name, const Text& shaderKeyword);                // at the next step; without a name all
  bool Update(float seconds);                                            // false when nothing plays any more
  void Destroy();
  bool IsRendererValid() const { return bool(renderer_); }

 private:
  struct Playing : Object {
    Ref<RendererEffect> eff;
    float elapsed = 0;
    bool stop = false;
    List<Ref<Material>> copies = empty;  // of its material, from the pool
  };
  struct Changed {
    Ref<Material> material;
    Text name;
    std::optional<Material::Value> before;
    Material::Value shown;
  };

  List<Ref<Material>> copiesFor(const RendererEffect& eff) const;
  void giveBack(Playing& ended) const;
  void ApplyShaderKeyword(const RendererEffect& eff, const Text& keyword, bool state);
  void processTopPriorityEffect();
  void putOn(const Playing& playing);
  void takeOff();
  void write(const Playing& playing);
  void change(const Ref<Material>& material, const Text& name, const Material::Value& value);

  Live<Renderer> renderer_;
  std::vector<Ref<Playing>> playingList_;  // in the order of their starts
  Ref<Playing> curPlayingEffect_;
  std::vector<Changed> changed_;
  Set<Text> keywords_ = empty;       // that are on in the renderer's own materials
  Ref<Mesh> ownMesh_, doubledMesh_;  // while an effect lies over several materials
};

// The renderers of one model, on which such effects play.
class RendererEffectTargetGroup : public Object {
 public:
  explicit RendererEffectTargetGroup(const List<Live<Renderer>>& renderers);
  void Play(const Ref<RendererEffect>& eff, const Text& shaderKeyword);
  void Stop(const Text& name, const Text& shaderKeyword);
  bool Update(float seconds);
  void Destroy();  // ends them all, and gives the renderers back their materials

 private:
  std::vector<RendererEffectTarget> targets_;
};

}  // namespace Kelvo
