/*
 * Stores a new score before showing it, either at once or by counting up from the previous one; an
 * unchanged score starts no counting.
 */
#include "Kelvo/battle/widgets/BattleScoreWidget.h"

#include "engine/play/Tween.h"
#include "Kelvo/ui/text/CountingWidget.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleScoreWidget)

void BattleScoreWidget::onBegin() {
  // A score that was set before this call must not be overwritten with 0.
  if (score_ < 0) countingWidget->Set(0);
}

void BattleScoreWidget::SetScore(int score, bool force) {
  int before = std::exchange(score_, score);
  if (force) return countingWidget->Set(score);
  if (score == before) return;
  if (UseShake) tweenShake(countingWidget->node(), {ShakeIntensity, ShakeIntensity, 0}, Duration);
  countingWidget->BeginCounting(before, score, Duration);
}

}  // namespace Kelvo
