/*
 * Lets effect nodes be used again: their rotation, scale and particle settings are saved once and
 * restored later, and idle nodes wait inactive in a container. Particle counts are adapted to the
 * current effect level. SaveInitialState() has to run before RestoreInitialState().
 */
#include "Kelvo/battle/scene/BattleResource.h"

#include "engine/play/Particles.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"

namespace Kelvo {

void BattleResource::SaveInitialState() {
  rot_ = node().rot();
  scale_ = node().scale();
  particleStates_.clear();
  for (auto& particle : node().getBelow<Particles>(true))
    particleStates_.push_back({particle, particle->startSize, particle->startSpeed});
}

void BattleResource::RestoreInitialState() {
  node().setPos({});
  node().setRot(rot_);
  node().setScale(scale_);
  for (auto& state : particleStates_) {
    if (!state.particle) continue;
    state.particle->startSize = state.startSize;
    state.particle->startSpeed = state.startSpeed;
  }
}

// Some nodes may have been destroyed together with their scene.
int BattleResourceContainer::Count() {
  std::erase_if(datas_, [](auto& resource) { return !resource; });
  return int(datas_.size());
}

Live<Node> BattleResourceContainer::take() {
  while (!datas_.empty() && !datas_.back()) datas_.pop_back();
  // put() deactivates what it stores, so an active node on top is in use. Nodes below it aren't
  // tried.
  if (datas_.empty() || datas_.back()->active()) return nullptr;
  auto last = datas_.back();
  datas_.pop_back();
  return last;
}

void BattleResourceContainer::put(Node& resource) {
  resource.setActive(false);
  datas_.push_back(resource);
}

void BattleResourceContainer::Clear() {
  // The list is emptied first, so destroying a node can't disturb the loop.
  for (auto& resource : std::exchange(datas_, {}))
    if (resource) destroyNow(*resource);
}

void BattleResourceContainer::SetEffectLOD() {
  for (auto& resource : datas_)
    if (resource) SetEffectLOD(*resource);
}

// A node named "#2sparks" is only active from level 2 on.
static int levelOf(const std::string& name) {
  return name.size() > 1 && name[0] == '#' && name[1] >= '0' && name[1] <= '9' ? name[1] - '0' : 0;
}

void BattleResourceContainer::SetEffectLOD(Node& effect) {
  static constexpr int particleRate[] = {4, 4, 2, 1};
  static Dict<Text, int> maxParticles = empty;  // original values from the templates
  int level = BattleResourcePool::EffectLOD();
  for (auto& particle : effect.getBelow<Particles>(true)) {
    auto& node = particle->node();
    // The first count seen is kept per name, because the limit is overwritten below. 100 becomes
    // 25 at level 1 and 100 again at level 3.
    int most = maxParticles.getOrAdd(effect.name + node.name, [&] { return particle->maxParticles; });
    if (&node != &effect) node.setActive(level >= levelOf(node.name));  // the pool activates the effect itself
    // At least 1, as 3 / 4 would give 0. The level must be 0 to 3.
    particle->maxParticles = std::max(1, most / particleRate[level]);
  }
}

}  // namespace Kelvo
