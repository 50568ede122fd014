#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Bounds.h"
#include "Kelvo/effects/looks/SeeThrough.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class Combatant;

ENUM(TriggerStatus, None, GoInside, Inside, GoOut);

// A zone behind a wall: as long as the hero stands there, one sees through the wall.
//
// It is the part of a disc about the middle of the box's back side that lies in front of it, as deep as the box and as
// wide. Heights don't count.
class ObstacleTrigger : public Component {
 public:
  Live<Node> targetObject;  // the wall
  Vector3 size;             // of the box
  SeeThrough look;
  FIELDS(targetObject, size, named("transparentShader", look.transparentShader), named("alpha", look.alpha))

  TriggerStatus CurrentTriggerStatus{};
  Vector3 pos() const { return node().worldPos(); }
  bool contains(const Vector3& centre) const;
  void UpdateBoxCollider();
  void setInside(bool inside, Live<Combatant> target);
  void OnCustomTriggerEnter(Live<Combatant> target);
  void OnCustomTriggerExit(Live<Combatant> target);
  void setNeedAlpha(bool needAlpha);
  void setAlpha(bool val) { setNeedAlpha(val); }

  static bool GetObjectBounds(Live<Combatant> target, Bounds& bounds);
  static float FindDistanceToSegment(const Vector2& pt, const Vector2& p1, const Vector2& p2, Vector2& closest);

  void onFrame() override { UpdateBoxCollider(); }
};

class ObstacleTriggerManager : public Component {};

}  // namespace Kelvo
