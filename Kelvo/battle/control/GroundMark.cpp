/*
 * Puts the outline and the mesh of a ground area on the component's node and computes a colour
 * that swings between two ends, which SkillRangeEffect gives to the outline each frame. Before
 * build has run there is no outline or mesh to colour.
 */
#include "Kelvo/battle/control/GroundMark.h"

#include "engine/view/Renderer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GroundMark, SkillRangeEffect)

void GroundMark::build(const SkillArea& area) {
  auto& line = node().add<LineRenderer>();
  auto& mesh = node().add<MeshRenderer>();
  auto dress = [](Renderer& renderer, const Ref<Material>& material) {
    renderer.castsShadows = renderer.receivesShadows = false;
    // Each renderer gets its own copy, so that setTint doesn't change the shared asset.
    renderer.materials.add(material ? material->copy() : make<Material>("Particle"));
  };
  dress(line, materialLine);
  dress(mesh, materialMesh);
  line.inWorld = false;
  line.startWidth = line.endWidth = 0.1f;
  line.points = area.outline;
  mesh.mesh = area.mesh;
  line_ = line;
  mesh_ = mesh;
}

Colour GroundMark::pulse() {
  time += frameTime.delta;
  while (time >= 2 * colorEaseTime && colorEaseTime > 0) time -= 2 * colorEaseTime;
  float share = colorEaseTime > 0 ? time / colorEaseTime : 0;
  // With colorEaseTime 1, a time of 1.5 gives share 1.5 and a mix of 0.5, halfway back to color1.
  return mix(color1, color2, share < 1 ? share : 2 - share);
}

void GroundMark::setTint(const Colour& tint) {
  if (mesh_) mesh_->materials[0]->set("_TintColor", tint);
}

void SkillRangeEffect::onFrame() {
  auto colour = pulse();
  if (line()) line()->colours = {{{0, colour}}, {{0, colour.a}}};
}

}  // namespace Kelvo
