#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Returns the progress after this time: 0 at the start, 1 at the end. Only Style::Once returns more than 1.
float phaseOf(EaseValue::Style style, float elapsed, float duration);

// Base class of animations from `s` to `e`, in game time. They restart on each activation.
class ValueTween : public Component {
 public:
  float duration = 2;  // seconds
  bool hideOnFinish = true;
  EaseValue::Method easeType{};
  EaseValue::Style style{};

  void onEnable() override { elapsed_ = 0; }

 protected:
  void restart();  // also activates the node
  void set(float seconds, bool hide, EaseValue::Method ease, EaseValue::Style repeats);
  float advance();  // advances by one frame and returns the eased progress
  float progress() const;
  bool isOver() const { return style == EaseValue::Style::Once && elapsed_ > duration; }

  float elapsed_ = 0;
};

}  // namespace Kelvo
