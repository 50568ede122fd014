#pragma once
#include <set>

#include "host/Base.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

namespace KelvoBattleLib {
struct FieldData;
}

namespace host {

class Host;
struct Guild;
struct GuildBattleBook;

// Guild bosses, castle sieges and the guilds' season. Their phases go on in time. Nobody waits for that who may say
// `next`, as managers do by a command.
class GuildBattles {
 public:
  explicit GuildBattles(Host& host) : host_(host) {}
  void advance();  // each second

  // --- castles. Who watches them hears of each change, everybody else when a siege begins and ends.
  void watch(uint64_t teamId, bool on);
  struct Siege {
    CastleInfo::Phase phase{};
    uint32_t end = 0;  // of the phase
  };
  Siege siege() const;  // one phase for all castles
  Ref<CastleStateNotify> castles() const;
  void bid(Guild& guild, const Text& castleId, int stones);  // refuses one that doesn't count
  bool mayBesiege(uint64_t guildId, const Text& castleId) const;
  void nextCastlePhase();

  // --- the season
  struct Season {
    int number = 0;
    GuildPvPSeasonPhase phase{};
    uint32_t end = 0;  // of the phase
  };
  Season season() const;
  Ref<GetGuildPvPRanking::Result> ranking(const Guild* own) const;  // with the place of that guild
  void nextSeasonPhase();

  // --- raids
  using Participants = List<Ref<GuildRaidParticipant>>;
  Participants fightersOf(uint64_t raidId) const;
  Participants raidsOf(uint64_t teamId) const;
  // Takes such a share of the boss's health. Its last blow ends the raid, and everybody who fought gets mail.
  void strike(Guild& guild, GuildRaidSchema& raid, uint64_t teamId, float share);
  void strikeAll(Guild& guild, float share);  // all members do that together, wherever there is a boss

 private:
  GuildBattleBook& book() const;
  void tellCastles(bool everybody) const;
  void tellSeason() const;
  void endSiege();
  void endRaid(Guild& guild, GuildRaidSchema& raid);
  void closeOld(Guild& guild, uint32_t from, uint32_t to);

  Host& host_;
  std::set<uint64_t> watching_;  // characters
  uint32_t advancedTo_ = 0;
};

}  // namespace host
