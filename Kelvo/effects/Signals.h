#pragma once
#include "engine/play/Timeline.h"
#include "engine/view/ImageEffect.h"
#include "Kelvo/effects/ShakerBehaviour.h"

// Camera shake, depth of field and dialogs for the timelines of cut-scenes.
namespace Kelvo {

class CameraShakeComponent : public ShakerBehaviour {
 public:
  FIELDS(base<ShakerBehaviour>(this))
};

// Shakes `module` for the length of the clip. If several clips use the same module, the settings of the last one apply
// to all.
struct CameraShakeClip : TimelineClip {
  Live<CameraShakeComponent> module;
  ShakerBehaviour::Wavelet wavelet{};
  float waveCycle = 6, amplitude = 0.1f;
  Curve curve = ShakerBehaviour::defaultCurve();
  bool vibrate = false;
  FIELDS(base<TimelineClip>(this), named("m_module", module), named("m_wavelet", wavelet),
         named("m_waveCycle", waveCycle), named("m_amplitude", amplitude), named("m_curve", curve),
         named("m_vibrate", vibrate))
  void onBuild(TimelineTrack& track) override;
  void onEnter(TimelineTrack& track) override;
  void onLeave(TimelineTrack& track) override;
};

// Blurs what is out of focus, like the lens of a 35 mm camera.
class DepthOfFieldComponent : public ImageEffect {
 public:
  ENUM(KernelSize, Small, Medium, Large, VeryLarge);
  struct Focus {
    float distance = 10;                         // in metres
    float aperture = 5.6f;                       // f-number: the lower, the stronger the blur
    float focalLength = 50;                      // in millimetres: the longer, the stronger the blur
    KernelSize kernelSize = KernelSize::Medium;  // limit of the blur
    FIELDS(named("m_focusDistance", distance), named("m_aperture", aperture), named("m_focalLength", focalLength),
           named("m_kernelSize", kernelSize))
  };
  bool playOnDemand = false;
  Focus focus;
  FIELDS(named("m_playOnDemand", playOnDemand), focus)

  void Click(bool on) { shown_ = on; }
  Blur blur() const override;
  void onEnable() override { shown_ = shown_ || playOnDemand; }

 private:
  bool shown_ = false;
};

struct DepthOfFieldClip : TimelineClip {
  Live<DepthOfFieldComponent> module;
  DepthOfFieldComponent::Focus focus;
  FIELDS(base<TimelineClip>(this), named("m_module", module), focus)
  void onBuild(TimelineTrack& track) override;
  void onEnter(TimelineTrack& track) override;
  void onLeave(TimelineTrack& track) override;
};

// Starts a dialog that follows the time of the cut-scene. An empty parameter ends the current one.
struct DialogMarker : TimelineMarker {
  Text parameter;
  FIELDS(base<TimelineMarker>(this), parameter)
};

class DialogMarkerReceiver : public Component, public MarkerReceiver {
 public:
  void onMarker(TimelinePlayer& from, TimelineMarker& marker) override;
  void onDisable() override { endSubtitles(); }

 private:
  Routine follow(Live<TimelinePlayer> timeline);
  void endSubtitles();  // only those that this component has started
  Handle following_;
};

}  // namespace Kelvo
