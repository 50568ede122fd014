#pragma once
#include "Kelvo/battle/proxies/ProjectileProxy.h"

namespace engine {
class AnimationState;
}

namespace Kelvo {

// A ghost of a storm, which attacks the units that the storm hits.
class GhostStormEffect : public Component {
 public:
  Text atkAniName = "Atk_1";
  FIELDS(atkAniName)

  void attack(Combatant& target);
  void stop() { attackani_ = nullptr; }
  bool attacking() const;
  Vector3 position() const { return node().worldPos(); }

 private:
  Live<AnimationPlayer> animComp();
  Live<AnimationPlayer> animComp_;
  Ref<AnimationState> attackani_;
};

// A storm displayed as ghosts that surround its centre.
class ProjectileProxy_GhostStorm final : public ProjectileProxy {
 public:
  const List<Live<GhostStormEffect>>& ghosts() const { return ghosts_; }
  void onEvent(std::string_view event, const SkillTarget& at) override;

 private:
  void spawnEffect() override;
  void endSubEffects() override;
  void spawnGhosts(int num, const Vector3& centerPos);
  Live<GhostStormEffect> findNearestGhost(const Vector3& pos) const;  // prefers ghosts that aren't attacking

  List<Live<GhostStormEffect>> ghosts_ = empty;
};

}  // namespace Kelvo
