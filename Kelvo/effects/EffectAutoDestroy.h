#pragma once
#include <vector>

#include "engine/play/Timing.h"
#include "Kelvo/core/ModuleManager.h"

namespace engine {
class Renderer;
}

namespace Kelvo {

// Watches an effect, and clears it away when its particles are gone.
class EffectAutoDestroy : public Object {
 public:
  struct How {
    bool battleResrcPool = true;  // back into the pool
    bool shouldDestroy = true;    // without the pool; else it is hidden
    bool useFadeOut = false;
    float fadeOutSeconds = 0.5f;
  };
  static Ref<EffectAutoDestroy> Init(Node& obj, const How& how);
  EffectAutoDestroy(Node& obj, const How& how);

  Live<Node> gameObject() const { return gameObject_; }  // none once it is cleared away
  float FadeOutSeconds() const { return how_.useFadeOut ? how_.fadeOutSeconds : 0; }
  bool isAlive() const;  // it sends out particles, or has some

  // Clears it away, whoever asks first: true when that is done. What is seen fades before, unless it is to go now. Each
  // callback is called once, and hears whether it had to wait.
  bool doDestroyResource(Callback<bool> onDestroy = {}, bool now = false);
  bool step();  // once a frame; false when it has done its work

 private:
  bool canFade() const;
  bool fadeOut(float seconds);  // true at its end
  void applyMaterialValue(float value);
  void onDestroyResource(bool async);

  const How how_;
  Live<Node> gameObject_;
  std::vector<Live<Particles>> particles_;  // the first one, and all below it
  std::vector<Live<Renderer>> particleSystemRenderers_;
  static constexpr float INIT_FADEOUT_LEFTTIME = -1;
  float fadeOutLeftTime_ = INIT_FADEOUT_LEFTTIME;
  StartFrame fadeStart_;
  std::vector<Callback<bool>> waiting_;
};

class EffectAutoDestroyModule : public Module<EffectAutoDestroyModule> {
 public:
  Ref<EffectAutoDestroy> Alloc(Node& obj, const EffectAutoDestroy::How& how);
  bool steps(const EffectAutoDestroy& watcher) const;

  Routine Init() override { co_return; }
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { containers_.clear(); }
  void onFrame() override;

 private:
  List<Ref<EffectAutoDestroy>> containers_ = empty;
};

}  // namespace Kelvo
