/*
 * Holds the table of the engine's own component types and fills the registries of component
 * classes, timeline classes and file loaders. The Engine constructor calls addEngineClasses()
 * before the startup functions, so these can add to registries that are already filled. Archive
 * later picks a loader from fileLoaders() by a file's extension. isEngineClass() reads only the
 * table and thus works without any registration.
 */
#include "engine/Classes.h"

#include <algorithm>

#include "engine/assets/Archive.h"
#include "engine/play/AnimationPlayer.h"
#include "engine/play/Particles.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/play/VideoPlayer.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LightSweep.h"
#include "engine/ui/ParticleImage.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/PlainShade.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/view/Camera.h"
#include "engine/view/Light.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

// A component type needs a row here both to be registered and to be recognized by isEngineClass().
// The array behind a static initializer_list lives as long as the program, so the rows stay valid
// after startup.
static const std::initializer_list<ComponentRow> classes = {
    &componentClass<AnimationPlayer>(),
    &componentClass<Button>(),
    &componentClass<Camera>(),
    &componentClass<Canvas>(),
    &componentClass<CanvasGroup>(),
    &componentClass<CanvasRaycaster>(),
    &componentClass<Dropdown>(),
    &componentClass<EventSystem>(),
    &componentClass<FitContent>(),
    &componentClass<Graphic>(),
    &componentClass<GridLayout>(),
    &componentClass<Image>(),
    &componentClass<Joystick>(),
    &componentClass<Label>(),
    &componentClass<LayoutSize>(),
    &componentClass<Light>(),
    &componentClass<LightSweep>(),
    &componentClass<LineLayout>(),
    &componentClass<LineRenderer>(),
    &componentClass<Mask>(),
    &componentClass<MeshRenderer>(),
    &componentClass<ParticleImage>(),
    &componentClass<ParticleRenderer>(),
    &componentClass<Particles>(),
    &componentClass<PlainLabel>(),
    &componentClass<PlainLayout>(),
    &componentClass<PlainLine>(),
    &componentClass<PlainShade>(),
    &componentClass<PlainWindow>(),
    &componentClass<RawImage>(),
    &componentClass<Rect>(),
    &componentClass<ScrollView>(),
    &componentClass<SkinnedMeshRenderer>(),
    &componentClass<Slider>(),
    &componentClass<SoundListener>(),
    &componentClass<SoundSource>(),
    &componentClass<SpriteRenderer>(),
    &componentClass<TextInput>(),
    &componentClass<TimelinePlayer>(),
    &componentClass<Toggle>(),
    &componentClass<ToggleGroup>(),
    &componentClass<TrailRenderer>(),
    &componentClass<VideoPlayer>(),
};

// Compares addresses, so the argument has to be the class object from the table itself; a copy
// wouldn't match.
bool isEngineClass(const ComponentClass& type) {
  return std::any_of(classes.begin(), classes.end(), [&](auto& row) { return row.type == &type; });
}

// Runs once per engine, so possibly several times per process. The class registries are cleared
// before they are filled, which also drops what an earlier engine's startup functions added to
// them.
void addEngineClasses() {
  auto& loaders = fileLoaders();
  // Keys are lower case and include the dot, because Archive looks up lower(extensionOf(name)):
  // "Run.ANIM" finds ".anim". A file whose extension has no key is loaded as text.
  loaders.set(".anim", loadRecordFile<AnimationClip>);
  for (auto* kind : {".mat", ".material"}) loaders.set(kind, loadMaterialFile);
  loaders.set(".mesh", loadMeshFile);
  loaders.set(".mixer", loadRecordFile<SoundMixer>);
  for (auto* kind : {".flac", ".mp3", ".ogg", ".wav"}) loaders.set(kind, loadSoundFile);
  loaders.set(".scene", loadTemplateFile);
  loaders.set(".template", loadTemplateFile);
  loaders.set(".timeline", loadTimelineFile);
  for (auto* kind : {".otf", ".ttc", ".ttf"}) loaders.set(kind, loadFontFile);
  clearComponentClasses();
  addComponentClasses(classes);
  clearTimelineClasses();
  addTimelineClasses({&recordType<ActivationClip>(), &recordType<MotionClip>(), &recordType<SignalMarker>(),
                      &recordType<SoundPart>()});
}

}  // namespace engine
