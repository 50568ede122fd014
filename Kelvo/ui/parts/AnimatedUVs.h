#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// Lets the picture of a material run over its surface.
class AnimatedUVs : public Component {
 public:
  int materialIndex = 0;
  Vector2 uvAnimationRate{1, 0};  // widths and heights in a second
  Text textureName = "_MainTex";
  float speed = 1;
  Vector2 uvOffset{1, 0};
  bool wrap = true;  // goes on at 1 when it is below 0
  FIELDS(materialIndex, uvAnimationRate, textureName, speed, uvOffset, wrap)
  void onLateFrame() override;
};

// Keeps the chosen axes of its rotation in the world, whatever turns above it.
class LockRotateElem : public Component {
 public:
  bool lockX = true, lockY = true, lockZ = true;
  Vector3 angles;  // in degrees
  FIELDS(lockX, lockY, lockZ, angles)
  void onFrame() override;
};

}  // namespace Kelvo
