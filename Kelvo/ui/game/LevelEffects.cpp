#include "Kelvo/ui/game/LevelEffects.h"

#include "engine/play/Particles.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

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
  effect->node().setActive(false);
  effect->node().setActive(true);
  effect->stop();
  effect->clear();
  effect->play();
}

// Particles are only drawn in the world, so plain icons flash instead.
Live<Particles> LevelEffects::addPlainFlash(Node& parent, std::string name, const Colour& colour) {
  auto& light = PlainParts::addPlate(parent, std::move(name), colour, look.round);
  auto& particles = light.node().add<Particles>();
  particles.loop = false;
  particles.rate = 0;
  light.node().add<AlphaTween>().duration = 0.8f;
  light.node().setActive(false);
  return particles;
}

Live<Node> LevelEffects::addPlainSample(Node& parent, std::string name, const Colour& colour) {
  auto& sample = create(std::move(name), &parent);
  Rect::of(sample).fill();
  sample.setActive(false);
  addPlainFlash(sample, "Ptcls", colour);
  return sample;
}

}  // namespace Kelvo
