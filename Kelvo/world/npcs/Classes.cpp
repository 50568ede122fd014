/*
 * Registers the NPC window and the NPC components in one function, with windows and components
 * going through separate calls.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/world/npcs/CachedNpcParent.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"
#include "Kelvo/world/npcs/NpcInfoWindow.h"
#include "Kelvo/world/npcs/NpcModel_CastleTowerPoint.h"
#include "Kelvo/world/npcs/NpcModel_Chr.h"
#include "Kelvo/world/npcs/NpcModel_Object.h"
#include "Kelvo/world/npcs/NpcModel_Resource.h"

namespace Kelvo {

void addNpcClasses() {
  addWindows<NpcInfoWindow>();
  // Lists helper components such as EventShopProxy and LobbyNpcMove too, beside the NPCs and their
  // models.
  addComponents<CachedNpcParent, EventShopProxy, LobbyNpc, LobbyNpcMove, NpcChatBalloonTrigger,
                NpcModel_CastleTowerPoint, NpcModel_Chr, NpcModel_Object, NpcModel_Resource>();
}

}  // namespace Kelvo
