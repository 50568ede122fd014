/*
 * Registers the system messages and serializes an entry of the chat log as its type name followed
 * by its own fields.
 */
#include "KelvoBattleLib/messages/session/SystemMessages.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

RECORDS(ItemStrengthen, GetItem, GetPetVehicle, GetCollection, PkNotify, FieldBossKilledNotify, InfTowerScore,
        DungeonSchedule, EventSchedule, SeasonPhaseNotify)
MESSAGES(systemMessages, ServerError, SystemMsgNotify, ServerMsgNotify, GachaSystemMsgNotify)

template <class... T>
static Ref<SystemMsgBase> makeEntry(std::string_view type) {
  Ref<SystemMsgBase> entry;
  ((type == typeName<T>() ? void(entry = make<T>()) : void()), ...);
  // Still null if none of the listed types has this name.
  return entry;
}

void SystemMsgNotify::fieldList(ISynchronizer& s) {
  Text type;
  if (msg) type = msg->type();
  s("type", type);
  // The name has to be read first because it decides which object to create. With an unknown name
  // msg becomes null and the fields of the entry stay unread.
  if (s.reading())
    msg = makeEntry<ItemStrengthen, GetItem, GetPetVehicle, GetCollection, PkNotify, FieldBossKilledNotify,
                    InfTowerScore, DungeonSchedule, EventSchedule, SeasonPhaseNotify>(type);
  if (msg) msg->sync(s);
}

}  // namespace KelvoBattleLib
