#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

class Monster;

// Decides for a unit. A server brings it; clients have none.
class IBrain {
 public:
  virtual ~IBrain() = default;
  virtual void think(float deltaTime) = 0;
  virtual void onAreaPrepared() = 0;
  virtual void onDead(Monster* killer) = 0;
  virtual float getHelpRange() const = 0;
  virtual void setPartyFollow(Monster* target) = 0;
  virtual void stopPartyFollow() = 0;
  virtual bool isPartyFollowing() const = 0;
};

ENUM(AggroType, None, DamageDealt, DamageTaken, Help, Search, Summoner, Taunt);

// Choice of whom a unit turns against. The plain one takes the first who comes, until that one is gone.
class IAggro : public Object {
 public:
  virtual void AddAggro(Monster& self, Monster& target, AggroType type) = 0;
  virtual void Update(Monster& self, float deltaTime) = 0;
  virtual void Clear(Monster& self) = 0;

  static Ref<IAggro> plain();
};

}  // namespace KelvoBattleLib
