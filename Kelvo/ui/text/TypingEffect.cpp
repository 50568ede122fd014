/*
 * Types a text onto a label from a coroutine that appends one letter per step, with the duration
 * shared equally among the letters.
 */
#include "Kelvo/ui/text/TypingEffect.h"

#include "engine/ui/Font.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo {

void TypingEffect::begin(Label& target, const Text& text, float duration, Callback<> onFinish) {
  auto& effect = SceneHelper::GetOrAddComponent<TypingEffect>(target.node());
  effect.text_ = text;
  effect.label_ = target;
  effect.duration_ = duration;
  effect.setEnabled(true);
  // The node's component is reused, so a coroutine still typing must stop first, or both would
  // append to the same label.
  effect.stopAll();
  effect.start(effect.process(std::move(onFinish)));
}

Routine TypingEffect::process(Callback<> onFinish) {
  auto letters = lettersOf(text_);
  label_->setText("");
  for (int i = 0; i < letters.size(); ++i) {
    // A letter can take several bytes, so its slice runs up to the start of the next letter, or to
    // the end of the text for the last one.
    int start = letters[i].start, end = letters.has(i + 1) ? letters[i + 1].start : text_.byteCount();
    label_->setText(label_->text() + text_.view().substr(start, end - start));
    co_await seconds(duration_ / float(letters.size()));
  }
  setEnabled(false);  // disabled first, since onFinish may begin the next text
  if (onFinish) onFinish();
}

}  // namespace Kelvo
