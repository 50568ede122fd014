#include "host/fields/BossDungeon.h"

#include "host/fields/MonsterSpawner.h"
#include "host/Host.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace host {

// Raises the level of the monsters as much as the level that players need to enter.
void BossDungeon::gather(Host& host, uint64_t battleId) {
  for (auto* session : host.sessions)
    if (session->team && session->battleId == battleId) difficulty_ = session->difficulty;
  field_.param().as<BossDungeonBattleParam>()->difficulty = difficulty_;
  auto& levels = dynamic_cast<const BossDungeonData&>(field_.data()).limitLevels;
  field_.spawner().raiseLevels(levels.get(difficulty_) - levels.get(0));
}

}  // namespace host
