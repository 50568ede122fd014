#pragma once
#include <map>
#include <vector>

#include "host/fields/Dungeon.h"
#include "host/fields/ObjectiveBrain.h"

namespace host {

class Host;
struct Guild;

// A battle between sides, such as guilds. Players may join late, and return after they have left. The dead revive at
// the start of their side. Server-controlled fighters fill the sides, and the battle goes on while all players are
// away.
//
// A mode sets up the field in prepare(), changes it in onFrame(), and calls conclude() at the end. It sends the
// complete field_.param() with each change, since players who arrive late receive the same object.
class TeamBattle : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t battleId) final;
  void advance() final;
  void onEntered(uint64_t teamId) final;
  void onRevived(Monster& hero) override;  // the hero is immune for some seconds
  void onGuildChanged(uint64_t teamId) final;
  int flagOf(uint64_t teamId) const final;
  std::optional<PosRot> startOf(uint64_t teamId) const final;
  bool mustContinue() const final { return hasBegun_ && !isOver(); }

 protected:
  // Called before the first player arrives. Returns false if the battle is over, since clients may load too long.
  virtual bool prepare(uint64_t battleId) = 0;
  // The side of a player, or `none`. Those without one return to their field, also when they lose it during the battle.
  virtual int sideOf(uint64_t teamId) const = 0;
  virtual void onArrival(TeamInfo& /*team*/) {}  // called for each player, also after the start
  virtual void onFrame() {}                      // called from the first arrival to the end
  // Gives the reward to a player who has taken part, and returns the result for the client. A player who isn't here is
  // offline or loading, and must receive the reward by mail.
  virtual Ref<NetMsgResult> resultFor(TeamInfo& team, bool isHere) = 0;
  // What a server-controlled fighter should do next, unless it fights.
  virtual std::optional<Objective> objectiveOf(const Monster& /*fighter*/) const { return {}; }

  void conclude();              // ends the battle, and gives all players their result
  void closeStarts(int sides);  // keeps the sides in their start areas
  void openStarts();            // removes the areas
  // Adds server-controlled members of the guild. They stay where they are until wakeFighters().
  void addFighters(const Guild& guild, int side, int count, int level);
  void wakeFighters();
  int countOf(int side) const;  // fighters of the side who are in the field, including players
  bool isPlayer(uint64_t teamId) const { return !fighters_.contains(teamId); }
  // Players who have taken part, also if they are away now. Leaves out those who don't belong to a side any more.
  std::vector<uint64_t> participants() const;

  Host* host_ = nullptr;

 private:
  bool join(uint64_t teamId);  // returns false if the player has no side
  void sendHome(uint64_t teamId) const;
  void reviveFighters();
  void operate(const Monster& unit, const Objective& what) const;

  struct Fighter {
    int side;
    int64_t revivesAt = 0;  // game tick; 0 while it is alive
  };
  std::map<uint64_t, Fighter> fighters_;  // controlled by the server
  std::vector<uint64_t> participants_;
  std::vector<uint64_t> startAreas_;  // ids of the entities
  bool hasBegun_ = false, isAwake_ = false;
};

}  // namespace host
