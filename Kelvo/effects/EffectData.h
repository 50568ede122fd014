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

// Visual effect: what appears where, when, how often and for how long, and its sounds. A file below data/effectdata,
// named after its path and its key: crusader/skill2_0#hit.effect is what the victims of that skill show. EffectPath
// knows the names of all that the game asks for.
struct EffectData : Record {
  static constexpr bool DEFAULT_USE_FADE_OUT = false;
  static constexpr float DEFAULT_FADEOUT_SECONDS = 0.5f;

  Text name = "";
  ResourcePath eff;  // none for one that is only heard
  float delay = 0;   // seconds
  float interval = 0;
  int count = 1;
  float lifetime = 0;         // without one it lives until its particles end
  float postDestroyTime = 0;  // that it stays behind for when it is stopped
  bool ground = false;        // it stays there, whatever its holder does
  Text attachto;
  bool leaveToWorld = false;  // it stays where it began
  Vector3 pos, rot, scale = Vector3::one;
  bool scaleAppliedByParent = false;
  bool scaleAppliedByChrSize = false;  // its particles, not the whole
  bool shouldBeDestroyed = false;      // it ends when its cause does
  bool moveToCamera = false;           // out of the body
  bool applyTimeScale = false;         // it is as fast as its holder
  bool lockRotate = false;             // in the world
  List<SoundPathUnit> sounds = empty;  // one of them, each time
  List<SoundPath> voices = empty;      // the same, of the player's own
  bool cameraShakeOn = false;
  bool myChrOnly = true;  // only the player's own shake the camera
  List<CameraShakeData> cameraShakes;
  LineEffectData lineEffectData;
  Text rendererEffect;  // on its holder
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
  Ref<EffectData> Clone() const;  // how it appears, without what goes with it
};

// On an effect that didn't come from the pool: what it was made of.
class EffectDataHolder : public Component {
 public:
  Ref<EffectData> effectData;
};

}  // namespace Kelvo
