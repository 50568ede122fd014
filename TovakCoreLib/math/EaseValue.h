#pragma once
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace TovakCoreLib::EaseValue {

ENUM(Method, Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut);
ENUM(Style, Once, Loop, PingPong, Clamp);

// Returns the eased progress of an animation, from 0 to 1. steeperCurves doesn't affect bounces.
float GetEaseVal(float factor, Method method, bool steeperCurves);
using MathHelper::BounceLogic;

}  // namespace TovakCoreLib::EaseValue
