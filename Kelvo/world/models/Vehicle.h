#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SfxHandle;

// A mount. It can be used before its model is loaded, and then applies the last calls.
class Vehicle : public Component {
 public:
  static Live<Vehicle> create(const Text& id, Node& parent, const Quaternion& rot, bool inUI,
                              Callback<> onLoadComplete);  // null if the id is unknown
  void setModel(Node& made, float scale, const Vector3& movePivot);
  void destroy();

  Ptr<const VehicleData> data;
  Live<Node> model;
  Live<Node> linkBone;  // bone on which the rider sits
  float timeRate = 1;   // speed factor of its animations; applies from the next one

  const Text& id() const;
  const Vector3& linkPos() const;  // position of the rider, relative to linkBone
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
    Text nextani;  // played when this animation has ended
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
