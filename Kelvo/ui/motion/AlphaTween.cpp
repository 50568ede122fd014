/*
 * Turns the time since Play() or the last activation into a factor for the opacity of the
 * collected graphics. onFrame() adds up the time while updating_ is set, and apply() shows the
 * matching factor and ends a Style::Once run. playTween() leaves this clock alone and lets a
 * library tween call show().
 */
#include "Kelvo/ui/motion/AlphaTween.h"

#include "engine/ui/Canvas.h"
#include "Kelvo/ui/motion/ValueTween.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AlphaTween)

void AlphaTween::Play(Callback<> callback) {
  elapsed_ = 0;
  updating_ = true;
  apply();
  callback_ = std::move(callback);
}

void AlphaTween::Reset() {
  elapsed_ = 0;
  updating_ = false;
  show(s);
}

void AlphaTween::setPauseAt(float seconds) {
  elapsed_ = seconds;
  apply();
  updating_ = false;
}

void AlphaTween::apply() {
  // Negative during the delay, which shows s. With a delay of 1 and a duration of 2, the run ends
  // once elapsed_ exceeds 3.
  float time = elapsed_ - startDelay;
  if (style == EaseValue::Style::Once && time > duration) {
    show(e);
    updating_ = false;
    if (deactivateGameObject) node().setActive(false);
    // The copy keeps the function alive if it replaces callback_ while it runs, for example
    // through Play().
    if (auto callback = callback_) callback();
    return;
  }
  show(mix(s, e, EaseValue::GetEaseVal(time < 0 ? 0 : phaseOf(style, time, duration), easeType, false)));
}

void AlphaTween::playTween() {
  tween_.kill();
  tween_ = tween([from = s] { return from; },
                 [self = Live<AlphaTween>(*this)](float alpha) {
                   if (self) self->show(alpha);
                 },
                 e, duration)
               .ease(Ease::Linear)
               .delay(startDelay)
               .boundTo(node());
}

void AlphaTween::onEnable() {
  if (!autoPlay) return;
  elapsed_ = 0;
  updating_ = true;
  apply();
}

void AlphaTween::onFrame() {
  if (!updating_) return;
  elapsed_ += frameTime.delta;
  apply();
}

void AlphaTween::show(float alpha) {
  // Colours are stored only once, so that repeated calls don't multiply an already faded alpha.
  if (graphics_.isAbsent()) {
    graphics_ = empty;
    for (auto& graphic : node().getBelow<Graphic>(true))
      if (!graphic->node().get<AlphaTween>()) graphics_.add({graphic, graphic->colour});
  }
  for (auto& [graphic, colour] : graphics_)
    if (graphic) graphic->colour = {colour.r, colour.g, colour.b, colour.a * alpha};
}

}  // namespace Kelvo
