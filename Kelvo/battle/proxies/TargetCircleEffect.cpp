/*
 * Keeps a ring below the node it follows, at the height of the field's centre if there is a field,
 * and adapts its rotation to the node's movement.
 */
#include "Kelvo/battle/proxies/TargetCircleEffect.h"

#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TargetCircleEffect)

void TargetCircleEffect::returnToPool() {
  if (BattleResourcePool::Instance) BattleResourcePool::Instance->freeTargetCircle(*this);
}

void TargetCircleEffect::OnShow(bool show) {
  if (showAlways) return;
  node().setActive(show);
  // Moves the ring to its target at once, instead of showing it at its old place until the next
  // frame.
  if (show) onFrame();
}

void TargetCircleEffect::onFrame() {
  if (!target) return;
  auto pos = target->worldPos();
  if (auto field = MainUI::fieldData()) pos.y = field->getCenterPos().pos.y;
  node().setWorldPos(pos);
  if (!rotate) return;
  constexpr float fast = 2, slow = 8;  // seconds per rotation
  // The squared distance means about 0.45 units. lastPos_ changes only here, so slow movement adds
  // up over several frames until it counts.
  if ((pos - lastPos_).sqrMagnitude() > 0.2f) {
    notMoved_ = 0;
    lastPos_ = pos;
    rotate->setDuration(fast);
  } else if ((notMoved_ += frameTime.delta) > 0.3f) {
    rotate->setDuration(slow);
  }
}

}  // namespace Kelvo
