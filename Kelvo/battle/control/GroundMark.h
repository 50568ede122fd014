#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Node.h"
#include "engine/view/Gradient.h"
#include "Kelvo/Base.h"
#include "Kelvo/battle/control/SkillArea.h"

namespace engine {
class LineRenderer;
class MeshRenderer;
}  // namespace engine

namespace Kelvo {

// An area on the ground with its edge. Its owner places, turns and destroys it.
class GroundMark : public Component {
 public:
  int count = 80;
  Colour color1{1, 0, 0, 0.7f}, color2{1, 0, 0, 0.3f};  // between which the edge pulses
  float colorEaseTime = 1;                              // seconds from one to the other
  Asset<Material> materialLine, materialMesh;
  float baseHeight = 0.1f;
  FIELDS(count, color1, color2, colorEaseTime, materialLine, materialMesh, baseHeight)

 protected:
  void build(const SkillArea& area);
  Colour pulse();  // of this frame
  Live<LineRenderer> line() const { return line_; }
  void setTint(const Colour& tint);
  float time = 0;  // seconds since it was shown, or since the pulse began again

 private:
  Live<LineRenderer> line_;
  Live<MeshRenderer> mesh_;
};

// Range of a skill: a ring that pulses.
class SkillRangeEffect : public GroundMark {
 public:
  FIELDS(base<GroundMark>(this))
  void init(float dist) { build(SkillArea::circle(dist, {count, baseHeight})); }
  void onFrame() override;
};

}  // namespace Kelvo
