#pragma once
#include <array>

#include "host/fields/TeamBattle.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

namespace KelvoBattleLib {
class Flag;
class FlagGoalArea;
}  // namespace KelvoBattleLib

namespace host {

// Two guilds fight for a flag. Each time that a fighter carries it to the goal area of his or her side, the side gets a
// point. If the score is equal when the time is up, the next point decides. A guild without an opponent fights a
// server-controlled one.
class FlagBattle final : public TeamBattle {
 public:
  using TeamBattle::TeamBattle;
  void onRevived(Monster& hero) override;
  void onLeaving(uint64_t teamId) override;  // gives up the place in the battle, and the reward
  std::optional<float> operateTime(const Monster& unit, OperateType type, uint64_t targetId) const override;
  void onOperateEnded(Monster& unit, OperateType type, uint64_t targetId, bool finished) override;
  void endNow();  // ends the battle in the next frame, with the present score

 private:
  using Event = GuildPvPBattle_StateNotify::EventType;
  struct Side {
    uint64_t guildId = 0;  // 0 for managers who test the battle without a guild
    std::set<uint64_t> players;
  };

  bool prepare(uint64_t battleId) override;
  int sideOf(uint64_t teamId) const override;
  void onFrame() override;
  Ref<NetMsgResult> resultFor(TeamInfo& team, bool isHere) override;
  std::optional<Objective> objectiveOf(const Monster& fighter) const override;

  Ref<GuildPvPBattleParam> param() const;
  void addOpponents();
  void addObjects();
  void watchCarrier();
  void send(Event event, uint64_t teamId);
  bool isDeserted(int side) const;  // has no fighters, not even on their way
  void end(int winner);             // none for a draw

  std::array<Side, 2> sides_;
  Ref<Flag> flag_;
  std::vector<Ref<FlagGoalArea>> goals_;  // by side
  bool hasStarted_ = false;
  int winner_ = none;
  // False if a side has left so early that the battle gives nothing. Otherwise, two guilds could let each other win.
  bool counts_ = true;
};

}  // namespace host
