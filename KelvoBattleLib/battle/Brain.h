#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

class Monster;

// AI of a unit. Set by the server; clients have none.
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

// Chooses the main target of a unit. The default, plain(), keeps the first unit that draws aggro until that unit is
// gone.
class IAggro : public Object {
 public:
  virtual void AddAggro(Monster& self, Monster& target, AggroType type) = 0;
  virtual void Update(Monster& self, float deltaTime) = 0;
  virtual void Clear(Monster& self) = 0;

  static IAggro& plain();
};

}  // namespace KelvoBattleLib
