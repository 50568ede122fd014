#pragma once
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Base class of animations that follow a curve. The curve's time is in seconds.
class CurveAnimation : public Component {
 public:
  EaseValue::Style style{};
  bool deactivateGameObject = true;  // when a Style::Once animation ends
  bool autoPlay = true;              // restarts on each activation
  float pause = 0;                   // seconds for which it stops halfway, for example until a text has been read

  Event<> onComplete;  // raised when a Style::Once animation ends
  float duration() const { return curve().length(); }

  void onEnable() override;
  void onFrame() override;

 protected:
  virtual const Curve& curve() const = 0;
  virtual void show(float value) = 0;

 private:
  bool updating_ = false;
  float elapsed_ = 0;
};

// Scales a node by the value of a curve.
class ScaleAnimation : public CurveAnimation {
 public:
  Curve animCurve;
  Vector3 initScale;  // scale at a curve value of 1; zero uses the node's scale
  FIELDS(style, named("curve", animCurve), deactivateGameObject, autoPlay, initScale)

 protected:
  const Curve& curve() const override { return animCurve; }
  void show(float value) override;
};

// Moves a node between two positions: startPosition at a curve value of 0, endPosition at 1.
class PositionAnimation : public CurveAnimation {
 public:
  ENUM(PosType, Normal, Anchor);  // positions relative to the parent, or to the anchors of a Rect
  PosType posType{};
  Vector3 startPosition, endPosition;
  Curve positionCurve;
  FIELDS(posType, startPosition, endPosition, style, positionCurve, deactivateGameObject, autoPlay)

 protected:
  const Curve& curve() const override { return positionCurve; }
  void show(float value) override;
};

}  // namespace Kelvo
