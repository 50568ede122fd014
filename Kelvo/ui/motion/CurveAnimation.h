#pragma once
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Base of animations that follow a curve over seconds.
class CurveAnimation : public Component {
 public:
  EaseValue::Style style{};
  bool deactivateGameObject = true;  // at the end of one that runs once
  bool autoPlay = true;              // from the start, whenever it is switched on

  Event<> onComplete;  // the same end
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

// Its node grows and shrinks by the factors of the curve.
class ScaleAnimation : public CurveAnimation {
 public:
  Curve animCurve;
  Vector3 initScale;  // that the factors go for; zero for the one that the node has
  FIELDS(style, named("curve", animCurve), deactivateGameObject, autoPlay, initScale)

 protected:
  const Curve& curve() const override { return animCurve; }
  void show(float value) override;
};

// Its node goes from a place, at 0, to another, at 1.
class PositionAnimation : public CurveAnimation {
 public:
  ENUM(PosType, Normal, Anchor);  // seen from the parent, or a rectangle from its anchors
  PosType posType{};
  Vector3 startPosition, endPosition;
  Curve positionCurve;
  FIELDS(posType, startPosition, endPosition, style, positionCurve, deactivateGameObject, autoPlay)

 protected:
  const Curve& curve() const override { return positionCurve; }
  void show(float value) override;
};

}  // namespace Kelvo
