/*
 * Stretches pooled lines from the holder's attachment point to the target by moving one node and
 * one point of each line. create() places them once; onLateFrame() calls follow() again each
 * frame, unless the data says still, until the duration has passed in local game time.
 */
#include "Kelvo/effects/LineEffect2.h"

#include "engine/view/Renderer.h"
#include "Kelvo/effects/LineEffect.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

Live<LineEffect2> LineEffect2::create(Ref<EffectData> effectData, Live<IEffectHolder> chr, Live<IEffectTarget> target) {
  if (!effectData || !effectData->lineEffectData || !chr) return nullptr;
  auto& effect = engine::create("LineEffect").add<LineEffect2>();
  effect.startTick_ = GameTime::getLocalTick();
  effect.effData_ = effectData;
  effect.chr_ = chr;
  effect.target_ = target;
  for (auto* path : {&effectData->lineEffectData.eff1, &effectData->lineEffectData.eff2})
    if (auto line = LineEffect::takeLine(*path, {})) {
      // Points are relative to the effect's node, which stands at the start, so follow() sets only
      // the far end.
      line->inWorld = false;
      line->node().setParent(&effect.node(), false);
      effect.lineRends_.push_back(line);
    }
  effect.follow();
  return effect;
}

// For a start at (5, 1, 0) and a target at (20, 0, 0), point 1 becomes (15, -1, 0). Once the
// holder is gone, the line stays where it was.
void LineEffect2::follow() {
  if (!chr_) return;
  auto from = chr_->getSpawnArgs(effData_->GetAttachToLower()).toWorld(effData_->pos);
  auto way = LineEffect::getTargetPos(effData_->lineEffectData, target_) - from;
  node().setWorldPos(from);
  for (auto& line : lineRends_)
    if (line) line->points.set(1, way);
}

void LineEffect2::onLateFrame() {
  auto& data = effData_->lineEffectData;
  float passed = GameTime::ticksToSec(GameTime::getLocalTick() - startTick_);
  if (data.duration > 0 && passed > data.duration) return destroy(node());
  if (!data.still) follow();
}

void LineEffect2::onDestroy() { LineEffect::returnLines(lineRends_); }

}  // namespace Kelvo
