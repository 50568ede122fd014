/*
 * Reads and writes the tower's tables, where one row spans several lines: each line of a stage is
 * a wave, each line of a spawn group a monster. Spawns name a group by number, and Pick draws one
 * monster of such a group. The table check logs races without character data but still succeeds.
 */
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace KelvoBattleLib {

RECORDS(InfTowerSpawn, InfTowerWave, InfTowerData, InfTowerSpawnInfoData)
TABLES(InfTowerTable, InfTowerSpawnInfoTable)

void detail::syncMember(ISynchronizer& s, WaveLines& word) {
  auto& cells = Cells::of(s);
  auto nextLine = [&] {
    if (!cells.nextLine()) return false;
    // Passes over the reward cell, which only a stage's first line uses.
    cells.skip(1);
    return true;
  };
  if (s.reading()) {
    word.waves = empty;
    // Reads before moving on, so even a stage with blank wave cells gets one wave.
    do asMutable(word.waves.add(make<InfTowerWave>())).sync(s);
    while (nextLine());
  } else {
    for (int i = 0; i < word.waves.size(); ++i) {
      if (i > 0) nextLine();
      asMutable(word.waves[i]).sync(s);
    }
  }
}

// Ignores lines without a race, even if their other cells are filled.
void InfTowerSpawnInfo::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  // Race is the first column, so this peeks at its cell.
  if (!s.reading() || !Cells::of(s).nextIsEmpty()) columnList(s);
}

Ref<const InfTowerSpawnInfo> InfTowerSpawnInfoData::Pick(MersenneTwister& random) const {
  return TovakCoreLib::Pick(infos, random);
}

bool InfTowerSpawnInfoTable::CheckTableError() {
  for (auto [id, row] : GetAll())
    for (auto& info : row->infos)
      if (!Data::GetChrData(info->race))
        Logger::error(format("[InfTowerSpawnTable] chrData is not exist. GroupId:{0} RaceType:{1}", id, info->race));
  return true;
}

}  // namespace KelvoBattleLib
