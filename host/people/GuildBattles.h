#pragma once
#include <set>
#include <vector>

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

// Guild raids, castle sieges and the guild season. Their phases change with time, and managers can skip to the next one
// by a command.
class GuildBattles {
 public:
  explicit GuildBattles(Host& host);
  void advance();  // called once a second

  // --- castles. Players who watch them are notified of each change, all others when bidding or a battle begins.
  void watch(uint64_t teamId, bool on);
  struct Siege {
    CastleInfo::Phase phase{};
    uint32_t end = 0;  // of the phase, in Unix seconds
  };
  Siege siege() const;  // all castles share the same phase
  // Id of the battles during the present phase Battle, or 0 in another phase. Changes when the server restarts.
  uint64_t siegeId() const;
  // The guilds that fight for the castle: its owner, and the others from the highest to the lowest bid.
  std::vector<uint64_t> besiegersOf(const Text& castleId) const;
  Ref<CastleStateNotify> castles() const;
  void bid(Guild& guild, const Text& castleId, int stones);  // refuses invalid bids
  void nextCastlePhase();
  // Call this for each guild at the end of a siege. The guild receives experience and activity, its members among the
  // fighters contribution and progress of their goals. Ignores the ids of other characters.
  void addSiege(Guild& guild, bool won, const std::vector<uint64_t>& fighters);

  // --- the season
  struct Season {
    int number = 0;
    GuildPvPSeasonPhase phase{};
    uint32_t end = 0;  // of the phase, in Unix seconds
  };
  Season season() const;
  uint32_t battlesEnd() const;  // when the battles of the season end or have ended, in Unix seconds
  Ref<GetGuildPvPRanking::Result> ranking(const Guild* own) const;  // with the rank of `own`, which may be null
  void nextSeasonPhase();
  // Like addSiege(), for a flag battle. The guild also receives news and points of the season.
  enum class Outcome { Defeat, Draw, Victory };
  void addFlagBattle(Guild& guild, Outcome outcome, const Text& opponent, const std::vector<uint64_t>& fighters);

  // --- raids
  using Participants = List<Ref<GuildRaidParticipant>>;
  Participants fightersOf(uint64_t raidId) const;
  Participants raidsOf(uint64_t teamId) const;
  void forgetOldRaids();  // removes the participants of raids that no guild has any more
  // Reduces the health of the boss by a fraction of its maximum. `teamId` is 0 if the damage counts for nobody. When
  // the boss dies, the raid ends and all participants receive their reward by mail.
  void damageBoss(Guild& guild, GuildRaidSchema& raid, uint64_t teamId, float share);
  void damageAllBosses(Guild& guild, float share);  // splits the damage between all members, in each raid

 private:
  GuildBattleBook& book() const;
  void sendCastles(bool everybody) const;
  void sendSeason() const;
  void placeServerBids() const;
  void endSieges();
  void announceBesiegers() const;  // called when the bidding ends
  void endRaid(Guild& guild, GuildRaidSchema& raid);
  void closeOld(Guild& guild, uint32_t from, uint32_t to);

  Host& host_;
  std::set<uint64_t> watching_;  // ids of characters
  uint32_t advancedTo_ = 0;
  uint64_t siegeId_;  // id of the present or next siege
};

}  // namespace host
