/*
 * Shows a trail of arrows from a combatant towards the next goal of its path. create() prepares a
 * fixed set of hidden arrows; each frame then updates the path, derives arrow points from it and
 * moves the arrows there. The path follows each change of start or goal, but the arrow points are
 * renewed only at intervals, so the trail lies still while the combatant walks along it. In
 * battle, or without a goal, the trail is cleared.
 */
#include "Kelvo/battle/scene/PathIndicator.h"

#include "engine/play/Particles.h"
#include "engine/view/Renderer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "KelvoBattleLib/battle/BattleWorld.h"

namespace Kelvo {

Live<PathIndicator> PathIndicator::create(Combatant& combatant) {
  static const ResourcePath resrcPath("Ui/Combat/PathIndicator.template");
  auto original = AssetLoader::Instance ? AssetLoader::Instance->LoadGameObject(resrcPath, true, true) : nullptr;
  if (!original) return nullptr;
  auto& indicator = engine::create("PathIndicator", &combatant.node()).add<PathIndicator>();
  indicator.combatant_ = combatant;
  indicator.effectRoot_ = engine::create("efffectRoot", &indicator.node());
  indicator.effectRoot_->setActive(false);
  indicator.InitArrowEffects(*original);
  return indicator;
}

// The arrows are copied once and reused, so a new path only moves them and switches them on or
// off.
void PathIndicator::InitArrowEffects(const Node& original) {
  for (int i = 0; i < ARROW_EFFECT_COUNT; ++i) {
    auto& arrow = copy(original, effectRoot_.get());
    arrow.setActive(false);
    for (auto& particle : arrow.getBelow<Particles>(true)) particle->playsAtOnce = true;
    arrowEffects_.add(arrow);
  }
}

void PathIndicator::destroy() { engine::destroy(node()); }

void PathIndicator::onBegin() { pivotPosition_ = node().worldPos(); }

void PathIndicator::onFrame() {
  auto unit = combatant_ ? combatant_->monster() : nullptr;
  // A missing combatant, unit or proxy ends in a null world, as a battle does, and updatePath()
  // then clears the trail.
  auto proxy = unit && !unit->isInBattle() ? combatant_->worldProxy() : nullptr;
  updatePath(proxy ? proxy->world() : nullptr);
}

void PathIndicator::updatePath(const WorldGrid* world) {
  if (!world || !UpdatePathPoints(*world)) return Clear();
  DrawPathPoints();
  // The trail appears after 1.5 seconds with a path, so a short walk doesn't flash it. A new goal
  // doesn't restart the timer, but Clear() does.
  constexpr float untilShown = 1.5f;
  effectOnTimer_ += frameTime.delta;
  if (effectRoot_) effectRoot_->setActive(effectOnTimer_ > untilShown);
}

bool PathIndicator::UpdatePathPoints(const WorldGrid& world) {
  auto pos = node().worldPos();
  auto goal = pathData_ ? pathData_->GetNextPosition(pos) : std::nullopt;
  if (!goal) return false;
  if (goal == prevGoalPos_ && prevStartPos_ == pos) return true;
  pathPoints_.clear();
  world.buildPath3(pos, *goal, pathPoints_, true, {}, false);
  // The leg after the goal is added as well, so the trail doesn't stop short at a near goal. It is
  // left out if the path ends there or the leg can't be built.
  auto next = pathData_->GetNextPosition(*goal);
  List<Vector3> addPoints = empty;
  if (next && *next != *goal && world.buildPath3(*goal, *next, addPoints, true, {}, false))
    pathPoints_.addAll(addPoints);
  ActiveArrowEffects(true);
  prevGoalPos_ = goal;
  prevStartPos_ = pos;
  return true;
}

void PathIndicator::DrawPathPoints() {
  constexpr float refreshUpdateTime = 2;
  remainingUpdateTime_ -= frameTime.delta;
  // refreshed_ takes over the value of refreshes_, so a change there forces one renewal before the
  // 2 seconds are up.
  if (std::exchange(refreshed_, refreshes_) != refreshes_ || remainingUpdateTime_ <= 0) {
    remainingUpdateTime_ = refreshUpdateTime;
    pivotPosition_ = node().worldPos();
    arrowPoints_ = CalcArrowPoints(pivotPosition_, pathPoints_);
  }
  UpdateArrowPaths();
}

List<Vector3> PathIndicator::CalcArrowPoints(const Vector3& pivot, const List<Vector3>& path) {
  constexpr float maxLength = 3, minLength = 1.5f, maxSingleLength = 0.75f * maxLength;
  List<Vector3> points = empty;
  auto from = pivot;
  for (auto& to : path) {
    float length = Vector3::Distance(from, to);
    int count = length > maxLength ? int(length / maxLength) : length > minLength ? 1 : 0;
    if (length > maxLength && count == 1) count = int(length / maxSingleLength);
    for (int i = 1; i <= count; ++i) {
      if (points.size() == ARROW_EFFECT_COUNT) return points;
      points.add(Vector3::Lerp(from, to, float(i) / float(count)));
    }
    // Moves on even if the piece got no point; short lengths aren't added up.
    from = to;
  }
  return points;
}

void PathIndicator::UpdateArrowPaths() {
  constexpr float firstArrowPointOffset = 0.5f, downscaleStep = 0.1f, smoothRotationSpeed = 0.1f;
  auto from = pivotPosition_;
  for (int i = 0; i < arrowEffects_.size(); ++i) {
    auto& arrow = arrowEffects_[i];
    if (!arrow) continue;
    arrow->setActive(arrowPoints_.has(i));
    if (!arrowPoints_.has(i)) continue;
    auto way = (arrowPoints_[i] - from).GetNormalized();
    // Each arrow stands at the previous point and looks at its own. The first would stand on the
    // pivot itself, so it is pushed 0.5 ahead.
    arrow->setWorldPos(i == 0 ? from + way * firstArrowPointOffset : from);
    arrow->setWorldRot(Quaternion::Slerp(arrow->worldRot(), Quaternion::LookRotation(way), smoothRotationSpeed));
    // Arrow 3 has a scale of 0.7. From arrow 10 on the result is 0, since a negative scale would
    // turn the arrow inside out.
    arrow->setScale(Vector3::one * std::max(0.f, 1 - downscaleStep * float(i)));
    from = arrowPoints_[i];
  }
}

void PathIndicator::ActiveArrowEffects(bool on) {
  // UpdatePathPoints() calls this for each new path, and returning here keeps the timer running.
  // Turning on only starts the timer; updatePath() shows the arrows.
  if (!effectRoot_ || effectOn_ == on) return;
  effectOn_ = on;
  effectOnTimer_ = 0;
  if (!on) effectRoot_->setActive(false);
}

void PathIndicator::Clear() {
  // Forgetting both ends makes the next UpdatePathPoints() build the path again, even between the
  // same two positions.
  prevGoalPos_ = prevStartPos_ = std::nullopt;
  pathPoints_.clear();
  ActiveArrowEffects(false);
}

void PathIndicator::DrawDebugPathLines() {
  if (!enableDrawDebugPathLine) return;
  auto line = node().get<LineRenderer>();
  if (!line) {
    line = node().add<LineRenderer>();
    auto red = make<Material>("Unlit");
    red->set(Material::mainColour, Colour{1, 0, 0, 1});
    line->materials.add(red);
    line->startWidth = line->endWidth = 0.05f;
  }
  line->points = {node().worldPos()};
  line->points.addAll(pathPoints_);
}

}  // namespace Kelvo
