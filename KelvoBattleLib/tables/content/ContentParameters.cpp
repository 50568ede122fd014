/*
 * Registers the parameter records and picks the difficulty of an experience dungeon.
 */
#include "KelvoBattleLib/tables/content/ContentParameters.h"

#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DungeonDifficulty, DungeonTicket, ExpDungeonParameters, ChaosDungeonParameters, CastleBattleParameters,
        GuildPvPParameters, SkyLightTowerInfo, GuildBattleFieldTable)
TABLES(GuildBattleFieldTable)

Ref<const DungeonDifficulty> ExpDungeonParameters::getDifficulty(int idx) const {
  // Compares the `idx` field, not the position in the list, and takes the first match.
  if (auto* found = difficuties.find([&](auto& difficulty) { return difficulty->idx == idx; })) return *found;
  if (!difficuties.isEmpty()) return difficuties.first();
  auto unknown = make<DungeonDifficulty>();
  // Makes a new record for each call, with `idx` left at 0.
  unknown->recommendedBattlePower = 999999;
  return unknown;
}

}  // namespace KelvoBattleLib
