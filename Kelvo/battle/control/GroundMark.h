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

// Marks an area on the ground, with its outline. The owner positions, rotates and destroys it.
class GroundMark : public Component {
 public:
  int count = 80;
  Colour color1{1, 0, 0, 0.7f}, color2{1, 0, 0, 0.3f};  // the outline pulses between these colours
  float colorEaseTime = 1;                              // seconds from one colour to the other
  Asset<Material> materialLine, materialMesh;
  float baseHeight = 0.1f;
  FIELDS(count, color1, color2, colorEaseTime, materialLine, materialMesh, baseHeight)

 protected:
  void build(const SkillArea& area);
  Colour pulse();  // returns the colour for this frame
  Live<LineRenderer> line() const { return line_; }
  void setTint(const Colour& tint);
  float time = 0;  // seconds since it was shown, or since the pulse restarted

 private:
  Live<LineRenderer> line_;
  Live<MeshRenderer> mesh_;
};

// The range of a skill, shown as a pulsing ring.
class SkillRangeEffect : public GroundMark {
 public:
  FIELDS(base<GroundMark>(this))
  void init(float dist) { build(SkillArea::circle(dist, {count, baseHeight})); }
  void onFrame() override;
};

}  // namespace Kelvo
