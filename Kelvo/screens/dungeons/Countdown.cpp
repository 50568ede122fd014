/*
 * Shows a countdown in whole seconds as text, as a sprite or as both, and plays a sound at each
 * new number. SetStart resets the clock and shows the node, and updateUI does nothing until the
 * number differs from the last one.
 */
#include "Kelvo/screens/dungeons/Countdown.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(Countdown)

void Countdown::plain(Node& node) {
  constexpr Vector2 size{160, 96};
  PlainParts::setFixedLayout(node, size);
  node.get<Countdown>()->tmp_num = PlainParts::addText(node, "number", {}, size, 72);
  skipPlainFields(node, {"num"});
}

int Countdown::remainSec() const {
  // Elapsed time is rounded up: of 5 seconds, 5 remain at the very start, 4 after 0.2 s and 0
  // after 4.1 s.
  return std::max(0, totalSec_ - toInt(std::ceil(frameTime.sinceStart - startTime_)));
}

void Countdown::SetStart(int sec) {
  if (sec == 0) return;
  // No remaining time is -1, so a restart draws and sounds even if it begins at the number shown
  // last.
  lastRemainSec_ = -1;
  startTime_ = frameTime.sinceStart;
  totalSec_ = sec;
  if (sprite.isEmpty() && !tmp_num) return;
  node().setActive(true);
  updateUI();
}

void Countdown::SetStop() { node().setActive(false); }

void Countdown::updateUI() {
  int remaining = remainSec();
  if (std::exchange(lastRemainSec_, remaining) == remaining) return;
  SoundPlayer::play("count_down");
  if (tmp_num) tmp_num->setText(format("{0}", remaining));
  if (!num || sprite.isEmpty()) return;
  num->setSprite(sprite.getClamped(remaining));
  num->setNativeSize();
}

}  // namespace Kelvo
