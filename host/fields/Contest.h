#pragma once
#include <vector>

#include "host/fields/Dungeon.h"

namespace host {

class Host;

// Players fight each other until one is left. A player who leaves is out. Server-controlled characters fill the free
// places, at the level of the first player.
class Contest : public Dungeon {
 public:
  static inline double timeout = 20;  // seconds to wait for other players

  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t battleId) override;  // adds all players on their way to this battle
  int flagOf(uint64_t teamId) const override;
  void onDied(const Monster& unit, const Monster* killer) override;
  void onLeaving(uint64_t teamId) override;

 protected:
  struct Fighter {
    Ref<TeamInfo> team;
    bool isBot = false;  // controlled by the server
    bool isOut = false;
    uint64_t killer = 0;
  };
  virtual size_t size() const = 0;
  virtual void fillParam() = 0;                         // fills the battle parameters for the clients
  virtual void onOut(Fighter& fighter, int place) = 0;  // place 1 is for the last one left
  virtual bool finishContest() = 0;                     // ends the contest; returns whether the first fighter has won
  virtual void onFighting() {}                          // called in each frame of the fight
  int remaining() const;
  void eliminate(Fighter& fighter);

  Host* host_ = nullptr;
  std::vector<Fighter> fighters_;
  bool isComplete_ = false;  // all fighters have arrived

 private:
  bool mustWait() override;
  std::optional<PosRot> placeFor(Monster& hero) const override;
  std::optional<bool> outcome() override;
  bool hasPlayers() const;
  void activateBots();

  int64_t awaitedUntil_ = 0;
  bool hasBegun_ = false;
};

// A contest between two players for rating points.
class Duel final : public Contest {
 public:
  using Contest::Contest;
  void onLeaving(uint64_t teamId) override;

 private:
  size_t size() const override { return 2; }
  void fillParam() override;
  void onOut(Fighter&, int) override {}
  bool finishContest() override;
  Ref<NetMsgResult> giveReward(TeamInfo& team) override;

  Ref<NetMsgResult> result_;
};

// A contest of several players in a storm that closes in.
class Showdown final : public Contest {
 public:
  using Contest::Contest;

 private:
  size_t size() const override { return 5; }
  void fillParam() override;
  void onOut(Fighter& fighter, int place) override;
  bool finishContest() override;
  void onFighting() override;
  Ref<NetMsgResult> giveReward(TeamInfo&) override { return nullptr; }  // each player has received a result in onOut()

  int damageIntervals_ = -1;  // damage intervals of the storm so far; -1 before it starts
};

}  // namespace host
