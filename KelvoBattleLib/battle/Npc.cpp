#include "KelvoBattleLib/battle/Npc.h"

namespace KelvoBattleLib {

Npc::Npc(BattleWorld& world, Ptr<const NpcPointData> point) : Entity(world), point_(point) { throw Error("not built"); }

void Npc::sync(ISynchronizer&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
