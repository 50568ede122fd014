#include "host/fields/ChaosDungeon.h"

#include "host/Host.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"

namespace host {

// The leader's client removes the ticket from its own bag when it finds itself in `masterId`.
void ChaosDungeon::gather(Host& host, uint64_t battleId) {
  auto ticket = dynamic_cast<const ChaosDungeonData&>(field_.data()).ticketType;
  for (auto* session : host.sessions) {
    if (!session->team || !session->isMaster || session->battleId != battleId) continue;
    auto& bag = *session->team->inventory;
    if (!bag.hasMaterial(ticket, 1)) continue;
    bag.payMaterial(ticket, 1);
    field_.param().as<ChaosDungeonBattleParam>()->masterId = session->team->Id();
    host.save(*session->account);
  }
}

// After a reconnect, the client's new bag no longer contains the ticket, so the client must not remove another one.
void ChaosDungeon::onReturn(uint64_t teamId) {
  Dungeon::onReturn(teamId);
  auto param = field_.param().as<ChaosDungeonBattleParam>();
  if (param->masterId == teamId) param->masterId = 0;
}

}  // namespace host
