#pragma once
#include "KelvoBattleLib/battle/Link.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class Monster;
class Skill;
struct DamageInfo;
struct SkillTarget;

// Base of mirrors of entities, on a screen or wherever. The entity doesn't keep its mirror alive.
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

// The mirror of a unit. One that does nothing stands in where there is none.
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
