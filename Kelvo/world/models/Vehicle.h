#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SfxHandle;

// A mount. It is there before its model, and then does what it was told last.
class Vehicle : public Component {
 public:
  static Live<Vehicle> create(const Text& id, Node& parent, const Quaternion& rot, bool inUI,
                              Callback<> onLoadComplete);  // none without a row
  void setModel(Node& made, float scale, const Vector3& movePivot);
  void destroy();

  Ptr<const VehicleData> data;
  Live<Node> model;
  Live<Node> linkBone;  // where its rider sits
  float timeRate = 1;   // of its animations, from the next one on

  const Text& id() const;
  const Vector3& linkPos() const;  // of the rider, seen from that bone
  Quaternion getLinkRotation() const;
  void setRotation(const Quaternion& rot) { node().setWorldRot(rot); }
  Quaternion getRotation() const { return node().worldRot(); }
  void setLightProbe(bool on);
  void showModel(bool show);

  struct Motion {
    Text aniname = "Stand";
    float speed = 1;
    Wrap wrapMode = Wrap::Loop;
    bool crossfade = false;
    Text nextani;  // follows when it has ended
  };
  void PlayAnimation(const Motion& motion);
  void StopAnimation() { PlayAnimation({.crossfade = true}); }
  void PlayIdle() { PlayAnimation({"Idle_1", 1, Wrap::Once, true, "Stand"}); }
  void setMoving(bool moving);
  void playRunSound();
  void stopRunSound();

 private:
  Motion motion_;
  bool inUI_ = false, moving_ = false;
  Live<AnimationPlayer> animComp_;
  Ref<AnimationState> curani_;
  List<Live<Renderer>> renderers_ = empty;
  List<Live<SfxHandle>> runningFx_ = empty;
};

}  // namespace Kelvo
