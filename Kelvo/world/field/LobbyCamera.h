#pragma once
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "Kelvo/battle/scene/ZoomGesture.h"

// A small map in which a character is shown.
namespace Kelvo {

// Follows somebody, nearer or farther as two fingers want it.
class LobbyCamera : public Component {
 public:
  Vector3 dist, distDown;                    // directions of the camera when it is far and near
  float targetAddMin = 1, targetAddMax = 0;  // heights of the point that it looks at, near and far
  Curve transition;                          // from the one to the other
  Live<Node> target;
  float zoomSpeedRate = 0.5f;  // for each pixel
  float minDist = 3, maxDist = 10, curDist = 7;
  float zoomingDuration = 0.5f;
  FIELDS(dist, distDown, targetAddMin, targetAddMax, transition, target, zoomSpeedRate, minDist, maxDist, curDist,
         zoomingDuration)

  void setDist(float d);
  void updateInput();
  bool wasZooming() const { return zooming_ > 0; }
  const Vector3& addPos() const { return addPos_; }        // of the camera, seen from the target
  const Vector3& targetAdd() const { return targetAdd_; }  // of the point that it looks at

  void onEnable() override { setDist(curDist); }
  void onFrame() override;
  void onLateFrame() override;

 private:
  ZoomGesture gesture_;
  float zooming_ = 0;  // seconds for which it still counts as zoomed just now
  Vector3 addPos_, targetAdd_;
};

// Turns a model by finger.
class LobbyChrRotate : public Component {
 public:
  float ModelRotateSpeed = 100, ModelRotateSmoothTime = 0.2f;
  Vector3 modelRotation;  // in degrees, where it turns to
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
