#pragma once
#include <vector>

#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"

// Conditions for starting guild battles.
namespace Kelvo::GuildBattleRules {

// A condition, and the toast that is shown if it isn't met. Conditions are checked in order, and only the first failure
// is shown.
struct Condition {
  bool holds = false;
  ToastKey refusal;
};
using Conditions = std::vector<Condition>;
void applyConditions(Live<Button> button, const Conditions& conditions);

// --- raids and dungeons, which a guild opens with its stones

struct OpeningTexts {
  const char *closed, *stones, *level, *rank;
};
inline constexpr OpeningTexts raidTexts{"raid.incooltime", "createguildraid.insufficientstones", "guildraid.reqlevel",
                                        "createguildraid.notmaster"};
inline constexpr OpeningTexts dungeonTexts{"guildexpdungeon.incooltime", "createguildexpdungeon.insufficientstones",
                                           "guildexpdungeon.reqlevel", "createguildexpdungeon.notmaster"};
struct Opening {
  bool isDeveloping = false;  // not available to anyone yet
  bool isClosed = false;      // on cooldown, or the daily limit is reached
  bool hasStones = false;
  int guildLevel = 0, reqLevel = 0;
};
Conditions toOpen(const Opening& opening, const OpeningTexts& texts);
Conditions toOpenWithoutRank(const Opening& opening, const OpeningTexts& texts);

// --- castles, from the view of the player's guild

struct CastleView {
  Ref<CastleStateNotify::Info> castle;  // null until the server has sent it
  CastleInfo::Phase phase{};
  uint64_t guildId = 0;
  int stones = 0;
  bool ownsAny = false, bidsForAny = false;  // whether the guild owns any castle, and whether it bids for one
  bool mayBid = false;                       // whether the player's rank allows him to bid

  Ref<CastleBattleBidDetail> ownBid() const;
  bool isOwner() const;
  int stonesToBid() const;  // includes the guild's current bid for this castle
  int rank() const;         // position among the bidders, from 1; 0 if the guild hasn't bid
  int bidders() const;
  Conditions toBid() const;
  Conditions toEnter(bool isInField) const;
};

// --- guild war season

Conditions toFight(GuildPvPSeasonPhase phase, bool isInField);
Conditions toClaim(bool hasReward, int season, int receivedSeason);

}  // namespace Kelvo::GuildBattleRules
