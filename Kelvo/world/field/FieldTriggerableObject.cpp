/*
 * Lays copies of a marker along a path and reveals them one by one when a trigger turns the
 * indicator on. drawPaths() builds the marks on first use and starts the coroutine that shows
 * them. Turning off only hides them, so they are reused next time, and a changed path needs
 * buildPath() or clearPaths() first.
 */
#include "Kelvo/world/field/FieldTriggerableObject.h"

#include "engine/play/Particles.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(DirectionIndicator)

void DirectionIndicator::onTriggerOn() {
  node().setActive(true);
  drawPaths();
}

void DirectionIndicator::onTriggerOff() {
  stop(drawroutine_);
  // Hidden one by one, so that the next reveal() starts with no mark showing.
  for (auto& indicator : indicators_)
    if (indicator) indicator->setActive(false);
  node().setActive(false);
}

void DirectionIndicator::drawPaths() {
  if (pathPoints.isEmpty() || distance == 0) return;
  if (indicators_.isEmpty()) buildPath();
  stop(drawroutine_);
  drawroutine_ = start(reveal());
}

Routine DirectionIndicator::reveal() {
  for (int i = 0; i < indicators_.size(); ++i) {
    // The first mark appears at once and the others 0.2 seconds apart, so five marks take 0.8
    // seconds.
    if (i > 0) co_await seconds(0.2f);
    if (indicators_[i]) indicators_[i]->setActive(true);
  }
}

List<DirectionIndicator::Mark> DirectionIndicator::marksAlong(const Vector3& start, const List<Vector3>& offsets,
                                                              float distance) {
  List<Mark> marks = empty;
  // Without a positive distance the inner loop would never get past the end of a segment.
  if (!(distance > 0)) return marks;
  auto from = start;
  float gone = distance;  // distance from the start of the segment to the next mark
  for (auto& offset : offsets) {
    auto to = start + offset;
    float length = (to - from).magnitude();
    // Spacing carries on around corners. With distance 2 and offsets {3,0,0} and {3,0,3}, the
    // first segment has a mark at 2, which leaves 1 to go, so the second has marks at 1 and 3.
    for (; gone <= length; gone += distance) marks.add({from + (to - from).GetNormalized() * gone, to});
    gone -= length;
    from = to;
  }
  return marks;
}

void DirectionIndicator::buildPath() {
  clearPaths();
  if (!marker) return;
  for (auto& mark : marksAlong(node().worldPos(), pathPoints, distance)) {
    auto& made = copy(*marker, &node());
    made.setWorldPos(mark.pos);
    made.setScale(Vector3::one);
    // A mark that falls exactly on the end of its segment has no direction to look in, and keeps
    // the rotation of its copy.
    if (!(mark.lookAt == mark.pos)) made.setWorldRot(Quaternion::LookRotation(mark.lookAt - mark.pos));
    made.setActive(false);
    indicators_.add(made);
  }
}

void DirectionIndicator::clearPaths() {
  for (auto& indicator : indicators_)
    if (indicator) destroyNow(*indicator);
  indicators_.clear();
}

void DirectionIndicator::showParticles(float t) {
  for (auto& indicator : indicators_) {
    if (!indicator) continue;
    auto particles = indicator->getBelow<Particles>(true);
    if (!particles.empty()) particles.front()->simulate(t);
  }
}

}  // namespace Kelvo
