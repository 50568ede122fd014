/*
 * Notices when a level rises or returns to 0 and plays a particle effect for each on an icon.
 * init() copies the samples onto the icon, setLevel() only notes what changed, and play() starts
 * the noted effects and forgets them. The remaining functions build plain flashes, glows and
 * samples in code, with the node names that init() looks for.
 */
#include "Kelvo/ui/game/LevelEffects.h"

#include "engine/play/Particles.h"
#include "engine/ui/ParticleImage.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

// The copy is switched on but its child "Ptcls" is switched off, so the particles wait for
// playFromStart(). Returns null without a sample, an icon or such a child.
static Live<Particles> copyOver(const Live<Node>& sample, const Live<Image>& icon) {
  if (!sample || !icon) return nullptr;
  auto& made = copy(*sample, &icon->node());
  made.setActive(true);
  auto found = made.findBelow("Ptcls");
  if (!found) return nullptr;
  found->setActive(false);
  return found->get<Particles>();
}

void LevelEffects::init(const Live<Node>& levelUp, const Live<Node>& reset, const Live<Image>& icon) {
  if (!levelUp_) levelUp_ = copyOver(levelUp, icon);
  if (!reset_) reset_ = copyOver(reset, icon);
}

void LevelEffects::setLevel(int level) {
  // Changes add up until play(): going from 2 to 5 and then to 0 notes both effects. A fall from 5
  // to 3 notes neither.
  isLevelUp_ |= level > level_;
  isReset_ |= level == 0 && level_ > 0;
  level_ = level;
}

void LevelEffects::play() {
  if (std::exchange(isLevelUp_, false)) playFromStart(levelUp_);
  if (std::exchange(isReset_, false)) playFromStart(reset_);
}

void LevelEffects::playFromStart(const Live<Particles>& effect) {
  if (!effect) return;
  // Switching off and on activates the node afresh even if it was active; stop() and clear() then
  // remove the particles of a previous run.
  effect->node().setActive(false);
  effect->node().setActive(true);
  effect->stop();
  effect->clear();
  effect->play();
}

Live<Particles> LevelEffects::addSparks(Node& node, const Colour& colour) {
  auto& particles = node.add<Particles>();
  particles.loop = false;
  particles.length = particles.maxLife = 0.9f;
  particles.minLife = 0.4f;
  // With a rate of 0 and no loop, the 16 sparks of the burst at time 0 are the whole effect.
  particles.rate = 0;
  particles.bursts = {{0, 16}};
  particles.shape = ParticleShape::Sphere;
  particles.shapeSize = Vector3::one * 16;
  particles.startSpeed = 260;
  particles.startSize = Vector3::one * 30;
  particles.variety = 0.6f;
  particles.colours.alphas = {{0, 1}, {0.5f, 0.8f}, {1, 0}};
  node.add<ParticleImage>().colour = {colour.r, colour.g, colour.b, 1};
  return particles;
}

static Node& addArea(Node& parent, std::string name) {
  auto& area = create(std::move(name), &parent);
  Rect::of(area).fill();
  area.setActive(false);
  return area;
}

Live<Particles> LevelEffects::addPlainFlash(Node& parent, std::string name, const Colour& colour) {
  auto& flash = addArea(parent, std::move(name));
  PlainParts::addPlate(flash, "light", colour, look.round);
  flash.add<AlphaTween>().duration = 0.8f;
  return addSparks(flash, colour);
}

Live<Node> LevelEffects::addPlainGlow(Node& parent) {
  auto& light = PlainParts::addPlate(parent, "glow", {1, 0.7f, 0.15f, 0.45f}, look.round).node();
  // The first child is drawn first, so the glow lies behind its siblings.
  light.setIndex(0);
  light.add<AlphaTween>().style = EaseValue::Style::PingPong;
  return light;
}

Live<Node> LevelEffects::addPlainSample(Node& parent, std::string name, const Colour& colour) {
  auto& sample = addArea(parent, std::move(name));
  // The name must match the one that copyOver() searches for.
  addPlainFlash(sample, "Ptcls", colour);
  return sample;
}

}  // namespace Kelvo
