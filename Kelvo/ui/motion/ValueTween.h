#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// How far a motion is after that time: 0 at its start, 1 at its end. Only one that runs once goes beyond.
float phaseOf(EaseValue::Style style, float elapsed, float duration);

// Base of animations from `s` to `e`, whatever these are, by the time of the game. They begin anew whenever they are
// switched on.
class ValueTween : public Component {
 public:
  float duration = 2;  // seconds
  bool hideOnFinish = true;
  EaseValue::Method easeType{};
  EaseValue::Style style{};

  void onEnable() override { elapsed_ = 0; }

 protected:
  void restart();  // shows the node, too
  void set(float seconds, bool hide, EaseValue::Method ease, EaseValue::Style repeats);
  float advance();  // by a frame; gives the eased progress
  float progress() const;
  bool isOver() const { return style == EaseValue::Style::Once && elapsed_ > duration; }

  float elapsed_ = 0;
};

}  // namespace Kelvo
