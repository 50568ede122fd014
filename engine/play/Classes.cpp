/*
 * Registers the component classes, the record types for timelines, and a loader for each file
 * ending. These go into registries outside this function, so it should run before content that
 * uses them is loaded.
 */
#include "engine/play/Classes.h"

#include "engine/play/AnimationPlayer.h"
#include "engine/play/Particles.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/view/Light.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

void addPlayClasses() {
  addComponentClasses({
      &componentClass<AnimationPlayer>(),
      &componentClass<Light>(),
      &componentClass<LineRenderer>(),
      &componentClass<MeshRenderer>(),
      &componentClass<ParticleRenderer>(),
      &componentClass<Particles>(),
      &componentClass<SkinnedMeshRenderer>(),
      &componentClass<SoundListener>(),
      &componentClass<SoundSource>(),
      &componentClass<SpriteRenderer>(),
      &componentClass<TimelinePlayer>(),
      &componentClass<TrailRenderer>(),
  });
  addTimelineClasses({
      &recordType<ActivationClip>(),
      &recordType<MotionClip>(),
      &recordType<SignalMarker>(),
      &recordType<SoundPart>(),
  });
  // The keys include the dot. A further sound format needs its ending in the list below, and a
  // loadSound() that can decode it; the four there share this one loader.
  auto& loaders = assetLoaders();
  loaders.set(".anim", loadAnimation);
  loaders.set(".material", loadMaterial);
  loaders.set(".mesh", loadMesh);
  loaders.set(".mixer", loadMixer);
  loaders.set(".timeline", loadTimeline);
  for (auto* kind : {".flac", ".mp3", ".ogg", ".wav"}) loaders.set(kind, loadSound);
}

}  // namespace engine
