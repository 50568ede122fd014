#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct SoundPathUnit {
  SoundPath sound;
  float volume = 1;
  FIELDS(sound, volume)
};

// Describes a visual effect: what appears where, when, how often and for how long, and its sounds. Each one is a file
// in data/effectdata, named after its path and key: crusader/skill2_0#hit.effect is shown on the victims of that skill.
// EffectPath creates the names of all effects that the game uses.
struct EffectData : Record {
  static constexpr bool DEFAULT_USE_FADE_OUT = false;
  static constexpr float DEFAULT_FADEOUT_SECONDS = 0.5f;

  Text name = "";
  ResourcePath eff;  // empty if the effect only has sounds
  float delay = 0;   // seconds
  float interval = 0;
  int count = 1;
  float lifetime = 0;         // seconds; with 0, it ends with its particles
  float postDestroyTime = 0;  // seconds that it remains after being stopped
  bool ground = false;        // stays on the ground, whatever its holder does
  Text attachto;
  bool leaveToWorld = false;  // stays where it has appeared
  Vector3 pos, rot, scale = Vector3::one;
  bool scaleAppliedByParent = false;
  bool scaleAppliedByChrSize = false;  // scales its particles instead of the node
  bool shouldBeDestroyed = false;      // ends together with its cause
  bool moveToCamera = false;           // moves it out of the body, towards the camera
  bool applyTimeScale = false;         // plays at the speed of its holder
  bool lockRotate = false;             // keeps its rotation in the world
  List<SoundPathUnit> sounds = empty;  // one of them is chosen at random
  List<SoundPath> voices = empty;      // the same, but only for the player's own effects
  bool cameraShakeOn = false;
  bool myChrOnly = true;  // only the player's own effects shake the camera
  List<CameraShakeData> cameraShakes;
  LineEffectData lineEffectData;
  Text rendererEffect;  // name of a RendererEffect that is applied to the holder
  bool useFadeOut = DEFAULT_USE_FADE_OUT;
  float fadeOutSeconds = DEFAULT_FADEOUT_SECONDS;
  ResourcePath lineRendererEffect0, lineRendererEffect1;
  std::optional<LineEffectConfig> lineEffect;
  FIELDS(eff, delay, interval, count, lifetime, postDestroyTime, ground, attachto, leaveToWorld, pos, rot, scale,
         scaleAppliedByParent, scaleAppliedByChrSize, shouldBeDestroyed, moveToCamera, applyTimeScale, lockRotate,
         sounds, voices, cameraShakeOn, myChrOnly, cameraShakes, lineEffectData, rendererEffect, useFadeOut,
         fadeOutSeconds, lineRendererEffect0, lineRendererEffect1, lineEffect)

  std::string_view path() const;  // both are empty when the name has no '#'
  std::string_view key() const;
  Text GetAttachToLower() const;
  bool isLoop() const { return lifetime <= 0; }
  Ref<EffectData> Clone() const;  // copies how it appears, without sounds, camera shakes and other extras
};

// Marks an effect that doesn't come from the pool, with the data that it was created from.
class EffectDataHolder : public Component {
 public:
  Ref<EffectData> effectData;
};

}  // namespace Kelvo
