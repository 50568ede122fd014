#pragma once
#include <vector>

#include "Kelvo/effects/IEffectHolder.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace engine {
class LineRenderer;
}

namespace Kelvo {

// One or two lines from an effect to its target, along the path that the holder provides.
class LineEffect : public Component {
 public:
  // Returns null if there is nothing to draw. The start position is relative to its parent, or to the world after the
  // parent has been destroyed.
  static Live<LineEffect> create(Live<Node> startParent, const Vector3& startLocalPos, const LineEffectData& effData,
                                 Live<IEffectHolder> holder, Live<IEffectTarget> target);
  // Creates a line from a material instead of a template. Returns null if there is no material.
  static Live<LineRenderer> createLine(const LineEffectConfig& config);
  // Takes a line from the pool and places it at a point.
  static Live<LineRenderer> takeLine(const ResourcePath& path, const Vector3& point);
  static void returnLines(const std::vector<Live<LineRenderer>>& lines);

  void setRate(float val) { rate_ = val; }  // position of the head of a trail, from 0 to 1
  static Vector3 getStartPos(Live<Node> tr, const Vector3& localPos) { return tr ? tr->toWorld(localPos) : localPos; }
  static Vector3 getTargetPos(const LineEffectData& effData, Live<IEffectTarget> target);

  void onFrame() override;
  void onDestroy() override { returnLines(renderers_); }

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
