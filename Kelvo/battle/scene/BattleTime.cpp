/*
 * Holds the pause flag and passes the time scale on to the shared frame time. The two are
 * independent: setPause() leaves the scale as it is, and init() resets both.
 */
#include "Kelvo/battle/scene/BattleTime.h"

#include <cmath>

#include "engine/ResetAtStart.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

static bool& paused = resetAtStart(false);

void BattleTime::init() {
  paused = false;
  frameTime.timeScale = 1;
}

bool BattleTime::Paused() { return paused; }
void BattleTime::setPause(bool pause) { paused = pause; }
float BattleTime::timeScale() { return frameTime.timeScale; }
float BattleTime::deltaTime() { return frameTime.delta; }

void BattleTime::setTimeScale(float scale) {
  // Comparisons with NaN are false, so the range check alone would let it through.
  if (!std::isfinite(scale) || scale < 0) return Logger::warning(format("Invalid time scale {0}", scale));
  frameTime.timeScale = scale;
}

}  // namespace Kelvo
