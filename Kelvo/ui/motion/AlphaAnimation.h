#pragma once
#include "Kelvo/ui/motion/CurveAnimation.h"

namespace Kelvo {

// Lets the graphics of its node and below it appear and fade by a curve.
class AlphaAnimation : public CurveAnimation {
 public:
  Curve alphaCurve;
  bool autoRefreshGraphics = false;  // looks for them whenever it is switched on, not only once
  FIELDS(style, alphaCurve, deactivateGameObject, autoPlay, autoRefreshGraphics)

  void RefreshGraphics();
  void onEnable() override;

 protected:
  const Curve& curve() const override { return alphaCurve; }
  void show(float value) override;

 private:
  List<Live<Graphic>> graphics_;
};

}  // namespace Kelvo
