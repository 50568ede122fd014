/*
 * Moves a horizontal scroll view to one of several page positions. The end of a drag or a page
 * change picks the target through moveTo(), and onFrame() approaches it until the steps become
 * tiny. A new drag clears magneticMove_, so the movement doesn't work against the finger.
 */
#include "Kelvo/ui/lists/SmartGrid_Magnetic.h"

#include <algorithm>
#include <cmath>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SmartGrid_Magnetic)

static float SpringLerp(float from, float to, float strength, float deltaTime) {
  // One step per millisecond, at most 1000. A strength of 0.1 over 1 second covers 1 -
  // 0.9999^1000, about 9.5% of the distance, in each call.
  auto steps = int(std::nearbyint(std::min(deltaTime, 1.0f) * 1000));
  float share = std::clamp(strength * 0.001f, 0.0f, 1.0f);
  for (int i = 0; i < steps; ++i) from += (to - from) * share;
  return from;
}

void SmartGrid_Magnetic::onBegin() { targetScroll_ = node().get<ScrollView>(); }

void SmartGrid_Magnetic::onFrame() {
  if (!targetScroll_ || !magneticMove_) return;
  auto now = targetScroll_->normalized();
  float next = SpringLerp(std::clamp(now.x, 0.0f, 1.0f), moveTargetPos_, mageticPower, moveTime);
  if (std::abs(now.x - next) < 0.0001f) magneticMove_ = false;
  targetScroll_->setNormalized({next, now.y});
}

void SmartGrid_Magnetic::onDragEnd(PointerEvent&) {
  if (!targetScroll_) return;
  float at = targetScroll_->normalized().x, nearest = 1;
  targetNum_ = at >= 1 ? 2 : 0;
  if (at >= 1 || at <= 0) return;  // the scroll view returns to its end by itself
  for (int i = 0; i < targetValues.size(); ++i) {
    float distance = std::abs(targetValues[i] - at);
    // On a tie the earlier page stays. With pages at 0, 0.5 and 1, a position of 0.7 selects page
    // 1.
    if (distance >= nearest) continue;
    nearest = distance;
    moveTo(i);
  }
}

void SmartGrid_Magnetic::moveTo(int page) {
  targetNum_ = page;
  if (!targetValues.has(page)) return;
  moveTargetPos_ = targetValues[page];
  magneticMove_ = true;
}

void SmartGrid_Magnetic::prevPageMove() {
  if (targetNum_ >= 1) moveTo(targetNum_ - 1);
}

void SmartGrid_Magnetic::nextPageMove() {
  if (targetNum_ + 1 < targetValues.size())
    moveTo(targetNum_ + 1);
  else
    targetNum_ = std::max(0, targetValues.size() - 1);
}

}  // namespace Kelvo
