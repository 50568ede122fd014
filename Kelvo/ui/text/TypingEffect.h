#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows a text on a label letter by letter. A new text replaces an unfinished one.
class TypingEffect : public Component {
 public:
  // `onFinish` runs at the end of the duration, some time after the last letter has appeared.
  static void begin(Label& target, const Text& text, float duration, Callback<> onFinish = {});

 private:
  Routine process(Callback<> onFinish);
  Text text_;
  Live<Label> label_;
  float duration_ = 0;  // seconds
};

}  // namespace Kelvo
