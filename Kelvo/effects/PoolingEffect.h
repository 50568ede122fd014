#pragma once
#include "engine/scene/Listed.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// An effect that begins anew whenever the pool hands it out, and returns there by itself.
class PoolingEffect : public Component, public Listed<PoolingEffect> {
 public:
  float lifeTime = 2;  // seconds; without any it stays out
  FIELDS(lifeTime)

  void startEffect();
  void stopEffect();
  void setTimeScale(float scale);            // of its particles and its life
  static void changeTimeScale(float scale);  // of all that play

 private:
  Routine waitForEnd();
  float timeScale_ = 1;
};

}  // namespace Kelvo
