#pragma once
#include "Kelvo/battle/proxies/ProjectileProxy.h"

namespace engine {
class AnimationState;
}

namespace Kelvo {

// A ghost of a storm, which strikes at whoever the storm hits.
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

// A storm is drawn as the ghosts that stand around its middle.
class ProjectileProxy_GhostStorm final : public ProjectileProxy {
 public:
  const List<Live<GhostStormEffect>>& ghosts() const { return ghosts_; }
  void onEvent(std::string_view event, const SkillTarget& at) override;

 private:
  void spawnEffect() override;
  void endParts() override;
  void spawnGhosts(int num, const Vector3& centerPos);
  Live<GhostStormEffect> findNearestGhost(const Vector3& pos) const;  // one that is free, if any is

  List<Live<GhostStormEffect>> ghosts_ = empty;
};

}  // namespace Kelvo
