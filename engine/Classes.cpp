#include "engine/Classes.h"

#include "engine/assets/Archive.h"
#include "engine/play/AnimationPlayer.h"
#include "engine/play/Particles.h"
#include "engine/play/Sound.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Light.h"
#include "engine/view/Renderer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

void addEngineClasses() {
  auto& loaders = assetLoaders();
  loaders.set(".anim", loadAnimation);
  loaders.set(".material", loadMaterial);
  loaders.set(".mesh", loadMesh);
  loaders.set(".mixer", loadMixer);
  for (auto* kind : {".flac", ".mp3", ".ogg", ".wav"}) loaders.set(kind, loadSound);
  loaders.set(".scene", loadTemplateFile);
  loaders.set(".template", loadTemplateFile);
  loaders.set(".timeline", loadTimeline);
  addTimelineClasses({&recordType<ActivationClip>(), &recordType<MotionClip>(), &recordType<SignalMarker>(),
                      &recordType<SoundPart>()});
  addComponentClasses({
      &componentClass<AnimationPlayer>(),
      &componentClass<Camera>(),
      &componentClass<Canvas>(),
      &componentClass<CanvasGroup>(),
      &componentClass<Graphic>(),
      &componentClass<Light>(),
      &componentClass<LineRenderer>(),
      &componentClass<Mask>(),
      &componentClass<MeshRenderer>(),
      &componentClass<ParticleRenderer>(),
      &componentClass<Particles>(),
      &componentClass<Rect>(),
      &componentClass<SkinnedMeshRenderer>(),
      &componentClass<SoundListener>(),
      &componentClass<SoundSource>(),
      &componentClass<SpriteRenderer>(),
      &componentClass<TimelinePlayer>(),
      &componentClass<TrailRenderer>(),
  });
}

}  // namespace engine
