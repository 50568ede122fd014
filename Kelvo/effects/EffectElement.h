#pragma once
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/effects/EffectSpawner.h"

namespace Kelvo {

class EffectAutoDestroy;
class LineEffect;

// Appearance of an effect: it waits, shows itself, and ends.
class EffectSpawner::Element : public Object {
 public:
  struct Request {
    int id;
    Ref<EffectData> effectData;
    Live<IEffectHolder> holder;
    Live<IEffectTarget> target;
    bool myChr;                          // its owner is the player's own character, or a boss
    Ref<Object> keptHolder, keptTarget;  // mere points live as long as it does
  };
  Element(Request r, int nth, float delay) : request(std::move(r)), count(nth), spawnDelay_(delay) {}

  const Request request;
  const int count;  // of the appearances before it
  const EffectData& data() const { return *request.effectData; }

  bool update(float seconds);  // true when it has just appeared
  bool destroy(Stop how);      // false when it still has an end to come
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
  void endCompany();

  float spawnDelay_;
  float lifeTime_ = 0;  // that is left; 0 for one that ends with its particles
  bool spawned_ = false, destroying_ = false, dropped_ = false;
  bool hadObject_ = false, rendererEffectOn_ = false;
  Live<Node> effObj_;
  std::vector<Live<Particles>> particles_;
  Ref<EffectAutoDestroy> autoDestroy_;
  Live<LineEffect> lineEffect_;
};

}  // namespace Kelvo
