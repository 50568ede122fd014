/*
 * Ties an NPC to its field point, of which only the uid is synced.
 */
#include "KelvoBattleLib/battle/Npc.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

// uid_ is declared first, so it's read before the point is moved away.
Npc::Npc(BattleWorld& world, Ref<const NpcPointData> point)
    : Entity(world), uid_(point->uid()), point_(std::move(point)) {}

void Npc::sync(ISynchronizer& s) {
  Entity::sync(s);
  s("_uid", uid_);
  // Needs the uid just read to find the point.
  if (s.reading()) point_ = world().findNpcData(uid_).get();
}

}  // namespace KelvoBattleLib
