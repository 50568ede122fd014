/*
 * Draws lines with pooled renderers along a path that the holder computes between a start point
 * and a target. create() takes the renderers and draws once; onFrame() then counts the lifetime in
 * battle time and redraws lines that are not Static. Destroying the effect gives the renderers
 * back to the pool. The holder, the target and the start parent are Live references, so each may
 * vanish while the effect lasts.
 */
#include "Kelvo/effects/LineEffect.h"

#include <algorithm>

#include "engine/play/Timing.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/ui/parts/AnimatedUVs.h"

namespace Kelvo {

using LineType = LineEffectConfig::LineType;

Live<LineRenderer> LineEffect::takeLine(const ResourcePath& path, const Vector3& point) {
  auto pool = BattleResourcePool::Instance;
  auto object = pool ? pool->getAvailableInstance(path, point) : nullptr;
  if (!object) return nullptr;
  auto line = object->get<LineRenderer>();
  // The caller gets only the renderer and could not return an object that has none, so that object
  // goes back here.
  if (!line) pool->poolResource(object);
  return line;
}

void LineEffect::returnLines(const std::vector<Live<LineRenderer>>& lines) {
  for (auto& line : lines)
    if (line && BattleResourcePool::Instance) BattleResourcePool::Instance->poolResource(line->node());
}

Live<LineRenderer> LineEffect::createLine(const LineEffectConfig& config) {
  auto pool = BattleResourcePool::Instance;
  if (!config || !pool) return nullptr;
  auto& node = engine::create("_line");
  auto& line = node.add<LineRenderer>();
  line.materials.add(pool->getMaterial(config.materialPath));
  line.startWidth = line.endWidth = config.width;
  if (config.uvSpeed != 0) node.add<AnimatedUVs>().speed = config.uvSpeed;
  return line;
}

Live<LineEffect> LineEffect::create(Live<Node> startParent, const Vector3& startLocalPos, const LineEffectData& effData,
                                    Live<IEffectHolder> holder, Live<IEffectTarget> target) {
  auto start = getStartPos(startParent, startLocalPos);
  std::vector<Live<LineRenderer>> lines;
  for (auto* path : {&effData.eff1, &effData.eff2})
    if (auto line = takeLine(*path, start)) {
      line->inWorld = true;
      lines.push_back(line);
    }
  // Checked before the node is created, so that a failed call leaves no empty effect behind.
  if (lines.empty()) return nullptr;
  auto& effect = engine::create("LineEffect").add<LineEffect>();
  effect.startParent_ = startParent;
  effect.startLocalPos_ = startLocalPos;
  effect.effData_ = effData;
  effect.holder_ = holder;
  effect.target_ = target;
  effect.renderers_ = std::move(lines);
  effect.draw();
  return effect;
}

// Without a target, or if the target has no position, the line ends at the world origin.
Vector3 LineEffect::getTargetPos(const LineEffectData& effData, Live<IEffectTarget> target) {
  auto pos = target ? target->getEffectTargetPos(effData.targetPivot) : std::nullopt;
  return pos.value_or(Vector3());
}

void LineEffect::onFrame() {
  // With a duration of 0 or less, the effect does not end by itself.
  if (effData_.duration > 0) {
    elapsed_ += BattleTime::deltaTime();
    if (reached(elapsed_, effData_.duration)) return destroy(node());
  }
  if (effData_.lineType != LineType::Static) draw();
}

// A trail covers the stretch of rateLength behind rate_, other lines the whole path in 20
// segments. With rate_ 1, rateLength 0.25 and 8 segments, the points run from 0.75 to 1 in steps
// of 0.03125. Once the holder is gone, the last points stay.
void LineEffect::draw() {
  if (!holder_) return;
  bool trail = effData_.lineType == LineType::Trail;
  int segments = trail ? std::max(effData_.trailLength, 0) : 20;
  float to = trail ? std::clamp(rate_, 0.f, 1.f) : 1;
  float from = trail ? std::clamp(rate_ - effData_.rateLength, 0.f, 1.f) : 0;
  auto start = getStartPos(startParent_, startLocalPos_), end = getTargetPos(effData_, target_);
  for (auto& line : renderers_)
    if (line) line->points.resize(segments + 1);
  for (int i = 0; i <= segments; ++i) {
    // Zero segments leave a single point at the head and must not be used as a divisor.
    auto point = holder_->getTrailPos(segments > 0 ? from + (to - from) * float(i) / float(segments) : to, start, end);
    for (auto& line : renderers_)
      if (point && line) line->points[i] = *point;
  }
}

}  // namespace Kelvo
