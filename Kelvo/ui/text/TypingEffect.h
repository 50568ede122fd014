#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Writes a text on a label letter by letter. Another text takes the place of one that isn't finished.
class TypingEffect : public Component {
 public:
  // `onFinish` runs when the last letter has had its time.
  static void begin(Label& target, const Text& text, float duration, Callback<> onFinish = {});

 private:
  Routine process(Callback<> onFinish);
  Text text_;
  Live<Label> label_;
  float duration_ = 0;  // seconds
};

}  // namespace Kelvo
