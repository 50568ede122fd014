#pragma once
#include "Kelvo/ui/motion/CurveAnimation.h"

namespace Kelvo {

// Fades the graphics at and below its node by a curve.
class AlphaAnimation : public CurveAnimation {
 public:
  Curve alphaCurve;
  bool autoRefreshGraphics = false;  // searches for the graphics on each activation, not only once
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
