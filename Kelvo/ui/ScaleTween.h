/*
 * Holds the settings of a scale animation as fields of a component, and offers a static Play()
 * that takes the same settings as arguments for a given node.
 */
#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Lets its node grow or shrink evenly.
class ScaleTween : public Component {
 public:
  float s = 1, e = 2, duration = 2;
  bool hideOnFinish = true;
  EaseValue::Method easeType{};
  EaseValue::Style style{};
  FIELDS(s, e, duration, hideOnFinish, easeType, style)

  void Play();
  static void Play(Node& node, float start, float end, float duration, bool hideOnFinish, EaseValue::Method easeType,
                   EaseValue::Style style);
};

}  // namespace Kelvo
