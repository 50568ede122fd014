#pragma once
#include <vector>

#include "engine/play/Timing.h"
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class Renderer;
}

namespace Kelvo {

// Watches an effect, and releases it when its particles have ended.
class EffectAutoDestroy : public Object {
 public:
  struct Options {
    bool battleResrcPool = true;  // returns it to the pool
    bool shouldDestroy = true;    // if it isn't pooled, destroys it instead of deactivating it
    bool useFadeOut = false;
    float fadeOutSeconds = 0.5f;
  };
  static Ref<EffectAutoDestroy> Init(Node& obj, const Options& options);
  EffectAutoDestroy(Node& obj, const Options& options);

  Live<Node> gameObject() const { return gameObject_; }  // null once it has been released
  float FadeOutSeconds() const { return options_.useFadeOut ? options_.fadeOutSeconds : 0; }
  bool isAlive() const;  // whether it emits or still shows particles

  // Releases the effect and returns true. If it can fade out and `now` isn't set, starts that and returns false. May be
  // called several times. Each callback is called once, with true if it had to wait for the fade-out.
  bool doDestroyResource(Callback<bool> onDestroy = {}, bool now = false);
  bool step();  // called each frame; returns false once the effect has been released

 private:
  bool canFade() const;
  bool fadeOut(float seconds);  // returns true when it has finished
  void applyMaterialValue(float value);
  void onDestroyResource(bool async);

  const Options options_;
  Live<Node> gameObject_;
  std::vector<Live<Particles>> particles_;  // the first particles, and all below their node
  std::vector<Live<Renderer>> particleSystemRenderers_;
  static constexpr float INIT_FADEOUT_LEFTTIME = -1;
  float fadeOutLeftTime_ = INIT_FADEOUT_LEFTTIME;
  StartFrame fadeStart_;
  std::vector<Callback<bool>> waiting_;
};

class EffectAutoDestroyModule : public Module<EffectAutoDestroyModule> {
 public:
  Ref<EffectAutoDestroy> Alloc(Node& obj, const EffectAutoDestroy::Options& options);
  bool steps(const EffectAutoDestroy& watcher) const;

  Routine Init() override { co_return; }
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { containers_.clear(); }
  void onFrame() override;

 private:
  List<Ref<EffectAutoDestroy>> containers_ = empty;
};

}  // namespace Kelvo
