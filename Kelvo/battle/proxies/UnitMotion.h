#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Quaternion.h"

// Smooths the movement of figures, since the positions in the simulation jump with each message. Pure functions of
// positions, speeds and seconds.
namespace Kelvo::UnitMotion {

struct Step {
  Vector3 pos;    // position of the unit
  Vector3 shown;  // position at which its figure is drawn, which lags behind
};

// Movement by joystick, which alone would lead to `next`. If that is too far from the simulated position, it is
// corrected gently.
Step byStick(const Vector3& pos, Vector3 next, const Vector3& simulated, float speed, float seconds);
bool isFarFromSimulation(const Vector3& pos, const Vector3& simulated);

// Movement along a path, on which `next` is the next position. A blocked unit jumps to the simulated position if that
// is far away.
Step alongPath(const Vector3& pos, Vector3 next, const Vector3& simulated, float seconds);
bool isWalking(const Vector3& from, const Vector3& to, float seconds);

Vector3 settled(const Vector3& pos, const Vector3& end, float seconds);  // moves closer to where the unit has stopped
Quaternion turned(const Quaternion& from, const Vector3& towards);       // turns partway, for one frame

// Positions during a forced movement; `share` is the elapsed fraction of its duration.
float getHeight(float height, float share);  // height of a jump, highest in the middle
Vector3 pushed(const Vector3& from, const Vector3& to, float height, float ground, float share);
Vector3 pulled(const Vector3& from, const Vector3& to, float height, float ground, float share);

// Moves a pet one step towards its owner. A pet that was left far behind is placed at the distance `farthest`.
Vector3 followed(const Vector3& pet, const Vector3& owner, float step, float farthest);

}  // namespace Kelvo::UnitMotion
