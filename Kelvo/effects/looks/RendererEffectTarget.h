#pragma once
#include <optional>
#include <vector>

#include "engine/view/Renderer.h"
#include "Kelvo/effects/looks/RendererEffect.h"

namespace Kelvo {

// The effects that play on one renderer. All of them advance, but only one is shown.
//
// Afterwards, changed values are restored, unless other code has set them in the meantime.
class RendererEffectTarget {
 public:
  explicit RendererEffectTarget(Renderer& renderer) : renderer_(renderer) {}

  void Play(const Ref<RendererEffect>& eff, const Text& shaderKeyword);  // restarts an effect that is already playing
  void stop(const Text& name, const Text& shaderKeyword);  // at the next Update(); an empty name stops all
  bool Update(float seconds);                              // returns false if no effect is playing
  void Destroy();
  bool IsRendererValid() const { return bool(renderer_); }

 private:
  struct Playing : Object {
    Ref<RendererEffect> eff;
    float elapsed = 0;
    bool stop = false;
    List<Ref<Material>> copies = empty;  // of the effect's material, from the pool
  };
  struct Changed {
    Ref<Material> material;
    Text name;
    std::optional<Material::Value> before;
    Material::Value shown;
  };

  List<Ref<Material>> copiesFor(const RendererEffect& eff) const;
  void releaseCopies(Playing& ended) const;
  void ApplyShaderKeyword(const RendererEffect& eff, const Text& keyword, bool state);
  void processTopPriorityEffect();
  void showLook(const Playing& playing);
  void restoreLook();
  void write(const Playing& playing);
  void change(const Ref<Material>& material, const Text& name, const Material::Value& value);

  Live<Renderer> renderer_;
  std::vector<Ref<Playing>> playingList_;  // in the order in which they started
  Ref<Playing> curPlayingEffect_;
  std::vector<Changed> changed_;
  Set<Text> keywords_ = empty;       // enabled in the renderer's own materials
  Ref<Mesh> ownMesh_, doubledMesh_;  // set while an effect adds copies of several materials
};

// The renderers of one model, which play the same effects.
class RendererEffectTargetGroup : public Object {
 public:
  explicit RendererEffectTargetGroup(const List<Live<Renderer>>& renderers);
  void Play(const Ref<RendererEffect>& eff, const Text& shaderKeyword);
  void Stop(const Text& name, const Text& shaderKeyword);
  bool Update(float seconds);
  void Destroy();  // ends all effects and restores the materials

 private:
  std::vector<RendererEffectTarget> targets_;
};

}  // namespace Kelvo
