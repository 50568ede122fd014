/*
 * Declares the pet's figure, which ties a Monster of the simulation to a Character, a name HUD and
 * exchangeable behaviour states. The states keep no pet of their own: they get it with each call,
 * act on it through its public methods and hand over with changeState. The figure is also a
 * shooter, which projectiles ask for a bone, a rotation and the owner's id.
 */
#pragma once
#include <array>
#include <memory>

#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "Kelvo/core/FrameOrder.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace Kelvo {

class Combatant;
class PetHud;
class WorldProxy;

// The figure of a pet. It follows its owner by itself and reports its position to the simulation. Only on the way to a
// target, it follows the simulation instead.
class PetProxy : public ClientProxy, public IMonsterProxy, public IProjectileShooter {
 public:
  static constexpr auto frameOrder = FrameOrder::Pets;
  // The values index states_: Max is its size, and the slot of None stays empty.
  ENUM(StateType, None, Idle, MoveToAttack, Attack, Max);

  // A state of the pet's behaviour.
  struct State {
    virtual ~State() = default;
    virtual void onEnter(PetProxy& pet) = 0;
    virtual void onUpdate(PetProxy& pet, float deltaTime) = 0;
    virtual void onLateUpdate(PetProxy&) {}
  };

  static Live<PetProxy> create(Ref<Monster> monster, Ref<WorldProxy> worldProxy, Node& parent, bool isMyPet);
  void init(Ref<Monster> monster);  // also called for a newer snapshot of the same pet

  const Ref<Monster>& monster() const { return monster_; }
  Ref<MonsterInfo> info() const { return monster_ ? monster_->info() : nullptr; }
  // Valid only after init, which sets the row.
  const PetData& petdata() const { return *petdata_; }
  // Remembers what findOwner returns, so it isn't const.
  Live<Combatant> owner();
  Live<Combatant> target() const;
  Live<PetHud> Hud() const { return hud_; }
  float modelScale() const;

  void changeState(StateType type);
  void setMoving(bool moving);
  void setPos(const Vector3& pos) { node().setWorldPos(pos); }
  void setRot(float angle);
  void setDir(const Vector3& dir);
  void setLightProbe(bool on);

  void onNameChanged(const Text& name);
  void invalidateHud();
  void SetHudVisible(bool active);
  Vector3 getHudAddPos() const;
  List<int> SpawnAllEffects(const EffectPath& effectPath);
  void destroyEffect(int idx, bool rightNow);

  uint64_t getUid() const override { return monster_ ? monster_->getUid() : 0; }
  Vector3 getPos() const override { return node().worldPos(); }
  Text getName() const override;
  void destroy() override;
  Ref<Character> character() const override { return character_; }
  bool isMyTeam() const override { return isMyTeam_; }
  // The pet's own uid, unlike myId(), which is the owner's.
  uint64_t starterId() const override { return getUid(); }

  void onMonsterSkillActivated(Monster& monster, Skill& skill, const SkillTarget& target) override;
  void onTakeDamage(Monster* attacker, const DamageInfo& damage) override;

  // Projectiles of a pet count as its owner's.
  bool isMyShot() const override;
  uint64_t myId() const override;
  Live<Node> rightHandBone() const override { return rightHandBone_; }
  Live<IEffectTarget> effectTarget() override { return character_.get(); }
  Quaternion rotation() const override { return character_ ? character_->getRotation() : Quaternion(); }
  Vector3 direction() const override { return rotation() * Vector3::forward; }

  void onFrame() override;
  void onLateFrame() override;
  void onDestroy() override { releaseResources(); }

 private:
  Live<Combatant> findOwner() const;
  void createModel();
  void createAliveEffects();
  void removeAliveEffects();
  Routine dead();
  void releaseResources();

  Ref<Monster> monster_;
  Ref<WorldProxy> worldProxy_;
  Ptr<const PetData> petdata_;
  // Filled by owner(), and empty again when that figure is destroyed.
  Live<Combatant> owner_;
  Live<PetHud> hud_;
  Live<Node> rightHandBone_;
  // Ids from the present character's spawner; they have to be ended before the character is
  // replaced.
  List<int> aliveEffects_;
  // The running dead(), kept so that init or a further hit can stop it.
  Handle dying_;
  // What setMoving was last told, also if there was no character to animate.
  bool moving_ = false;
  std::array<std::unique_ptr<State>, size_t(StateType::Max)> states_;
  // Points into states_, so init has to call changeState after replacing them.
  State* curState_ = nullptr;
};

}  // namespace Kelvo
