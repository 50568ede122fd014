#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// Scrolls a texture of the node's material.
class AnimatedUVs : public Component {
 public:
  int materialIndex = 0;
  Vector2 uvAnimationRate{1, 0};  // texture sizes per second
  Text textureName = "_MainTex";
  float speed = 1;
  Vector2 uvOffset{1, 0};
  bool wrap = true;  // restarts at 1 after falling below 0
  FIELDS(materialIndex, uvAnimationRate, textureName, speed, uvOffset, wrap)
  void onLateFrame() override;
};

// Locks the chosen axes of the node's world rotation, however its parents rotate.
class LockRotateElem : public Component {
 public:
  bool lockX = true, lockY = true, lockZ = true;
  Vector3 angles;  // world rotation in degrees
  FIELDS(lockX, lockY, lockZ, angles)
  void onFrame() override;
};

}  // namespace Kelvo
