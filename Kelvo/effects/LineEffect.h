#pragma once
#include <vector>

#include "Kelvo/effects/IEffectHolder.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace engine {
class LineRenderer;
}

namespace Kelvo {

// Line or pair of lines from an effect to its target, on the way that the holder gives.
class LineEffect : public Component {
 public:
  // None without anything to draw. The start is seen from its parent, and from the world once that is gone.
  static Live<LineEffect> create(Live<Node> startParent, const Vector3& startLocalPos, const LineEffectData& effData,
                                 Live<IEffectHolder> holder, Live<IEffectTarget> target);
  // A line of that material, in place of one from a template; none without a material.
  static Live<LineRenderer> createLine(const LineEffectConfig& config);
  // From the pool, at that point.
  static Live<LineRenderer> takeLine(const ResourcePath& path, const Vector3& point);
  static void giveBack(const std::vector<Live<LineRenderer>>& lines);

  void setRate(float val) { rate_ = val; }  // the head of a trail, as a share of the way
  static Vector3 getStartPos(Live<Node> tr, const Vector3& localPos) { return tr ? tr->toWorld(localPos) : localPos; }
  static Vector3 getTargetPos(const LineEffectData& effData, Live<IEffectTarget> target);

  void onFrame() override;
  void onDestroy() override { giveBack(renderers_); }

 private:
  void draw();

  Live<IEffectHolder> holder_;
  Live<IEffectTarget> target_;
  LineEffectData effData_;
  Live<Node> startParent_;
  Vector3 startLocalPos_;
  std::vector<Live<LineRenderer>> renderers_;
  float rate_ = 1;
  float elapsed_ = 0;
};

}  // namespace Kelvo
