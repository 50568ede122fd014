#pragma once
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "Kelvo/core/FrameOrder.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

class Combatant;
class PetHud;
class WorldProxy;

// A pet, which follows its owner by itself and tells the simulation where it is.
class PetProxy : public ClientProxy, public IMonsterProxy, public IProjectileShooter {
 public:
  static constexpr auto frameOrder = FrameOrder::Pets;
  static Live<PetProxy> create(Ref<Monster> monster, Ref<WorldProxy> worldProxy, Node& parent, bool isMyPet);
  void init(Ref<Monster> monster);

  const Ref<Monster>& monster() const { return monster_; }
  Live<Combatant> owner();
  Live<PetHud> Hud() const;
  void setPos(const Vector3& pos);
  void setRot(float angle);
  void onNameChanged(const Text& name);
  void invalidateHud();
  void SetHudVisible(bool active);
  Vector3 getHudAddPos() const;

  uint64_t getUid() const override;
  Vector3 getPos() const override;
  Text getName() const override;
  void destroy() override;
  Ref<Character> character() const override { return character_; }
  bool isMyTeam() const override { return isMyTeam_; }
  uint64_t starterId() const override { return getUid(); }

  void onMonsterSkillActivated(Monster& monster, Skill& skill, const SkillTarget& target) override;
  void onTakeDamage(Monster* attacker, const DamageInfo& damage) override;

  uint64_t myId() const override { return getUid(); }
  Live<Node> rightHandBone() const override;
  Live<IEffectTarget> effectTarget() override;
  Quaternion rotation() const override;
  Vector3 direction() const override;

 private:
  Ref<Monster> monster_;
};

}  // namespace Kelvo
