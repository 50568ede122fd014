#pragma once
#include "host/fields/TeamBattle.h"

namespace KelvoBattleLib {
class SkyLightTower;
}

namespace host {

// Members of all guilds capture towers for their skylight until the time is up or the towers are empty. There are no
// losers.
class GuildBattlefield final : public TeamBattle {
 public:
  using TeamBattle::TeamBattle;
  std::optional<float> operateTime(const Monster& unit, OperateType type, uint64_t targetId) const override;
  void onOperateEnded(Monster& unit, OperateType type, uint64_t targetId, bool finished) override;

 private:
  bool prepare(uint64_t battleId) override;
  int sideOf(uint64_t teamId) const override;
  bool mustWait() override;
  void onFrame() override;
  std::optional<bool> outcome() override;
  Ref<NetMsgResult> resultFor(TeamInfo& team, bool isHere) override;
  std::optional<Objective> objectiveOf(const Monster& fighter) const override;
  List<Ref<SkyLightTower>> openTowers() const;

  std::map<uint64_t, int> captures_;  // by fighter
  int64_t awaitedUntil_ = 0;
  bool isFighting_ = false;
};

}  // namespace host
