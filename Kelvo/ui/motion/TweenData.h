#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The way that somebody goes during a skill, when the template of the model has one.
class TweenData : public Component {
 public:
  ENUM(PathMode, Ignore, Full3D, TopDown2D, Sidescroller2D);  // how the way turns who goes along
  float duration = 1;                                         // seconds
  Ease easeType = Ease::Linear;
  PathType pathType = PathType::CatmullRom;
  Vector3 lookAhead;
  PathMode pathMode = PathMode::Full3D;
  List<Vector3> wpsList = empty;  // seen from the start
  FIELDS(duration, easeType, pathType, lookAhead, pathMode, wpsList)
};

}  // namespace Kelvo
