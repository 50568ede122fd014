#pragma once
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Quaternion.h"

// Smooth movement of figures after their units: the simulation jumps with every message, what one sees never does.
// Places, speeds and seconds go in, places come out.
namespace Kelvo::UnitMotion {

struct Step {
  Vector3 pos;    // where the unit is for everybody
  Vector3 shown;  // where its figure stands, which trails behind
};

// Steered by a stick, `next` is where the stick alone would lead. Who has gone astray is drawn back gently.
Step byStick(const Vector3& pos, Vector3 next, const Vector3& simulated, float speed, float seconds);
bool isAstray(const Vector3& pos, const Vector3& simulated);

// On a path, `next` lies further along it. Who gets no further and is far behind jumps.
Step alongPath(const Vector3& pos, Vector3 next, const Vector3& simulated, float seconds);
bool isWalking(const Vector3& from, const Vector3& to, float seconds);

Vector3 settled(const Vector3& pos, const Vector3& end, float seconds);  // nearer to where it has stopped
Quaternion turned(const Quaternion& from, const Vector3& towards);       // a part of the way, for one frame

// Forced ways, at a share of their time.
float getHeight(float height, float share);  // of a hop, highest in the middle
Vector3 pushed(const Vector3& from, const Vector3& to, float height, float ground, float share);
Vector3 pulled(const Vector3& from, const Vector3& to, float height, float ground, float share);

// A pet one step nearer to its owner. One that was left far behind is put at `farthest` from him, on its own side.
Vector3 followed(const Vector3& pet, const Vector3& owner, float step, float farthest);

}  // namespace Kelvo::UnitMotion
