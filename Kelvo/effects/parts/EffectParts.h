#pragma once
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Small components for effects.
namespace Kelvo {

// Animated cameras for the start and the end of a battle.
class EffectCamera : public Component {
 public:
  Live<Camera> opening, victory, defeat;
  FIELDS(named("start", opening), victory, defeat)

  // Start these routines on this component. `inactiveAfter` deactivates the camera at the end.
  Routine PlayStart(bool inactiveAfter) { return Play(opening, inactiveAfter); }
  Routine PlayEnd(bool win, bool inactiveAfter) { return Play(win ? victory : defeat, inactiveAfter); }
  Routine Play(Live<Camera> cam, bool inactiveAfter);
  Live<Camera> playing() const { return playing_; }
  void onBegin() override;

 private:
  Live<Camera> playing_;
};

// Restarts all particles below its node at once.
class ParticleReset : public Component {
 public:
  bool resetOnAwake = true;      // restarts them whenever it is activated
  bool includeInActive = false;  // includes inactive nodes, which are activated by Reset() and deactivated by Stop()
  FIELDS(resetOnAwake, includeInActive)
  void Reset();
  void Stop();
  void onEnable() override;
};

// Draws the particles below its node in front of their canvas.
class ParticleSystemLayoutOrderAutomatic : public Component {
 public:
  int canvasByOrderInLayoutValue = 0;  // added to the order of the canvas
  FIELDS(canvasByOrderInLayoutValue)
  void onWake() override;
};

// Plays its particles at a point, and deactivates its node when they have ended.
class ClickEffect : public Component {
 public:
  void Play(const Vector3& point);
  void onBegin() override;
  void onFrame() override;

 private:
  std::vector<Live<Particles>> particles_;
};

class SelfDestruction : public Component {
 public:
  float TimeToLive = 0;  // seconds
  FIELDS(TimeToLive)
  void onFrame() override;
};

// An effect whose parts start at its centre.
class SceneOpenEffect : public Component {
 public:
  ENUM(StateType, None, Open, Close, Stay);  // currently all play the same effect
  Live<Node> effect;
  bool autoPlay = true;
  FIELDS(effect, autoPlay)
  void Play(StateType state);
  void onEnable() override;
};

}  // namespace Kelvo
