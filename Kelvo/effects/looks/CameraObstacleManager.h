#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/effects/looks/SeeThrough.h"

namespace Kelvo {

// Scenery that becomes transparent while it is between the camera and the hero.
class CameraObstacle : public Component {
 public:
  float radius = 3, height = 3;
  bool dynamic = false;  // may be created or activated during the battle
  Vector3 offset;        // offset of the centre; a camera less than offset.z behind the edge has a free view
  SeeThrough look;
  FIELDS(radius, height, dynamic, offset, named("transparentShader", look.transparentShader),
         named("alpha", look.alpha))

  Vector3 pos() const { return node().worldPos() + offset; }
  // Returns whether it blocks the view. Only considers positions on the ground, and assumes that the battle camera
  // looks along the z axis.
  bool hides(const Vector3& camTarget, const Vector3& camPos, float camTanTheta) const;
  void setNeedAlpha(bool needAlpha);
  void setAlpha(bool val);

  void onEnable() override;
  void onDisable() override;

 private:
  bool inAlpha_ = false;
};

class CameraObstacleManager : public Module<CameraObstacleManager> {
 public:
  void AddDynamic(CameraObstacle& obstacle) { dynamics_.add(obstacle); }
  void RemoveDynamic(CameraObstacle& obstacle) { dynamics_.remove(obstacle); }

  Routine Init() override { co_return; }
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { list_.clear(); }
  void onFrame() override;

 private:
  List<Live<CameraObstacle>> list_ = empty, dynamics_ = empty;
};

}  // namespace Kelvo
