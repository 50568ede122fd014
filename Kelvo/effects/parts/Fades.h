#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Texture.h"
#include "engine/play/Timeline.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Transitions for cut-scenes.

namespace Kelvo {

// Dissolves its targets, or makes them reappear. Cut-scenes trigger it by the signals "Dissolve_Play" and
// "Dissolve_SetToStart".
class DissolveFadeEffect : public Component, public MarkerReceiver {
 public:
  float s = 0, e = 1;  // start and end value; 1 is fully dissolved
  float duration = 2;  // seconds
  List<Live<Node>> dissolveTargets = empty;
  FIELDS(s, e, duration, dissolveTargets)

  void Play() { start(DoPlay(s, e, duration)); }
  void SetToStart() { SetDissolved(s); }
  void SetDissolved(float val);
  void onMarker(TimelinePlayer& from, TimelineMarker& marker) override;

 private:
  Routine DoPlay(float from, float to, float seconds);
};

// Renders two cameras into textures while `screenObj` shows these.
class CrossFadeControl : public Component {
 public:
  Live<Camera> camera_1, camera_2;
  Asset<Texture> renderTexture_1, renderTexture_2;
  Live<Node> screenObj;
  FIELDS(camera_1, camera_2, renderTexture_1, renderTexture_2, screenObj)
  void OnFade_Start() { show(true); }
  void OnFade_End() { show(false); }

 private:
  void show(bool on);
};

}  // namespace Kelvo
