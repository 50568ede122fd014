#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Bounds.h"
#include "Kelvo/effects/looks/SeeThrough.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class Combatant;

ENUM(TriggerStatus, None, GoInside, Inside, GoOut);

// An area behind a wall. While the hero is inside, the wall is transparent.
//
// The area is the part of a circle around the middle of the box's back side that lies in front of that side. Its
// diameter is the width of the box, and it is no deeper than the box. Heights are ignored.
class ObstacleTrigger : public Component {
 public:
  Live<Node> targetObject;  // wall that becomes transparent
  Vector3 size;             // size of the box that defines the area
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
