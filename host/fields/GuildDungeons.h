#pragma once
#include "host/fields/Dungeon.h"

namespace KelvoBattleLib {
struct GuildExpDungeonSchema;
struct GuildRaidSchema;
}  // namespace KelvoBattleLib

namespace host {

struct Guild;

// Boss dungeon that a guild has opened for its members. Whoever falls may rise again; only time ends it before they
// have won.
class GuildRaid : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t raidId) override;
  void onHit(uint64_t teamId, const Monster& target, float damage) override;
  void onDied(const Monster& unit, const Monster* killer) override;

 protected:
  std::optional<bool> outcome() override;
  Ref<NetMsgResult> settle(TeamInfo&) override { return nullptr; }  // all of the guild hear of it

 private:
  Host* host_ = nullptr;
  Ref<Guild> guild_;
  Ref<GuildRaidSchema> raid_;  // none for who came without one, to look around
  bool isWounded_ = false;     // the boss, as earlier fights have left it
};

class GuildExpDungeon : public Dungeon {
 public:
  using Dungeon::Dungeon;
  void gather(Host& host, uint64_t dungeonId) override;

 protected:
  std::optional<bool> outcome() override;
  void onCleared() override;
  Ref<NetMsgResult> settle(TeamInfo& team) override;

 private:
  Host* host_ = nullptr;
  Ref<Guild> guild_;
  Ref<GuildExpDungeonSchema> dungeon_;
};

}  // namespace host
