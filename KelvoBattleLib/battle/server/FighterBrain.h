#pragma once
#include <functional>
#include <optional>

#include "KelvoBattleLib/battle/Brain.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

// Brain that does nothing but report the death of its unit, for which a server's world raises no event.
class QuietBrain : public IBrain {
 public:
  using Died = std::function<void(Monster& unit, Monster* killer)>;
  QuietBrain(Monster& unit, Died died) : unit_(unit), died_(std::move(died)) {}

  void think(float) override {}
  void onAreaPrepared() override {}
  void onDead(Monster* killer) override { died_(unit_, killer); }
  float getHelpRange() const override { return 0; }
  void setPartyFollow(Monster*) override {}
  void stopPartyFollow() override {}
  bool isPartyFollowing() const override { return false; }

 protected:
  Monster& unit_;

 private:
  const Died died_;
};

// Fights the nearest enemy with the skills of its unit.
class FighterBrain : public QuietBrain {
 public:
  using SendCmd = std::function<void(Ref<Cmd>)>;  // hands a command to the simulation
  FighterBrain(Monster& unit, Died died, SendCmd send, float sight = 1000)
      : QuietBrain(unit, std::move(died)), send_(std::move(send)), sight_(sight) {}

  bool awake = true;  // false turns the brain off

  void think(float deltaTime) override;
  void onDead(Monster* killer) override {
    chosen_.reset();
    QuietBrain::onDead(killer);
  }

 protected:
  virtual bool mayFight(Monster& /*target*/) { return true; }  // returns false to drop the target

 private:
  Monster* findTarget();
  void chooseSkill(Monster& target);
  void useSkill();

  const SendCmd send_;
  const float sight_;
  std::optional<Monster::SkillChoice> chosen_;  // used as soon as the target is within reach
  float untilNextLook_ = 0;
  SkillRunIdAllocator runIds_{Authority::Server, hostTime};
};

}  // namespace KelvoBattleLib
