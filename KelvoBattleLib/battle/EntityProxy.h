#pragma once
#include "KelvoBattleLib/battle/Link.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class Monster;
class Skill;
struct DamageInfo;
struct SkillTarget;

// Base of classes that mirror an entity, for example on the screen. The entity holds only a weak reference to its
// proxy.
class IEntityProxy {
 public:
  IEntityProxy() = default;
  IEntityProxy(const IEntityProxy&) = delete;
  IEntityProxy& operator=(const IEntityProxy&) = delete;
  virtual ~IEntityProxy() { link_->clear(); }
  virtual void onEntityRemoved() {}

  const Ref<Link<IEntityProxy>>& link() const { return link_; }

 private:
  Ref<Link<IEntityProxy>> link_ = make<Link<IEntityProxy>>(*this);
};

// Mirrors a unit. none() is a no-op for units without a proxy.
class IMonsterProxy : public IEntityProxy {
 public:
  virtual void onMonsterSkillActivated(Monster& /*monster*/, Skill& /*skill*/, const SkillTarget& /*target*/) {}
  virtual void onTakeDamage(Monster* /*attacker*/, const DamageInfo& /*damage*/) {}
  virtual void onHeal(float /*amount*/) {}
  virtual void onMonsterReviveStart() {}
  virtual void onMonsterReviveEnd() {}
  virtual Vector3 getHitEffectPos() const { return {}; }  // relative to the unit

  static IMonsterProxy& none();
};

}  // namespace KelvoBattleLib
