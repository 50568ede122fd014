#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector3.h"

namespace Kelvo {

// By how much something that shakes is out of its place: up and down, forwards and back.
struct Shake {
  static Vector3 ShakeProc(float intensity, float rate);  // fades over the last quarter of the rate
  // Of a shake that began at that game time; nothing before and after it.
  static Vector3 ShakeUpdate(double startTime, float intensity, float duration);
};

}  // namespace Kelvo
