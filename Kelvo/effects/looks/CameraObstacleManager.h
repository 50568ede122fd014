#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/effects/looks/SeeThrough.h"

namespace Kelvo {

// Scenery that turns see-through while it stands between the camera and the hero.
class CameraObstacle : public Component {
 public:
  float radius = 3, height = 3;
  bool dynamic = false;  // comes and goes during the battle
  Vector3 offset;        // of its middle; a camera less than its z behind the edge sees past it
  SeeThrough look;
  FIELDS(radius, height, dynamic, offset, named("transparentShader", look.transparentShader),
         named("alpha", look.alpha))

  Vector3 pos() const { return node().worldPos() + offset; }
  // Seen from above, and along the z axis alone: the battle camera looks that way.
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
