#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The path that a unit follows during a skill. Optional component of the model's template.
class TweenData : public Component {
 public:
  ENUM(PathMode, Ignore, Full3D, TopDown2D, Sidescroller2D);  // how the unit turns along the path
  float duration = 1;                                         // seconds
  Ease easeType = Ease::Linear;
  PathType pathType = PathType::CatmullRom;
  Vector3 lookAhead;
  PathMode pathMode = PathMode::Full3D;
  List<Vector3> wpsList = empty;  // waypoints, relative to the start
  FIELDS(duration, easeType, pathType, lookAhead, pathMode, wpsList)
};

}  // namespace Kelvo
