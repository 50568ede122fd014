#include "host/fields/ChaosDungeon.h"

#include "host/Host.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace host {

// His client takes the ticket out of its bag when it reads that he is the master.
void ChaosDungeon::gather(Host& host, uint64_t battleId) {
  auto ticket = dynamic_cast<const ChaosDungeonData&>(field_.data()).ticketType;
  for (auto* visitor : host.visitors) {
    if (!visitor->team || !visitor->isMaster || visitor->battleId != battleId) continue;
    auto& bag = *visitor->team->inventory;
    if (!bag.hasMaterial(ticket, 1)) continue;
    bag.payMaterial(ticket, 1);
    field_.param().as<ChaosDungeonBattleParam>()->masterId = visitor->team->Id();
    host.save(*visitor->account);
  }
}

// His new bag lacks the ticket already.
void ChaosDungeon::onReturn(uint64_t teamId) {
  Dungeon::onReturn(teamId);
  auto param = field_.param().as<ChaosDungeonBattleParam>();
  if (param->masterId == teamId) param->masterId = 0;
}

}  // namespace host
