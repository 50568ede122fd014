#pragma once
#include <functional>
#include <optional>

#include "KelvoBattleLib/battle/Brain.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

// Brain that does nothing but report the death of its unit, for which a server's world raises no event.
class IdleBrain : public IBrain {
 public:
  using OnDeath = std::function<void(Monster& unit, Monster* killer)>;
  IdleBrain(Monster& unit, OnDeath onDeath) : unit_(unit), onDeath_(std::move(onDeath)) {}

  void think(float) override {}
  void onAreaPrepared() override {}
  void onDead(Monster* killer) override { onDeath_(unit_, killer); }
  float getHelpRange() const override { return 0; }
  void setPartyFollow(Monster*) override {}
  void stopPartyFollow() override {}
  bool isPartyFollowing() const override { return false; }

 protected:
  Monster& unit_;

 private:
  const OnDeath onDeath_;
};

// Fights the nearest enemy with the skills of its unit.
class FighterBrain : public IdleBrain {
 public:
  using SendCmd = std::function<void(Ref<Cmd>)>;  // hands a command to the simulation
  FighterBrain(Monster& unit, OnDeath onDeath, SendCmd send, float sight = 1000)
      : IdleBrain(unit, std::move(onDeath)), send_(std::move(send)), sight_(sight) {}

  bool awake = true;  // false turns the brain off

  void think(float deltaTime) override;
  void onDead(Monster* killer) override {
    chosenSkill_.reset();
    IdleBrain::onDead(killer);
  }

 protected:
  virtual bool isAllowedTarget(Monster& /*target*/) { return true; }  // returns false to drop the target

 private:
  Monster* findTarget();
  void chooseSkill(Monster& target);
  void useSkill();

  const SendCmd send_;
  const float sight_;
  std::optional<Monster::SkillChoice> chosenSkill_;  // used as soon as the target is within reach
  float untilNextSearch_ = 0;
  SkillRunIdAllocator runIds_{Authority::Server, hostTime};
};

}  // namespace KelvoBattleLib
