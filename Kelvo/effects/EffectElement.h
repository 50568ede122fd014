#pragma once
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/effects/EffectSpawner.h"

namespace Kelvo {

class EffectAutoDestroy;
class LineEffect;

// A single appearance of an effect, from its delay to its end.
class EffectSpawner::Element : public Object {
 public:
  struct Request {
    int id;
    Ref<EffectData> effectData;
    Live<IEffectHolder> holder;
    Live<IEffectTarget> target;
    bool myChr;                          // whether it belongs to the player's own character or a boss
    Ref<Object> keptHolder, keptTarget;  // keep a holder or target alive that is only a point
  };
  Element(Request r, int nth, float delay) : request(std::move(r)), count(nth), spawnDelay_(delay) {}

  const Request request;
  const int count;  // number of previous appearances
  const EffectData& data() const { return *request.effectData; }

  bool update(float seconds);  // returns true in the frame in which it appears
  bool destroy(Stop how);      // returns false if it takes longer to end
  void leaveParent();
  bool isWaiting() const { return !spawned_; }
  bool isAlive() const { return !dropped_ && (isWaiting() || effObj() || rendererEffectOn_); }
  void drop() { dropped_ = true; }
  Live<Node> effObj() const;
  void setTimeScale(float scale);

 private:
  void spawn();
  void place(IEffectHolder& holder);
  void sound(const Vector3& pos) const;
  void stopAttachedEffects();

  float spawnDelay_;
  float lifeTime_ = 0;  // seconds left; 0 if it ends with its particles
  bool spawned_ = false, destroying_ = false, dropped_ = false;
  bool hadObject_ = false, rendererEffectOn_ = false;
  Live<Node> effObj_;
  std::vector<Live<Particles>> particles_;
  Ref<EffectAutoDestroy> autoDestroy_;
  Live<LineEffect> lineEffect_;
};

}  // namespace Kelvo
