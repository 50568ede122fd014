#pragma once
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Small parts of effects that run themselves.
namespace Kelvo {

// Cameras of its own for the start and the end of a battle, each with its flight.
class EffectCamera : public Component {
 public:
  Live<Camera> opening, victory, defeat;
  FIELDS(named("start", opening), victory, defeat)

  // To be started on it. `inactiveAfter` switches the camera off again.
  Routine PlayStart(bool inactiveAfter) { return Play(opening, inactiveAfter); }
  Routine PlayEnd(bool win, bool inactiveAfter) { return Play(win ? victory : defeat, inactiveAfter); }
  Routine Play(Live<Camera> cam, bool inactiveAfter);
  Live<Camera> playing() const { return playing_; }
  void onBegin() override;

 private:
  Live<Camera> playing_;
};

// Restart of all particles below a node at once.
class ParticleReset : public Component {
 public:
  bool resetOnAwake = true;      // whenever it is switched on
  bool includeInActive = false;  // these are switched on with the others, and off again
  FIELDS(resetOnAwake, includeInActive)
  void Reset();
  void Stop();
  void onEnable() override;
};

// Draws the particles below it over the canvas that they are in.
class ParticleSystemLayoutOrderAutomatic : public Component {
 public:
  int canvasByOrderInLayoutValue = 0;  // how far over it
  FIELDS(canvasByOrderInLayoutValue)
  void onWake() override;
};

// Shows its particles at a place, and hides itself when they are over.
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

// An effect whose parts begin in its middle.
class SceneOpenEffect : public Component {
 public:
  ENUM(StateType, None, Open, Close, Stay);  // all look the same
  Live<Node> effect;
  bool autoPlay = true;
  FIELDS(effect, autoPlay)
  void Play(StateType state);
  void onEnable() override;
};

}  // namespace Kelvo
