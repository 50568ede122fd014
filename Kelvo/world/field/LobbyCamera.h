#pragma once
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "Kelvo/battle/scene/ZoomGesture.h"

// Components for a small map that shows a character.
namespace Kelvo {

// Follows the target. The player can zoom with two fingers.
class LobbyCamera : public Component {
 public:
  Vector3 dist, distDown;  // directions from the target to the camera, at maximum and minimum distance
  // Height of the point that the camera looks at, at minimum and maximum distance.
  float targetAddMin = 1, targetAddMax = 0;
  Curve transition;  // maps the zoom level from 0 (near) to 1 (far) to the blend between these values
  Live<Node> target;
  float zoomSpeedRate = 0.5f;  // distance per pixel
  float minDist = 3, maxDist = 10, curDist = 7;
  float zoomingDuration = 0.5f;
  FIELDS(dist, distDown, targetAddMin, targetAddMax, transition, target, zoomSpeedRate, minDist, maxDist, curDist,
         zoomingDuration)

  void setDist(float d);
  void updateInput();
  bool wasZooming() const { return zooming_ > 0; }
  const Vector3& addPos() const { return addPos_; }        // position of the camera, relative to the target
  const Vector3& targetAdd() const { return targetAdd_; }  // point that the camera looks at, relative to the target

  void onEnable() override { setDist(curDist); }
  void onFrame() override;
  void onLateFrame() override;

 private:
  ZoomGesture gesture_;
  float zooming_ = 0;  // seconds until wasZooming() returns false
  Vector3 addPos_, targetAdd_;
};

// Lets the player rotate a model by dragging.
class LobbyChrRotate : public Component {
 public:
  float ModelRotateSpeed = 100, ModelRotateSmoothTime = 0.2f;
  Vector3 modelRotation;  // target rotation in degrees
  Live<Node> target;
  FIELDS(ModelRotateSpeed, ModelRotateSmoothTime, modelRotation, target)

  void reset() { modelRotation = {}; }
  void Set(Live<Node> model);
  void startDrag();

 private:
  Routine drag();
};

class LobbyMap : public Component {
 public:
  Live<Node> cam, chrpivot, map;
  Live<LobbyCamera> lobbycam;
  FIELDS(cam, chrpivot, map)

  void show(bool val);
};

}  // namespace Kelvo
