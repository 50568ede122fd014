#pragma once
#include "host/fields/TeamBattle.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"

namespace KelvoBattleLib {
struct CastleBattleData;
}

namespace host {

// The battle for a castle between its owner and the guilds that have won a place by their bids. The guilds earn points
// by holding towers and by defeating each other. It lasts as long as the phase Battle of the castles.
class CastleSiege final : public TeamBattle {
 public:
  static inline int minFighters = 2;  // of a guild with players, as far as the server controls members

  using TeamBattle::TeamBattle;
  void onDied(const Monster& unit, const Monster* killer) override;
  void onLeaving(uint64_t teamId) override;
  std::optional<float> operateTime(const Monster& unit, OperateType type, uint64_t targetId) const override;
  void onOperateStarted(Monster& unit, OperateType type, uint64_t targetId) override;
  void onOperateEnded(Monster& unit, OperateType type, uint64_t targetId, bool finished) override;

  bool mustRest(uint64_t teamId) const;  // whether the player has just left, and can't return yet
  // Ends the siege. Returns the ids of the guilds, from the winner to the last, or none if no player has taken part.
  std::vector<uint64_t> end();
  using TeamBattle::participants;

 private:
  using Change = CastleBattle_StateNotify::EventType;
  using Tower = CastleBattleTowerState;

  bool prepare(uint64_t battleId) override;
  int sideOf(uint64_t teamId) const override;
  void onArrival(TeamInfo& team) override;
  void onFrame() override;
  std::optional<Objective> objectiveOf(const Monster& fighter) const override;
  Ref<NetMsgResult> resultFor(TeamInfo& team, bool isHere) override;

  Ref<CastleBattleParam> siege() const;
  void send(Change change, int side = 0, uint64_t first = 0, uint64_t second = 0) const;
  void closeGates();
  void openGates();
  void fillSides(int level);
  void updateBuilding(Tower& tower) const;
  void capture(Tower& tower, int side);

  struct Builder {
    uint64_t towerId;
    int side;
    int64_t since;  // game ticks
  };
  std::map<uint64_t, Builder> builders_;  // by unit
  std::map<uint64_t, int64_t> leftAt_;    // game ticks at which players have left, by character
  std::vector<uint64_t> gates_;           // ids of the units
  std::vector<uint64_t> standings_;
  bool isOpen_ = false;  // the guilds have left their start areas
};

}  // namespace host
