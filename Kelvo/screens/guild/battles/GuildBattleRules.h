#pragma once
#include <vector>

#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"

// Conditions for beginning a battle of guilds.
namespace Kelvo::GuildBattleRules {

// They are tried in their order. The first that doesn't hold says why not.
struct Condition {
  bool holds = false;
  ToastKey refusal;
};
using Conditions = std::vector<Condition>;
void guard(Live<Button> button, const Conditions& conditions);

// --- raids and dungeons, which a guild opens for its stones

struct OpeningTexts {
  const char *closed, *stones, *level, *rank;
};
inline constexpr OpeningTexts raidTexts{"raid.incooltime", "createguildraid.insufficientstones", "guildraid.reqlevel",
                                        "createguildraid.notmaster"};
inline constexpr OpeningTexts dungeonTexts{"guildexpdungeon.incooltime", "createguildexpdungeon.insufficientstones",
                                           "guildexpdungeon.reqlevel", "createguildexpdungeon.notmaster"};
struct Opening {
  bool isDeveloping = false;  // nobody can open it yet
  bool isClosed = false;      // it rests, or was opened often enough today
  bool hasStones = false;
  int guildLevel = 0, reqLevel = 0;
};
Conditions toOpen(const Opening& opening, const OpeningTexts& texts);
Conditions toOpenWithoutRank(const Opening& opening, const OpeningTexts& texts);

// --- a castle, as the player's guild sees it

struct CastleView {
  Ref<CastleStateNotify::Info> castle;  // none as long as the server hasn't told
  CastleInfo::Phase phase{};
  uint64_t guildId = 0;
  int stones = 0;
  bool ownsAny = false, bidsForAny = false;  // castles
  bool leads = false;                        // the player may bid for it

  Ref<CastleBattleBidDetail> ownBid() const;
  bool isOwner() const;
  int stonesToBid() const;  // also those that it has offered for this castle
  int rank() const;         // among the bidders; 0 for who is none
  int bidders() const;
  Conditions toBid() const;
  Conditions toEnter(bool isInField) const;
};

// --- the season

Conditions toFight(GuildPvPSeasonPhase phase, bool isInField);
Conditions toClaim(bool hasReward, int season, int receivedSeason);

}  // namespace Kelvo::GuildBattleRules
