/*
 * Set() stops the clip's own playback, onFrame() moves its time by hand, and onDestroy() gives it
 * back at normal speed.
 */
#include "Kelvo/devtools/workbenches/CharacterTester.h"

namespace Kelvo {

void CharacterTester::Set(const Text& ani) {
  if (testani && testani->name == ani) return;
  chr->PlayAnimation(ani, {.wrapMode = Wrap::Loop});
  testani = chr->GetAnimClip(ani);
  if (testani) {  // only onFrame() advances its time
    testani->wrap = Wrap::Clamp;
    testani->speed = 0;
  }
  editorTime.Reset();
}

void CharacterTester::onFrame() {
  if (!chr || !chr->isValidModel()) return destroy(*this);
  // Read even while paused, so that the time of the pause isn't added when playing resumes.
  float elapsed = editorTime.deltaTime();
  if (!testani || !playing) return;
  float time = testani->time() + elapsed, end = testani->length();
  if (reached(time, end)) {
    playing = wrapmode == Wrap::Loop;
    time = playing ? 0 : end;
  }
  testani->setTime(time);
}

void CharacterTester::onDestroy() {
  if (!testani || !chr) return;
  testani->setNormalizedTime(1);
  testani->speed = 1;
  testani->wrap = Wrap::Once;
}

}  // namespace Kelvo
