#pragma once
#include "host/fields/Dungeon.h"

namespace KelvoBattleLib {
struct GuildExpDungeonSchema;
struct GuildRaidSchema;
}  // namespace KelvoBattleLib

namespace host {

struct Guild;

// A boss dungeon that a guild has opened for its members. Dead heroes may revive, so it only ends with the boss or when
// the time is up.
class GuildRaid : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t raidId) override;
  void onHit(uint64_t teamId, const Monster& target, float damage) override;
  void onDied(const Monster& unit, const Monster* killer) override;

 protected:
  std::optional<bool> outcome() override;
  Ref<NetMsgResult> giveReward(TeamInfo&) override { return nullptr; }  // the whole guild receives the result

 private:
  void findRecords(uint64_t raidId);  // called in each frame, since they may be loaded again

  Host* host_ = nullptr;
  Ref<Guild> guild_;
  Ref<GuildRaidSchema> raid_;  // null if a player has entered without a raid, to look around
  bool isWounded_ = false;     // the boss has the health that earlier fights have left
};

class GuildExpDungeon : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t dungeonId) override;

 protected:
  std::optional<bool> outcome() override;
  void onCleared() override;
  Ref<NetMsgResult> giveReward(TeamInfo& team) override;

 private:
  void findRecords(uint64_t dungeonId);

  Host* host_ = nullptr;
  Ref<Guild> guild_;
  Ref<GuildExpDungeonSchema> dungeon_;
};

}  // namespace host
