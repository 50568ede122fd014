#pragma once
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// An effect that restarts whenever it is taken from the pool, and returns to it by itself.
class PoolingEffect : public Component, public Listed<PoolingEffect> {
 public:
  float lifeTime = 2;  // seconds; with 0, it never returns by itself
  FIELDS(lifeTime)

  void startEffect();
  void stopEffect();
  void setTimeScale(float scale);            // speed of its particles and its lifetime
  static void changeTimeScale(float scale);  // of all active effects

 private:
  Routine waitForEnd();
  float timeScale_ = 1;
};

}  // namespace Kelvo
