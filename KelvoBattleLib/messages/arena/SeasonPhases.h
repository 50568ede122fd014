/*
 * Defines two sets of season phases, of which only GuildPvPSeasonPhase has a Closing phase.
 */
#pragma once
#include "TovakCoreLib/base/Enum.h"

namespace KelvoBattleLib {

ENUM(GuildPvPSeasonPhase, InBattle, Closing, OffSeason);
ENUM(ShowDownSingleSeasonPhase, InBattle, OffSeason);

}  // namespace KelvoBattleLib
