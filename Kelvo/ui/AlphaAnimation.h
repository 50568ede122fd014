#pragma once
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Lets the graphics below its node appear and fade by a curve.
class AlphaAnimation : public Component {
 public:
  EaseValue::Style style{};
  Curve alphaCurve;  // over seconds
  bool deactivateGameObject = true;
  bool autoPlay = true;
  bool autoRefreshGraphics = false;
  FIELDS(style, alphaCurve, deactivateGameObject, autoPlay, autoRefreshGraphics)

  Event<> onComplete;
  void RefreshGraphics();
  float duration() const;
};

}  // namespace Kelvo
